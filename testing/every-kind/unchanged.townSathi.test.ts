import { staysAsItWas } from './unchanged';

staysAsItWas("a town's Korvel Sathi", { user: '53000001', worker: '62000001' });
