import { keepsBothChanges } from './whileItWaits';

process.env.KORVEL_AWKWARD = 'yes';

keepsBothChanges('supervisor', 'unanswered');
keepsBothChanges('supervisor', 'refused');
