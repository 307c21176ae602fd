import { all, saveOverBadLine } from './everyKind';

test.each(all)('%s, saved with a network: its request is lost', (name) =>
  saveOverBadLine(name, 'its request is lost'),
);
