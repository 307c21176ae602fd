// The same, with a server that answers awkwardly.
import './everyKind.sentWhileOpen.test';

process.env.KORVEL_AWKWARD = 'yes';
