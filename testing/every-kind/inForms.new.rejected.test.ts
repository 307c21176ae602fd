import { arrivesOnce } from './inForms';

arrivesOnce('new', 'it is rejected');
