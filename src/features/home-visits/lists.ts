import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';
import {
  alreadyApproved,
  approvalStatus,
  doneBy,
  inRuralChain,
  isAt,
  levelOrRemark,
  rejectedAnywhere,
  rejectionMark,
  ruralWorkerAndSathi,
} from '@/lists/chain';
import { withMother } from '@/lists/columns';
import type { Column, ListDeclaration, ListSituation, Tab, Tap } from '@/lists/declaration';
import { rejection } from '@/lists/rejection';
import { tapFor } from '@/lists/taps';
import { isRejected, RoleId, workerRoles } from '@/records/chain';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

import { quesForSaved, type Child, type QuesFor, type ScheduleEntry } from './children';
import type { Visit } from './visit';
import { caseClosed } from './visitForm';

const { KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;

type Words = string | null | undefined;
type Reader = Pick<ListSituation, 'language'>;
const said = (english: Words, hindi: Words, { language }: Reader) =>
  (language === 'hi' ? hindi : english) ?? '';
const saidOrNone = (english: Words, hindi: Words, at: ListSituation) =>
  english === null || english === undefined ? t('NA') : said(english, hindi, at);

const visits = ({ totalVisits }: Child) => Number(totalVisits ?? 0);
export const isNewbornDue = (child: Child): boolean => visits(child) < 42;

/** The children, each with her visits that came back: the server's list of children does not tell. */
export function withReturned(children: readonly Child[], visits: readonly Visit[]): readonly Child[] {
  const returned = onePerVisit(visits).filter((one) => one.sync_status !== 0 && isRejected(one));
  if (returned.length === 0) return children;
  return children.map((child) => {
    const own = returned.filter(({ childId }) => sameId(childId, child.childId));
    return own.length > 0 ? { ...child, returned: own } : child;
  });
}

/** Above 42, the server's number only says where the child stands: it is no day of her life. */
const visitDay: Column<Child> = { title: text('Visit Day'), value: 'totalVisits', width: 0.22 };

const programme = (
  title: () => string,
  isDue: (child: Child) => boolean,
  isDone: (child: Child) => boolean,
  without?: Tab<Child>['without'],
): Tab<Child> => ({
  // These names need a context: in Hindi the bare ones are those of the monthly reports.
  get title() {
    return title();
  },
  without,
  tabs: [
    { title: text('Visited'), keep: isDue },
    { title: text('Completed'), keep: isDone },
  ],
});

const childTables = (taps: readonly Tap<Child>[], isDue = isNewbornDue): ListDeclaration<Child> => ({
  title: text('Child List'),
  look: 'table',
  located: true,
  columns: [
    { title: text('Child Id'), value: 'childId', width: 0.2 },
    {
      title: text('Child Name'),
      value: ({ childName, motherName }) => withMother(childName, motherName),
      width: 0.32,
      stays: true,
      mark: ({ returned = [] }, at) =>
        [...new Set(returned.map((visit) => rejectionMark(visit, at)))].join('\n') || undefined,
    },
    { title: text('Risk Status'), value: (child, at) => saidOrNone(child.birthType, child.birthTypeHn, at) },
    visitDay,
    { title: text('Visit Done'), value: 'visitDone', width: 0.18 },
    { title: text('Next Visit'), value: ({ nextVisit }) => DateHelper.formatToOnlyDate(nextVisit) },
    { title: text('Mother Name'), value: 'motherName', width: 0.36 },
  ],
  tabs: [
    programme(
      () => t('HBNC', { context: 'children' }),
      isDue,
      (child) => visits(child) === 42,
    ),
    programme(
      () => t('HBYC', { context: 'children' }),
      (child) => visits(child) > 42,
      (child) => visits(child) === 56 || child.isCaseCloser === true,
      [visitDay],
    ),
  ],
  taps,
});

const refuseClosed: Tap<{ isCaseCloser?: boolean | null }> = {
  when: ({ isCaseCloser }) => isCaseCloser === true,
  say: caseClosed,
};

export const childrenWithHistory = childTables([{ open: 'view' }]);
export const childrenToVisit = childTables([refuseClosed, { open: 'view' }]);
/** Behind "Add", a newborn whose visits are all made is still among those to visit. */
export const childrenBehindAdd = childTables(childrenToVisit.taps, (child) => visits(child) <= 42);

export const schedule: ListDeclaration<ScheduleEntry> = {
  title: text('Child Details'),
  look: 'table',
  unnumbered: true,
  columns: [
    { title: text('Visit No'), value: 'visitNo', width: 0.15 },
    { title: text('Visit Day'), value: 'visitDays', width: 0.17 },
    {
      title: text('Visit Date'),
      value: ({ visitDate }) => DateHelper.formatToOnlyDate(visitDate),
      width: 0.3,
    },
    {
      title: text('Approval Status'),
      value: (entry, at) => saidOrNone(entry.approvalState, entry.approvalStateHn, at),
      width: 0.37,
    },
  ],
  taps: [],
};

const named = (items: readonly PickItem[], id: unknown, { language }: Reader): string => {
  const item = items.find((one) => sameId(one.id, id));
  return item ? labelOf(item, language) : '';
};

/** A visit that is not sent yet has only the id of the child's status. Who was not visited has none. */
export function childStatus({ hvStatus, hvStatusHn, hvStatusId, isHVMissed }: Visit, at: Reader): string {
  if (hvStatus) return said(hvStatus, hvStatusHn, at);
  const { homeVisitStatuses } = store.getState().master;
  return isHVMissed === true ? '' : named(pickList('homeVisitStatuses', homeVisitStatuses), hvStatusId, at);
}

/** Why a visit was not made, also where the report still waits and has only the reason's id. */
function whyMissed({ reason, reasonHn, hvReasonId, reasonRemarks }: Visit, at: Reader): string {
  const known = said(reason, reasonHn, at);
  const { missedReasonsList } = store.getState().master;
  return (
    known || String(reasonRemarks || named(pickList('missedReasonsList', missedReasonsList), hvReasonId, at))
  );
}

/** A visit that a Korvel Sathi entered for a worker stays hers to correct. */
const ownToCorrect = {
  levels: [6, 2, 10],
  roles: [KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN],
  when: ({ isWorkForOther }) => isWorkForOther === true,
  open: 'edit',
} satisfies Tap<Visit>;

const visitTaps: readonly Tap<Visit>[] = [
  // A visit that closes a case, too, can be put right until it is sent, and again once it has come back.
  { when: ({ sync_status }) => sync_status === 0, open: 'edit' },
  {
    ...refuseClosed,
    when: (visit, { approval }) => visit.isCaseCloser === true && !approval && !isRejected(visit),
  },
  ownToCorrect,
  { when: (visit) => visit.isHVMissed === true || isAt([18], visit), say: text('Not Visited') },
  alreadyApproved,
  { roles: ruralWorkerAndSathi, levels: [2], say: doneBy.KS },
  { roles: [KORVEL_URBAN], levels: [4], say: doneBy.UCF },
  { open: 'edit' },
];

/** The questionnaire behind a card's arrow: that of the first answer, or of the day if a Korvel Sathi opens her own. */
export function quesForArrow(visit: Visit, at: ListSituation): QuesFor {
  const isOwn = tapFor(visitTaps, visit, at) === ownToCorrect;
  return (!isOwn && visit.homeVisitDetails?.[0]?.quesFor) || quesForSaved(visit.visitDays);
}

/** A first visit waits under the id that the server knows already: its card stands for the server's too. */
export function onePerVisit<One extends Visit>(held: readonly One[]): One[] {
  const waiting = new Set(held.filter(({ sync_status }) => sync_status === 0).map(({ id }) => Number(id)));
  return held.filter(({ id, sync_status }) => sync_status === 0 || !Number(id) || !waiting.has(Number(id)));
}

export const visitCards: ListDeclaration<Visit> = {
  title: text('Home Visit'),
  look: 'cards',
  columns: [
    { title: text('Child Name'), value: ({ childName }) => childName ?? '' },
    { title: text('Child Id'), value: 'childId' },
    { title: text('Mother Name'), value: ({ motherName }) => motherName ?? '' },
    { title: text('Visit Days'), value: 'visitDays' },
    { title: text('Visit Date'), value: ({ visitDate }) => DateHelper.formatToOnlyDate(visitDate) },
    { title: text('Child Status'), value: (visit, at) => childStatus(visit, at) || undefined },
    {
      title: text('Not Visited Reason'),
      value: (visit, at) => (visit.isHVMissed === true ? whyMissed(visit, at) : undefined),
      warns: true,
    },
    { ...approvalStatus, show: inRuralChain },
    ...rejection(workerRoles, rejectedAnywhere),
    { ...levelOrRemark, show: inRuralChain },
  ],
  taps: visitTaps,
  arrowTaps: visitTaps,
  search: {
    anyCase: ['childName', 'motherName'],
    asTyped: ['motherMobNo', 'visitDays', 'visitDate', 'childId'],
  },
};
