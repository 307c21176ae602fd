import { arrivesOnce } from './inForms';

process.env.KORVEL_AWKWARD = 'yes';

arrivesOnce('new', 'its answer is lost');
