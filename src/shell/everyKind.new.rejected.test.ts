import { arrivesOnce } from './everyKind';

arrivesOnce('new', 'it is rejected');
