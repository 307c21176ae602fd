import { enterAndCorrect, waiting } from './everyKind';

test.each(waiting)('%s in a town: corrected, its reply lost, and there once', (name) =>
  enterAndCorrect(name, 'town'),
);
