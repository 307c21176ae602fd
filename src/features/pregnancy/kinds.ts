import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { toCouple } from '../couples/couple';

export const pregnantWoman = defineKind<AnyRecord>({
  title: text('PW Registration'),
  entity: 'PWRegistration',
  listName: names.PREGNANT_WOMEN_REGISTRATION_LIST,
  mode: 'pregnantWoman',
  save: api.user.savePregnantWomenReg,
  list: api.user.getPwListById,
  anyStatus: true,
  columns: ({ regNo, caseNo }) => ({ regNo: regNo ?? 0, visitNo: 0, caseNo: caseNo ?? 0 }),
  needs: [toCouple],
  identity: ['ecId', 'lmpDate'],
  called: ({ femaleName }) => femaleName,
});

export const toPregnancy = {
  kind: pregnantWoman,
  link: 'pwId',
  takes: { pwId: 'id', ecId: 'ecId', familyMbrId: 'familyMbrId', regNo: 'regNo', caseNo: 'caseNo' },
};

export const anc = defineKind<AnyRecord>({
  title: text('ANC Details Registration'),
  entity: 'ANCRegistration',
  listName: names.ANC_DETAILS_LIST,
  mode: 'anc',
  save: api.user.saveAncReg,
  list: api.user.getAncListById,
  anyStatus: true,
  columns: ({ regNo, ancNo, caseNo, pwId, ancDate }) => ({
    regNo: regNo ?? 0,
    ancNo: ancNo ?? 0,
    caseNo: caseNo ?? 0,
    pwId: pwId ?? 0,
    ancDate: ancDate ?? 0,
  }),
  needs: [toPregnancy],
  numberedBy: 'pwId',
  identity: ['pwId', 'ancDate'],
  called: ({ femaleName }) => femaleName,
});

export const delivery = defineKind<AnyRecord>({
  title: text('Delivery Details Registration'),
  entity: 'DeliveryDetails',
  listName: names.DELIVERY_DETAILS_FORM_LIST,
  mode: 'delivery',
  save: api.user.saveDeliveryDetailsReg,
  list: api.user.getDeliveryListById,
  anyStatus: true,
  columns: ({ regNo, caseNo }) => ({ regNo: regNo ?? 0, caseNo: caseNo ?? 0 }),
  needs: [toPregnancy],
  identity: ['pwId', 'deliveryDate'],
  called: ({ femaleName }) => femaleName,
});
