import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { ANCDetailsFormScreen, DeliveryDetailsFormScreen, PregnantWomenDetailsScreen } from './FormScreens';
import {
  ANCDetailsFormListContainer,
  ANCDetailsFormListScreen,
  ANCReportListContainer,
  DeliveryDetailsListContainer,
  DeliveryDetailsListScreen,
  DeliveryReportListContainer,
  PregnantWomanReportListContainer,
  PregnantWomenListScreen,
} from './ListScreens';
import { anc, type AncVisit } from './anc';
import { delivery, type Delivery } from './delivery';
import hindi from './hi.json';
import { pregnantWoman, type PregnantWoman } from './pregnantWoman';

declare module '@/base/screens' {
  interface Screens {
    PregnantWomenDetailsScreen: FormParams<PregnantWoman> | undefined;
    ANCDetailsFormScreen: FormParams<AncVisit> | undefined;
    DeliveryDetailsFormScreen: FormParams<Delivery> | undefined;
    PregnantWomenListScreen: RecordsParams | undefined;
    ANCDetailsFormListScreen: RecordsParams | undefined;
    DeliveryDetailsListScreen: RecordsParams | undefined;
    ANCDetailsFormListContainer: RecordsParams | undefined;
    DeliveryDetailsListContainer: RecordsParams | undefined;
    PregnantWomanReportListContainer: RecordsParams | undefined;
    ANCReportListContainer: RecordsParams | undefined;
    DeliveryReportListContainer: RecordsParams | undefined;
  }
}

/** Pregnancies, antenatal visits and deliveries. */
export const pregnancy: Feature = {
  kinds: () => [pregnantWoman, delivery, anc],
  hindi,
  screens: {
    PregnantWomenDetailsScreen: () => PregnantWomenDetailsScreen,
    ANCDetailsFormScreen: () => ANCDetailsFormScreen,
    DeliveryDetailsFormScreen: () => DeliveryDetailsFormScreen,
    PregnantWomenListScreen: () => PregnantWomenListScreen,
    ANCDetailsFormListScreen: () => ANCDetailsFormListScreen,
    DeliveryDetailsListScreen: () => DeliveryDetailsListScreen,
    // No tile leads to these five: the three lists above hold the same records.
    ANCDetailsFormListContainer: () => ANCDetailsFormListContainer,
    DeliveryDetailsListContainer: () => DeliveryDetailsListContainer,
    PregnantWomanReportListContainer: () => PregnantWomanReportListContainer,
    ANCReportListContainer: () => ANCReportListContainer,
    DeliveryReportListContainer: () => DeliveryReportListContainer,
  },
  tiles: [
    {
      name: 'pregnantWoman',
      formId: 17,
      title: text('Pregnant Women Details'),
      icon: 'PREGNANT_WOMAN',
      counts: 'PWRegistration',
      ofWorkers: true,
      inHub: { icon: 'VACCINATION_DONE' },
    },
    {
      name: 'anc',
      formId: 21,
      title: text('ANC Details'),
      icon: 'ANC_DETAILS',
      counts: 'ANCRegistration',
      ofWorkers: true,
    },
    {
      name: 'delivery',
      formId: 22,
      title: text('Delivery Details'),
      icon: 'DELIVERY_DETAILS',
      counts: 'DeliveryDetails',
      // The entries of the stock registers lie in the same table.
      countsWithout: ['type_of_item', 'procurement_date'],
      ofWorkers: true,
    },
  ],
  ways: [
    { from: ['home', 'hub', 'worker'], formId: 17, screen: 'PregnantWomenListScreen' },
    { from: ['home', 'hub', 'worker'], formId: 21, screen: 'ANCDetailsFormListScreen' },
    { from: ['home', 'hub', 'worker'], formId: 22, screen: 'DeliveryDetailsListScreen' },
  ],
};
