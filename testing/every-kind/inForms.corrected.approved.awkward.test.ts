import { arrivesOnce } from './inForms';

process.env.KORVEL_AWKWARD = 'yes';

arrivesOnce('corrected', 'it is approved');
