import { arrivesOnce } from './everyKind';

arrivesOnce('new', 'its answer is lost');
