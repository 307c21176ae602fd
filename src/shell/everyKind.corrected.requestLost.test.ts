import { arrivesOnce } from './everyKind';

arrivesOnce('corrected', 'its request is lost');
