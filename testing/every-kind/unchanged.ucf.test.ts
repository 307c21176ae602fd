import { staysAsItWas } from './unchanged';

staysAsItWas('the UCF', { user: '42000001', worker: '62000001' });
