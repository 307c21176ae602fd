import { all, saveOverBadLine } from './onPhone';

test.each(all)('%s, saved with a network: its list is refused', (name) =>
  saveOverBadLine(name, 'its list is refused'),
);
