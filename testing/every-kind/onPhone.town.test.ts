import { enterAndCorrect, waiting } from './onPhone';

test.each(waiting)('%s in a town: corrected, its reply lost, and there once', (name) =>
  enterAndCorrect(name, 'town'),
);
