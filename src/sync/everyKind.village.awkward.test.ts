import { enterAndCorrect, waiting } from './everyKind';

process.env.KORVEL_AWKWARD = 'yes';

// The list of workers tells too little of a profile to find it again: she is asked.
const found = waiting.filter((name) => name !== "worker's profile");

test.each(found)(
  '%s, with a server that answers awkwardly: corrected, its reply lost, and there once',
  (name) => enterAndCorrect(name, 'village'),
);
