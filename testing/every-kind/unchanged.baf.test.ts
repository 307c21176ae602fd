import { staysAsItWas } from './unchanged';

staysAsItWas('the BAF', { user: '41000001', worker: '61000001' });
