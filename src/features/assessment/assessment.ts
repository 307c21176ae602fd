import { t, text } from '@/base/texts';
import type { ListedRecord } from '@/lists/declaration';
import { remarkOf, RoleId } from '@/records/chain';
import { defineKind } from '@/records/kinds';
import { placesOfUser } from '@/records/newRecord';
import { dayOf } from '@/records/rows';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { assessmentMode } from './modes';
import type { Detail } from './scoring';

/** A worker's own figures of a range of days, and what they score. */
export interface Assessment extends ListedRecord {
  /** "DD-MM-YYYY" */
  fromDate: string;
  toDate: string;
  totalScore: number | '';
  assessmentDetailsList: Detail[];
  /** The range of days that the figures belong to, known to the form only. */
  figuresFor?: string | null;
}

export const rangeOf = ({ fromDate, toDate }: Pick<Assessment, 'fromDate' | 'toDate'>): string =>
  `${fromDate}/${toDate}`;

export function startOfAssessment(opened?: Assessment): Assessment {
  const dates = { fromDate: dayOf(opened?.fromDate) || '', toDate: dayOf(opened?.toDate) || '' };
  const details = opened?.assessmentDetailsList ?? [];
  return {
    id: opened?.id ?? 0,
    ...dates,
    totalScore: opened?.totalScore ?? '',
    assessmentDetailsList: details,
    figuresFor: opened ? rangeOf(dates) : null,
  };
}

function body(values: Assessment) {
  return {
    modeId: assessmentMode.modeId,
    modeName: assessmentMode.modeName,
    id: values.id,
    fromDate: values.fromDate,
    toDate: values.toDate,
    totalScore: values.totalScore,
    korvelBadge: null,
    requestTypeId: 1,
    ...placesOfUser(),
    assessmentDetailsList: values.assessmentDetailsList.map(
      ({ id, achieved, masterAssessmentId, score, target }) => ({
        id,
        achieved,
        masterAssessmentId,
        score,
        target,
      }),
    ),
  };
}

declare module '@/server/requests' {
  interface Bodies {
    saveAssessmentReg: Assessment;
  }
}

/** The server lists no assessments: the phone keeps those that were saved on it. */
export const assessment = defineKind<Assessment>({
  title: text('Assessment'),
  entity: 'Assessment',
  listName: names.ASSESSMENT_LIST,
  mode: assessmentMode,
  save: api.user.saveAssessmentReg,
  body,
  called: ({ fromDate }) => dayOf(fromDate),
  form: 'AssessmentFormScreen',
  decision: {
    remark: remarkOf(RoleId.UCF, 'BTT Approved'),
    success: () => t('Record inserted successfully'),
    notice: () => null,
  },
});
