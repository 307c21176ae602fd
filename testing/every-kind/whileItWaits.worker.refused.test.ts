import { keepsBothChanges } from './whileItWaits';

keepsBothChanges('worker', 'refused');
