import { keepsBothChanges } from './whileItWaits';

keepsBothChanges('worker', 'unanswered');
