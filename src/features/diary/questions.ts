// The questions of a diary meeting, and her answers to them.
import { currentLanguage, inLanguage } from '@/base/texts';

export const MeetingType = { Cluster: 1, HscHwc: 2, Chc: 3 } as const;
export const Group = { Report: 1, Skills: 2, HscHwc: 3, Chc: 4 } as const;

export const listNames = ['clusterMeetingList', 'hscHwcMeetingList', 'chcMeetingList'] as const;
export type ListName = (typeof listNames)[number];

export interface Question {
  id: number;
  quesName: string;
  quesNameHn?: string | null;
  quesGrpId: number | string;
  fieldType: string;
}

/** One question with its answer. `id` is that of the stored row, and 0 until there is one. */
export interface Row extends Question {
  quesId: number | string;
  answer: string | number | null;
  reason?: string | null;
  remarks?: string | null;
  anmVerified?: boolean;
}

const sets: Readonly<
  Partial<Record<number, { list: ListName; groups: readonly number[]; blank: Partial<Row> }>>
> = {
  [MeetingType.Cluster]: {
    list: 'clusterMeetingList',
    groups: [Group.Report, Group.Skills],
    blank: { reason: '' },
  },
  [MeetingType.HscHwc]: {
    list: 'hscHwcMeetingList',
    groups: [Group.HscHwc],
    blank: { anmVerified: false, reason: '' },
  },
  [MeetingType.Chc]: { list: 'chcMeetingList', groups: [Group.Chc], blank: { remarks: '' } },
};

/** The key under which a meeting of this type holds its answers. */
export const listNameOf = (type: unknown): ListName | undefined => sets[Number(type)]?.list;

export const isIn = (row: Question, group: number, fieldType?: string): boolean =>
  Number(row.quesGrpId) === group && (!fieldType || row.fieldType === fieldType);

/** At the health centre, this question is answered with Yes or No, and its reason travels within the answer. */
export const isQuestion23 = (row: Row): boolean => isIn(row, Group.HscHwc) && Number(row.quesId) === 23;

export const isYesOrNo = (row: Row): boolean => row.fieldType === 'Radio Button' || isQuestion23(row);

/** Questions 7 and 8 want a reason for a Yes, the other reports one for a No. */
export const isReversed = ({ quesId }: Row): boolean => [7, 8].includes(Number(quesId));

/** Whether her answer is one that she must give a reason for. */
export function needsReason(row: Row): boolean {
  if (isQuestion23(row)) return row.fieldType === 'Textbox' && row.answer === 'Yes';
  return isIn(row, Group.Report, 'Radio Button') && row.answer === (isReversed(row) ? 'Yes' : 'No');
}

export const skillsConfirmed = (rows: readonly Row[]): number =>
  rows.filter((row) => isIn(row, Group.Skills, 'Radio Button') && row.answer === 'Yes').length;

/** The answers of a cluster meeting. One of its rows holds the count of the others that are confirmed skills. */
export const withSkillsCounted = (rows: readonly Row[] = []): Row[] =>
  rows.map((row) => {
    const isCount = isIn(row, Group.Skills, 'Textbox') && Number(row.answer) !== skillsConfirmed(rows);
    return isCount ? { ...row, answer: skillsConfirmed(rows) } : row;
  });

export const wordsOf = ({ quesName, quesNameHn }: Question): string =>
  inLanguage(currentLanguage(), quesName, quesNameHn);

/** The rows with which a meeting of this type begins, in the server's order. */
export function newRows(type: number, questions: readonly Question[]): Row[] {
  const { groups = [], blank } = sets[type] ?? {};
  return questions
    .filter(({ quesGrpId }) => groups.includes(Number(quesGrpId)))
    .map(({ id: quesId, quesName, quesNameHn, quesGrpId, fieldType }) => {
      const row = { id: 0, quesId, quesName, quesNameHn, quesGrpId, fieldType, answer: '', ...blank };
      return isYesOrNo(row) ? { ...row, answer: 'Yes' } : row;
    });
}

const YES_BECAUSE = 'Yes,';

function openedRow(stored: Row): Row {
  const answer = stored.answer === 'yes' ? 'Yes' : stored.answer === 'no' ? 'No' : (stored.answer ?? '');
  if (!isIn(stored, Group.HscHwc)) return { ...stored, answer };
  if (!isQuestion23(stored)) return { ...stored, answer, reason: stored.reason ?? '' };
  if (String(answer).startsWith(YES_BECAUSE))
    return { ...stored, answer: 'Yes', reason: String(answer).slice(YES_BECAUSE.length).trim() };
  // In a meeting that waits on the phone, the reason still stands beside the answer.
  return { ...stored, answer, reason: (answer === 'Yes' && stored.reason) || '' };
}

/** Stored rows as the form shows them. */
export const openedRows = (stored: readonly Row[] | null | undefined): Row[] =>
  (stored ?? []).map(openedRow).sort((one, other) => Number(one.quesId) - Number(other.quesId));

/** The rows as the server takes them. A new meeting gives its counts as numbers, a corrected one as texts. */
export const sentRows = (rows: readonly Row[], isEdit: boolean): Row[] =>
  rows.map((row) => {
    if (isQuestion23(row) && row.answer === 'Yes')
      return { ...row, answer: YES_BECAUSE + (row.reason ?? '') };
    return isEdit && isIn(row, Group.Chc, 'Number Picker') ? { ...row, answer: String(row.answer) } : row;
  });
