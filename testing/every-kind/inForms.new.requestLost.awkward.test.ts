import { arrivesOnce } from './inForms';

process.env.KORVEL_AWKWARD = 'yes';

arrivesOnce('new', 'its request is lost');
