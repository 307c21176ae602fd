import { arrivesOnce } from './inForms';

process.env.KORVEL_AWKWARD = 'yes';

arrivesOnce('new', 'its answer is lost');
arrivesOnce('new', 'it is approved');
arrivesOnce('new', 'it is rejected');
