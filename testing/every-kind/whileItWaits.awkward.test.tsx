// The same, with a server that answers awkwardly.
import './whileItWaits.test';

process.env.KORVEL_AWKWARD = 'yes';
