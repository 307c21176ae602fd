// The same, with a server that answers awkwardly.
import './reopened.test';

process.env.KORVEL_AWKWARD = 'yes';
