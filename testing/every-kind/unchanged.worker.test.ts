import { staysAsItWas } from './unchanged';

staysAsItWas("a village's worker", { user: '61000001' });
