import { staysAsItWas } from './unchanged';

process.env.KORVEL_AWKWARD = 'yes';

staysAsItWas('the BAF, of a server that answers awkwardly,', { user: '41000001', worker: '61000001' });
