import { staysAsItWas } from './unchanged';

process.env.KORVEL_AWKWARD = 'yes';

staysAsItWas('the UCF, of a server that answers awkwardly,', { user: '42000001', worker: '62000001' });
