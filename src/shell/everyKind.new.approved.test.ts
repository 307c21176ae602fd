import { arrivesOnce } from './everyKind';

arrivesOnce('new', 'it is approved');
