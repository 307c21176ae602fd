import { arrivesOnce } from './inForms';

arrivesOnce('new', 'its answer is lost');
