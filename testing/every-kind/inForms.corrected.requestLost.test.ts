import { arrivesOnce } from './inForms';

arrivesOnce('corrected', 'its request is lost');
