import { setLanguage } from '@/base/texts';
import type { ListDeclaration, ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { columnsOf, textsOf } from '@/lists/texts';

import { canFill, canReport, scheduleOf, type Child } from './children';
import {
  childrenBehindAdd,
  childrenToVisit,
  onePerVisit,
  quesForArrow,
  visitCards,
  withReturned,
} from './lists';
import type { Visit } from './visit';
import { caseClosed } from './visitForm';

beforeAll(() => setLanguage('en'));

test('children stand under the tabs of their visits, and a closed case also among those that are done', () => {
  const children: Child[] = [10, 42, '43', 56, null].map((totalVisits) => ({ childId: 1, totalVisits }));
  children.push({ childId: 1, totalVisits: 5, isCaseCloser: true });
  const divided = ({ tabs }: ListDeclaration<Child>) =>
    tabs!
      .flatMap((outer) => outer.tabs!)
      .map(({ keep }) => children.filter(keep!).map(({ totalVisits }) => totalVisits));
  expect(divided(childrenToVisit)).toEqual([[10, null, 5], [42], ['43', 56], [56, 5]]);
  expect(divided(childrenBehindAdd)[0]).toEqual([10, 42, null, 5]);
});

const at = (role: number) => ({ role }) as ListSituation;

test('the number that sorts the young children does not stand as the day of a visit', () => {
  const child: Child = { childId: 1, totalVisits: 46 };
  const shown = childrenToVisit.tabs!.map((tab) =>
    textsOf(columnsOf(childrenToVisit, tab, at(6)), at(6))(child),
  );
  expect(shown.map((texts) => texts.includes('46'))).toEqual([true, false]);
});
const visit = (more: Partial<Visit>): Visit => ({ childId: 1, visitDays: 56, ...more });

test.each<[number, Partial<Visit>, string]>([
  [6, { isCaseCloser: true, approvedLevelId: 8 }, caseClosed],
  [6, { isCaseCloser: true, sync_status: 0 }, 'edit'],
  [6, { isCaseCloser: true, approvedLevelId: 9 }, 'edit'],
  [5, { approvedLevelId: 2, isWorkForOther: true }, 'edit'],
  [5, { approvedLevelId: 2 }, 'Approval already done by Korvel Sathi.'],
  [6, { approvedLevelId: 2, isWorkForOther: true }, 'Approval already done by Korvel Sathi.'],
  [4, { approvedLevelId: 2 }, 'edit'],
  [6, { isHVMissed: true, approvedLevelId: 8 }, 'Not Visited'],
  [6, { approvedLevelId: 18 }, 'Not Visited'],
  [12, { approvedLevelId: 8 }, 'Already Approved'],
  [12, { approvedLevelId: 4 }, 'Approval already done by UCF.'],
])('role %i taps on %j', (role, more, expected) => {
  const tap = tapFor(visitCards.taps, visit(more), at(role));
  expect(tap?.say ?? tap?.open).toBe(expected);
});

test('a child whose visit came back bears the reason, until the correction waits to be sent', () => {
  const back = { approvedLevelId: 9, ksAprRemarks: 'WRONG WEIGHT' };
  const visits = [
    visit({ id: 1, childId: 1, ...back }),
    visit({ id: 2, childId: 1, ...back }),
    visit({ id: 3, childId: 2, ...back, sync_status: 0 }),
    visit({ id: 3, childId: 2, ...back, sync_status: 1 }),
    visit({ id: 4, childId: 3, approvedLevelId: 8 }),
  ];
  const children = withReturned(
    [1, 2, 3].map((childId) => ({ childId })),
    visits,
  );
  const { mark } = childrenToVisit.columns.find((column) => column.mark)!;
  expect(children.map((child) => mark!(child, at(6)))).toEqual([
    'Rejected: Wrong weight',
    undefined,
    undefined,
  ]);
});

test('a supervisor decides also on the visit that closes a case', () => {
  const closing = visit({ isCaseCloser: true, approvedLevelId: 1 });
  expect(tapFor(visitCards.taps, closing, { ...at(5), approval: true })?.open).toBe('edit');
});

test('the arrow of a card goes by the first answer, else by the day', () => {
  const homeVisitDetails = [{ quesId: 61, answer: 'true', quesFor: 'HBYC' as const }];
  const own = { homeVisitDetails, approvedLevelId: 2, isWorkForOther: true };
  const kinds = [{ homeVisitDetails }, own, {}, { visitDays: 57 }].map((one) =>
    quesForArrow(visit(one), at(5)),
  );
  expect(kinds).toEqual(['HBYC', 'HBNC', 'HBNC', 'HBYC']);
});

test('a first visit that waits has one card, although the server lists its id', () => {
  const held = [
    visit({ id: 70, sync_status: 0 }),
    visit({ id: 0, sync_status: 0 }),
    visit({ id: 71, sync_status: 1 }),
    visit({ id: 70, sync_status: 1 }),
  ];
  expect(onePerVisit(held)).toEqual(held.slice(0, 3));
});

test('a day offers its buttons only while no visit of it is known', () => {
  const open = { id: 1, isVisitAllowed: true, visitDate: '2020-01-01' };
  const days = [
    {},
    { visitDate: '2999-01-01' },
    { visitDate: null },
    { isVisitDone: true },
    { isVisitAllowed: false },
    {},
    {},
    {},
  ];
  const hvDays = JSON.stringify(days.map((more, visitDays) => ({ ...open, visitDays, ...more })));
  const held = [
    { visitDays: 5, sync_status: 0 },
    { visitDays: 6, sync_status: 1, homeVisitDetails: [{}] },
  ];
  const entries = scheduleOf({ childId: 1, hvDays }, held, [7]);
  const offering = (can: typeof canFill) => entries.filter(can).map(({ visitDays }) => visitDays);
  expect([offering(canFill), offering(canReport)]).toEqual([[0], [0, 1, 2]]);
  expect(entries[5]?.sync_status).toBe(0);
});
