import { t, text } from '@/base/texts';
import { asWhole, defineKind, type RecordKind } from '@/records/kinds';
import type { PendingSource } from '@/records/pending';
import { listFrom } from '@/records/queries';
import { dayOf } from '@/records/rows';
import { api, messageOf } from '@/server/api';
import * as names from '@/store/names';

import { toBirth } from '../births-deaths/kinds';

import { withAnswersUnderKeys } from './answers';
import { childDetails, childList, eachChild } from './childKinds';
import type { ChildDetail } from './children';
import { homeVisitMode } from './modes';
import { answeredTogether } from './questions';
import { asSent, closedByItself, type Visit } from './visit';

declare module '@/server/requests' {
  interface Bodies {
    saveHomeVisit: Partial<Visit>;
  }
}

export const homeVisit = defineKind<Visit>({
  title: text('Home Visit Registration'),
  entity: 'HomeVisit',
  listName: names.HOME_VISIT,
  mode: homeVisitMode,
  form: 'HbncHomeVisitScreenEditApproval',
  save: (query, body) => api.user.saveHomeVisit(query, asSent(body)),
  list: api.user.getHomeVisitListByChildId,
  each: eachChild,
  requestedAs: 'user',
  listAll: api.user.getHomeVisitListById,
  rowColumns: ({ childId }) => ({ childId }),
  needs: [toBirth],
  changes: () => [childList, childDetails],
  echo: (visit) => ({
    ...closedByItself(visit),
    // The server lists every answer as a text.
    homeVisitDetails: visit.homeVisitDetails?.map((one) =>
      one.answer === 'false' ? { ...one, answer: false } : one,
    ),
  }),
  rows: { homeVisitDetails: 'quesId' },
  workedOut: ['answerDropDownType', 'hvStatusId'],
  overNewest: (visit, newest, earlier) =>
    withAnswersUnderKeys({ ...visit, ...closedByItself(visit, [newest, ...earlier]) }),
  together: [
    ...answeredTogether,
    ['homeVisitDetails.answer', 'homeVisitDetails.answerDropDownType'],
    ['isMotherLive', 'isChildLive', 'hvStatusId'],
    ['isAwcPresent', 'supervisedById', 'supervisedBy'],
  ],
  isFilledIn: ({ homeVisitDetails, isHVMissed, isChildLive }) =>
    !!homeVisitDetails?.length || isHVMissed === true || isChildLive === false,
  filledInMeanwhile: ({ isHVMissed }) =>
    isHVMissed
      ? text(
          'This visit was marked as not made meanwhile. Yours is kept on this phone: if you have made it, send it all the same.',
        )
      : text(
          'Somebody has entered this visit meanwhile. Yours is kept on this phone. If you send it, it takes the place of the other one.',
        ),
  identity: ['childId', 'visitDays'],
  single: true,
  called: ({ childName, motherName, visitDate }) =>
    [childName, motherName, dayOf(visitDate)].filter(Boolean).join(' · '),
  decision: {
    keys: () => ({}),
    notice: () => null,
    success: (approved) => (approved ? t('Approval of home visit done') : t('Rejection of home visit done')),
  },
  late: 2,
});

/** All of a worker's visits in one request. It takes nothing away: each child's own list tells what is over. */
export const visitsOfAll = { ...asWhole(homeVisit), partial: true } as RecordKind<Visit>;

/**
 * The visits for the approval hub, straight from the server. A block supervisor's download may at this moment be
 * storing them under her own code, and none that waits for her may be missing.
 */
export const visitsOnServer: PendingSource = async ({ userCode }) => {
  const visits = await listFrom<Visit>(api.user.getHomeVisitListById({ userCode }));
  const byId = new Map(visits.map((visit) => [Number(visit.id), visit]));
  return [...byId.values()].filter(({ id }) => !!id);
};

/** A visit that the server has can only be corrected with a network. */
export const correctedVisit: RecordKind<Visit> = { ...homeVisit, needsNetwork: () => true };
export const missedVisit: RecordKind<Visit> = {
  ...correctedVisit,
  success: (_, reply) => messageOf(reply),
};

/** A tap on a child asks with the code of the worker, where the download asks with the user's. */
export const tappedChild: RecordKind<ChildDetail> = { ...childDetails, requestedAs: 'worker' };
export const visitsOfTappedChild: RecordKind<Visit> = { ...homeVisit, requestedAs: 'worker' };
