import { enterAndCorrect, waiting } from './onPhone';

process.env.KORVEL_AWKWARD = 'yes';

test.each(waiting)(
  '%s, with a server that answers awkwardly: corrected, its reply lost, and there once',
  (name) => enterAndCorrect(name, 'village'),
);
