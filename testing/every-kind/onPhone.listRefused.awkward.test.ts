import { all, saveOverBadLine } from './onPhone';

process.env.KORVEL_AWKWARD = 'yes';

test.each(all)('%s, with a server that answers awkwardly: its list is refused', (name) =>
  saveOverBadLine(name, 'its list is refused'),
);
