import { arrivesOnce } from './inForms';

process.env.KORVEL_AWKWARD = 'yes';

arrivesOnce('corrected', 'its request is lost');
arrivesOnce('corrected', 'its answer is lost');
arrivesOnce('corrected', 'it is approved');
arrivesOnce('corrected', 'it is rejected');
