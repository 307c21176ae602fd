import { all, saveOverBadLine } from './everyKind';

test.each(all)('%s, saved with a network: the app is killed', (name) =>
  saveOverBadLine(name, 'the app is killed'),
);
