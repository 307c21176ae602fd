import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const pregnantWomanMode = defineMode({
  key: 'pregnantWoman',
  modeId: 5,
  modeName: 'PW_REG',
  counts: ['pwRecords', 'approvalStatusPW'],
  approval: { title: text('Pregnant Women Details'), formId: 401, list: 'PregnantWomenListScreen' },
});

export const ancMode = defineMode({
  key: 'anc',
  modeId: 6,
  modeName: 'ANC',
  counts: ['ancRecords', 'approvalStatusANC'],
  approval: { title: text('ANC Details'), formId: 501, list: 'ANCDetailsFormListScreen' },
});

export const deliveryMode = defineMode({
  key: 'delivery',
  modeId: 7,
  modeName: 'DELIVERY',
  counts: ['deliveryRecords', 'approvalStatusDelivery'],
  approval: { title: text('Delivery Details'), formId: 601, list: 'DeliveryDetailsListScreen' },
});
