import { arrivesOnce } from './everyKind';

arrivesOnce('new', 'its request is lost');
