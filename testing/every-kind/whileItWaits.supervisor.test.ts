import { keepsBothChanges } from './whileItWaits';

keepsBothChanges('supervisor', 'unanswered');
keepsBothChanges('supervisor', 'refused');
