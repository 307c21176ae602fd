import { all, saveOverBadLine } from './onPhone';

test.each(all)('%s, saved with a network: the app is killed', (name) =>
  saveOverBadLine(name, 'the app is killed'),
);
