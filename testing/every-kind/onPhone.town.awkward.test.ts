import { enterAndCorrect, waiting } from './onPhone';

process.env.KORVEL_AWKWARD = 'yes';

test.each(waiting)(
  '%s in a town whose server answers awkwardly: corrected, its reply lost, and there once',
  (name) => enterAndCorrect(name, 'town'),
);
