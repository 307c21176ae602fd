import { arrivesOnce } from './everyKind';

arrivesOnce('corrected', 'it is approved');
