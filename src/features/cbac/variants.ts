// The checklist is one, its screens are several: a variant is what one of them has of its own.
import { t, text } from '@/base/texts';
import { alertIfEmpty, alertIfWrong } from '@/forms/check';
import type { Check } from '@/forms/declaration';
import { remarkOf, RoleId } from '@/records/chain';
import type { DecisionRules } from '@/records/kinds';
import type { ServerQuery } from '@/records/queries';
import { dataOf, isTurnedDown, statusOf, type ApiReply } from '@/server/api';

import type { AnswerRow } from './answerRows';
import type { CbacRecord } from './cbac';
import type { Profile } from './profile';
import { loadedAtOnce, loadedByPart, type Questionnaire, type Section } from './questionnaire';

export interface Variant {
  /** The name under which the variant's drafts are kept. */
  name: string;
  questionnaire: () => ServerQuery<Questionnaire>;
  /** A question as a row of the record, before it is answered. */
  rowOf(question: AnswerRow, section: Section): AnswerRow;
  /** Year and month: she picks them from the server's lists or the phone's, or they follow from the visit date. */
  period: 'asked' | 'picked' | 'ofVisit';
  /** The plain page: its tabs follow the profile, its flags go as texts, and it closes with the total alone. */
  isPlain?: true;
  /** The title of tab B1 begins with the name of Part B. */
  namesPartB: boolean;
  checks: readonly Check<Profile, unknown>[];
  /** The keys that place the record among the member's visits, from the record that was opened. */
  series(opened: CbacRecord, profile: Profile): object;
  /** A saved record keeps its worker and its places. */
  keepsOwner?: true;
  /** The checklist begins with the answers of the last visit, on today's date. */
  isNextVisit?: true;
  decision: DecisionRules<object>;
  /** The way that she is taken once she has read why the server refused her decision. Without one she stays. */
  leavesFor(reply: ApiReply, approved: boolean): 'back' | 'hub' | undefined;
}

export const missing = {
  fnYearId: text('Please Select the Financial Year'),
  monthId: text('Please Select the Month'),
  visitDate: text('Please select Visit Date'),
  scheme: text('Please enter State Health Insurance Schemes'),
  disability: text('Please enter Disability details'),
  followupDate: text('Please select Follow-Up Date'),
  aadharNo: text('Please Enter Aadhaar number'),
};

/** The checks of these fields, in this order, and last that of the Aadhaar number. */
const requiring = (...names: (keyof typeof missing)[]): Check<Profile, unknown>[] => [
  ...[...names, 'aadharNo' as const].map((name) => alertIfEmpty<Profile, unknown>(name, missing[name])),
  alertIfWrong('aadharNo'),
];

const backAfterApproval: Variant['leavesFor'] = (reply, approved) =>
  approved && isTurnedDown(reply) ? 'back' : undefined;

const noAtFirst = ({ answerType }: AnswerRow) => (answerType === 'boolean' ? 'false' : null);

const itemOf = (question: AnswerRow, answer: string | null): AnswerRow => ({
  id: 0,
  queNo: question.queNo,
  question: question.question,
  questionHn: question.questionHn,
  questionId: question.queNo,
  subPartId: question.subPartId || null,
  answerType: question.answerType,
  partId: question.partId,
  score: Number(question.score) || 0,
  genderId: question.genderId || null,
  answer,
  answerStatus: false,
  selectedID: null,
});

function plainRowOf(asked: AnswerRow, section: Section): AnswerRow {
  const { queNo, question, questionHn, partId } = asked;
  const [answerType, score] = [asked.answerType ?? null, Number(asked.score) || 0];
  const head = { id: 0, queNo, question, questionHn, questionId: queNo, answer: noAtFirst(asked) };
  return section === 'A'
    ? { ...head, selectedID: null, answerStatus: false, answerType, score, partId }
    : { ...head, answerStatus: false, answerType, partId, score };
}

/** The plain page for a family of the card list. */
export const plainPage: Variant = {
  name: 'cbacPage',
  questionnaire: loadedByPart,
  rowOf: plainRowOf,
  period: 'asked',
  isPlain: true,
  namesPartB: true,
  checks: requiring('fnYearId', 'monthId'),
  series: () => ({}),
  decision: { remark: remarkOf(RoleId.UCF, 'BTT Approved'), notice: () => null },
  leavesFor: backAfterApproval,
};

/** A member's first checklist. */
export const registration: Variant = {
  name: 'cbacRegistration',
  questionnaire: loadedAtOnce,
  rowOf: (question) => itemOf(question, noAtFirst(question)),
  period: 'ofVisit',
  namesPartB: true,
  checks: requiring('visitDate', 'scheme', 'disability'),
  series: () => ({ isFollowup: false, visitNo: 1 }),
  decision: { remark: remarkOf(RoleId.UCF, 'UCF approved'), notice: () => null },
  leavesFor: backAfterApproval,
};

export const edit: Variant = {
  name: 'cbacEdit',
  questionnaire: loadedAtOnce,
  rowOf: (question) => itemOf(question, null),
  period: 'picked',
  namesPartB: false,
  checks: requiring('scheme', 'disability'),
  series: ({ id, cbacNo, cbacId, visitNo, isFollowup }, { followupDate }) => ({
    cbacNo: cbacNo || 0,
    id,
    followupDate,
    cbacId,
    // A corrected follow-up stays a follow-up.
    isFollowup: isFollowup === true,
    visitNo,
  }),
  keepsOwner: true,
  decision: {
    remark: remarkOf(RoleId.UCF, 'UCF approved'),
    notice: (_, approved) => ({
      body: approved ? 'Your CBAC record was approved' : 'Your CBAC record was rejected',
    }),
    success: (approved, reply) =>
      [
        `${t('CBAC Id')} ${dataOf<CbacRecord>(reply)?.id ?? ''}`,
        approved ? t('Record Approved successfully') : t('Record Rejected successfully'),
      ].join('\n'),
  },
  leavesFor(reply, approved) {
    if (isTurnedDown(reply)) return approved ? 'hub' : 'back';
    return approved && Number(statusOf(reply)) === 417 ? 'back' : undefined;
  },
};

/** A new record that begins as the last visit ended. */
export const followUp: Variant = {
  ...edit,
  name: 'cbacFollowUp',
  checks: requiring('scheme', 'disability', 'followupDate'),
  series: ({ id, cbacNo, cbacId, visitNo }, { followupDate }) => ({
    cbacNo: cbacNo || 0,
    followupDate,
    cbacId: cbacId || id,
    isFollowup: true,
    visitNo: (Number(visitNo) || 0) + 1,
  }),
  period: 'ofVisit',
  keepsOwner: undefined,
  isNextVisit: true,
};
