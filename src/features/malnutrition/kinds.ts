import { toDate } from '@/base/dates';
import { text } from '@/base/texts';
import { defineKind } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { birthWithTreatment, toBirth } from '../births-deaths/kinds';
import { asSent } from '../births-deaths/registration';

import { mtcMode } from './modes';
import {
  ageInMonths,
  caseBody,
  isOpenReferral,
  referralBody,
  withAllKeys,
  type Case,
  type CaseValues,
} from './treatment';

declare module '@/server/requests' {
  interface Bodies {
    saveMTCReg: Partial<Case>;
  }
}

/** What a case copies of its child. */
const ofChild = {
  childName: 'childName',
  dob: 'dob',
  genderId: 'genderId',
  casteId: 'casteId',
  religionId: 'religionId',
  motherName: 'motherName',
  fatherName: 'fatherName',
  tolaName: 'tolaName',
} as const;

export const mtc = defineKind<Case>({
  title: text('MTC'),
  entity: 'MTC',
  listName: names.MTC_LIST,
  mode: mtcMode,
  // An open referral has its own form: the form of a case demands a discharge.
  form: (record) => (isOpenReferral(record) ? 'MTCScreen' : 'MTCScreenEdit'),
  save: (query, body) => api.user.saveMTCReg(query, asSent(body)),
  list: api.user.getMtcListById,
  body: (values) => caseBody(values as CaseValues),
  needs: [
    {
      ...toBirth,
      link: 'childId',
      copies: ofChild,
    },
  ],
  // The age at the admission: no correction changes it, and a referral may have waited for months.
  fromCopied: ({ id, dob, entryDate }) => (id ? {} : { childAge: ageInMonths(dob, toDate(entryDate)) }),
  together: [['childId', 'familyMbrId', 'childAge', ...Object.values(ofChild)]],
  changes: () => [birthWithTreatment],
  fixed: ['levelOfUser', 'requestLogId', 'hierarchyTypeId', 'providerName'],
  echo: (listed) => ({ ...withAllKeys(listed), otherRemarks: listed.mtcVital?.otherRemarks ?? null }),
  rows: { mtcFollowup: 'followupNo' },
  // The child's visits are entered after the case was approved.
  afterApproval: ['mtcFollowup'],
  identity: ['childId', 'caseNo'],
  called: ({ childName, motherName }) => [childName, motherName].filter(Boolean).join(' · '),
  headline: ({ id }) => (id ? `Id :${id}` : undefined),
});

export const referral = defineKind<Case>({ ...mtc, body: (values) => referralBody(values as CaseValues) });
