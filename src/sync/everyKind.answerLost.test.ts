import { all, saveOverBadLine } from './everyKind';

test.each(all)('%s, saved with a network: its answer is lost', (name) =>
  saveOverBadLine(name, 'its answer is lost'),
);
