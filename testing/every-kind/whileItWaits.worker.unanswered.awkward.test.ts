import { keepsBothChanges } from './whileItWaits';

process.env.KORVEL_AWKWARD = 'yes';

keepsBothChanges('worker', 'unanswered');
