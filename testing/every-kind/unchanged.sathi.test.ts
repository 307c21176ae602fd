import { staysAsItWas } from './unchanged';

staysAsItWas("a village's Korvel Sathi", { user: '51000001', worker: '61000001' });
