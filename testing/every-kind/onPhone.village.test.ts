import { checkSamples, enterAndCorrect, waiting } from './onPhone';

test('every kind that is saved has a sample', checkSamples);

test.each(waiting)('%s in a village: corrected, its reply lost, and there once', (name) =>
  enterAndCorrect(name, 'village'),
);
