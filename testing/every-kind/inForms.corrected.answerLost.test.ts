import { arrivesOnce } from './inForms';

arrivesOnce('corrected', 'its answer is lost');
