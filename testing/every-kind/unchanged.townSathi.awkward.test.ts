import { staysAsItWas } from './unchanged';

process.env.KORVEL_AWKWARD = 'yes';

staysAsItWas("a town's Korvel Sathi, of a server that answers awkwardly,", {
  user: '53000001',
  worker: '62000001',
});
