import { staysAsItWas } from './unchanged';

process.env.KORVEL_AWKWARD = 'yes';

staysAsItWas("a town's worker, of a server that answers awkwardly,", { user: '62000001' });
