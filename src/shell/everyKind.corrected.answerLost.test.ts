import { arrivesOnce } from './everyKind';

arrivesOnce('corrected', 'its answer is lost');
