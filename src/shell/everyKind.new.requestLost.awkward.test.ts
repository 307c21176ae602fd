import { arrivesOnce } from './everyKind';

process.env.KORVEL_AWKWARD = 'yes';

arrivesOnce('new', 'its request is lost');
