import { arrivesOnce } from './inForms';

arrivesOnce('new', 'its request is lost');
