import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import hindi from './hi.json';
import { anc, delivery, pregnantWoman } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    PregnantWomenListScreen: RecordsParams | undefined;
    ANCDetailsFormListScreen: RecordsParams | undefined;
    DeliveryDetailsListScreen: RecordsParams | undefined;
  }
}

/** Pregnancies, antenatal visits and deliveries. */
export const pregnancy: Feature = {
  kinds: () => [pregnantWoman, delivery, anc],
  hindi,
};
