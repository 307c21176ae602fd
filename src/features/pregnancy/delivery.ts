import { t, text } from '@/base/texts';
import type { Id } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import { Institution } from '@/forms/options';
import { defineKind, numberLine } from '@/records/kinds';
import { newRecord } from '@/records/newRecord';
import { api, dataOf } from '@/server/api';
import { DELIVERY_DETAILS_FORM_LIST } from '@/store/names';

import { eligibleCouple } from '../couples/couple';
import { findPregnancies } from '../couples/pregnancies';
import { entryBody, registerOf, type StockEntry } from '../stock/entry';

import { anc, tellingOfPregnancy } from './anc';
import { deliveryMode } from './modes';
import { ofRegistration, reopened, stateOf, toPregnancy, type Measure, type OfWoman } from './pregnantWoman';

/** How a pregnancy has ended. Its `visitDate` is that of her registration. */
export interface Delivery extends OfWoman {
  /** The id of her registration. */
  pwId: Id;
  deliveryDate: string | null;
  /** "home" or "Institute". */
  deliveryPlace: string | null;
  instTypeId: Id;
  govInstId: Id;
  privateInstName: string | null;
  deliveryTypeId: Id;
  delOutcomeId: Id;
  /** The number of children. */
  deliveredOutcomeNo: Measure;
  visitNo?: number | null;
}

/** The mother, or the item of a stock entry. */
export const nameOfRecord = (record: Delivery & StockEntry) =>
  registerOf(record) ? record.item_name : record.femaleName;

export const INSTITUTE = 'Institute';

/** A delivery at home has no institute. */
export const instituteOf = ({ deliveryPlace }: Pick<Delivery, 'deliveryPlace'>): Partial<Delivery> =>
  deliveryPlace === INSTITUTE ? {} : { instTypeId: '', govInstId: '', privateInstName: '' };

/** An institute is named once: in the list of the government's, or in her own words. */
export const institutionOf = ({ instTypeId }: Pick<Delivery, 'instTypeId'>): Partial<Delivery> =>
  sameId(instTypeId, Institution.Private) ? { govInstId: '' } : { privateInstName: '' };

declare module '@/server/requests' {
  interface Bodies {
    saveDeliveryDetailsReg: Delivery | StockEntry;
  }
}

/** The server keeps the entries of the stock registers among the deliveries, so they travel as this kind. */
export const delivery = defineKind<Delivery & StockEntry>({
  title: text('Delivery Details Registration'),
  entity: 'DeliveryDetails',
  listName: DELIVERY_DETAILS_FORM_LIST,
  mode: deliveryMode,
  form: (record) => registerOf(record)?.form ?? 'DeliveryDetailsFormScreen',
  save: api.user.saveDeliveryDetailsReg,
  list: api.user.getDeliveryListById,
  anyStatus: true,
  body: (values) => entryBody(values) ?? { ...values, year: undefined },
  rowColumns: (record) =>
    registerOf(record) ? {} : { regNo: record.regNo ?? 0, caseNo: record.caseNo ?? 0 },
  aadhaar: ['encrAadharNo'],
  needs: [{ ...toPregnancy, copies: { ...ofRegistration, visitDate: 'visitDate' } }],
  together: [['deliveryPlace', 'instTypeId', 'govInstId', 'privateInstName']],
  after: ({ id, ecId, deliveryDate }) => (id || !ecId ? [] : tellingOfPregnancy(ecId, deliveryDate)),
  // The server closes her visits, and her couple can be followed up again.
  changes: (record) => (registerOf(record) ? [] : [eligibleCouple, anc]),
  sortOf: registerOf,
  identity: (record) => registerOf(record)?.keys ?? ['pwId', 'deliveryDate'],
  called: nameOfRecord,
  titleOf: (record) => registerOf(record)?.title,
  headline: ({ id }) => numberLine(t('Delivery Id:'), id),
  also: async (whose, one) => (one && registerOf(one) ? undefined : findPregnancies(whose, one)),
  decision: {
    keys: ({ regNo, hashCode, familyMbrId }) => ({
      regNo,
      hashCode: hashCode || null,
      memberId: familyMbrId,
    }),
    success: (approved, reply) =>
      `${t('Delivery details Id:')}${dataOf<Delivery>(reply)?.id ?? ''}\n` +
      (approved ? t('Record Approved successfully') : t('Record rejected successfully')),
  },
});

/** What the form of a new delivery begins with, or how it shows one that was opened. */
export function startOfDelivery(opened?: Delivery): Delivery {
  if (opened) return { ...reopened(opened), ...fixedValues(opened) };
  return {
    ...newRecord(),
    ...fixedValues(),
    caseNo: null,
    visitNo: null,
    visitDate: '',
    privateInstName: '',
    familyMbrId: '',
    femaleName: '',
    aadharNo: '',
    encrAadharNo: null,
    pwId: '',
    eddDate: '',
    deliveryDate: '',
    deliveryPlace: '',
    deliveryTypeId: '',
    govInstId: '',
    instTypeId: '',
    delOutcomeId: '',
    deliveredOutcomeNo: '',
  };
}

/** What every request carries, whatever the server's list has handed back. */
const fixedValues = (opened?: Delivery) => ({
  requestTypeId: 1,
  stateId: stateOf(opened),
  hierarchyTypeId: newRecord().hierarchyTypeId || null,
});
