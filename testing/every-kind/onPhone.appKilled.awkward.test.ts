import { all, saveOverBadLine } from './onPhone';

process.env.KORVEL_AWKWARD = 'yes';

test.each(all)('%s, with a server that answers awkwardly: the app is killed', (name) =>
  saveOverBadLine(name, 'the app is killed'),
);
