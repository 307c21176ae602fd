// The same, with a server that answers awkwardly.
import './inForms.sentWhileOpen.test';

process.env.KORVEL_AWKWARD = 'yes';
