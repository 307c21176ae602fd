import { arrivesOnce } from './inForms';

arrivesOnce('corrected', 'it is rejected');
