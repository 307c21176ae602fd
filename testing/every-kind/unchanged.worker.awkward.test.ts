import { staysAsItWas } from './unchanged';

process.env.KORVEL_AWKWARD = 'yes';

staysAsItWas("a village's worker, of a server that answers awkwardly,", { user: '61000001' });
