import { staysAsItWas } from './unchanged';

process.env.KORVEL_AWKWARD = 'yes';

staysAsItWas("a village's Korvel Sathi, of a server that answers awkwardly,", {
  user: '51000001',
  worker: '61000001',
});
