import { staysAsItWas } from './unchanged';

staysAsItWas("a town's worker", { user: '62000001' });
