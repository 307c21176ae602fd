import { store } from '@/state';

import { asDay } from '../plans/days';

import { mergedInto, subjectOfPlanned } from './merging';
import {
  monthOfDay,
  newTaskRow,
  newWorkRow,
  requestOfDay,
  startOfReport,
  subjectOfTask,
  subjectOfWork,
  withWorkOfDay,
  type Report,
  type Subject,
  type Task,
  type Work,
} from './report';

// Each line of the table is a case, and the words above it say what it demands and why.
//
//   1 held         the task that has the number 1 in the server's report, and what was written of it
//   +8 kits        additional work
//   new held       a row without a number: the server adds it
//   1 visit held   other work than that of all the other tasks
//   1 some held    the server does not tell which work it was
//   @2, on 1       a place of visit; another day than that of all the other rows
//   ✓ ✗            approved, rejected
//   -              nothing
//
// She opens a `plan`'s task, a task of the `history`, additional `work`, a `day` that she has yet to choose, or the
// form of a `month`. A colon parts that from what the form shows her. `kept plan` is the request of a planned task that
// waited on the phone and goes out without its form. Where the plan has the same work several times on the day, the
// places of all are named, and a star marks the opened one. A `v` stands before the place of other work on that day.
//
// Behind what goes out stands what she reads:
// that something of hers was (approved) otherwise, or that the server has all, and has (rejected) it.
//
// Of what she typed only the changes are named. An arrow stands for a request whose answer was lost: the server may
// have it by now or not, and she saves again, or the upload sends again.
const table = `
was reported         | she opened                | she typed                   | the server has now    | goes out
# A day is saved from its form

The first day of a month begins its report.
no report            | plan: -                   | held, +kits                 | no report             | new held, +new kits

A planned task is new in the report beside tasks of other days, and beside other work of its day.
1 held on 1          | plan: -                   | held                        | same                  | new held
1 visit held         | plan: -                   | held                        | same                  | new held

What was reported of a planned task opens with the additional work of its day. It is corrected in its place, and all
that is not approved goes out with it.
1 held, +8 kits      | plan: 1 held, +8 kits     | moved                       | same                  | 1 moved, +8 kits
1 held, +8 kits on 1 | plan: 1 held              | +soap                       | same                  | 1 held, +new soap
1 held, +8 kits      | plan: 1 held, +8 kits     | -                           | same                  | 1 held, +8 kits

A task from the history keeps its number and what was done, too.
1 held, +8 kits      | history: 1 held, +8 kits  | -                           | same                  | 1 held, +8 kits
1 held, +8 kits      | history: 1 held, +8 kits  | +8 soap                     | same                  | 1 held, +8 soap

Additional work goes out with the task of its day, and alone where the day has none. Other work stays as it is.
1, +8 kits, +9 fair  | work: 1, +8 kits          | +8 soap                     | same                  | 1, +8 soap
1 held on 1, +8 kits | work: +8 kits             | +8 soap                     | same                  | +8 soap

The same additional work in the same words is one, also where the form has not shown it: it may have arrived before.
1, +8 kits, +9 fair  | work: 1, +8 kits          | +fair                       | same                  | 1, +8 kits, +9 fair

A form that was opened without a task writes over nothing that it has not shown: only over the same words, or none.
1 held               | day: -                    | moved                       | same                  | new moved
1 held               | day: -                    | held                        | same                  | 1 held
1                    | day: -                    | held                        | same                  | 1 held
1 visit held         | day: -                    | held                        | same                  | new held

# The server's report has changed since the form opened

What she left alone stays as it is there by now, field by field. What she typed is hers.
-                    | plan: -                   | -                           | 1 held                | 1 held
-                    | plan: -                   | moved                       | 1 held                | 1 moved
-                    | plan: -                   | @2                          | 1 held@1              | 1 held@2
1 held@1, +8 kits@1  | plan: 1 held@1, +8 kits@1 | moved, +8 soap              | 1 held@2, +8 kits@2   | 1 moved@2, +8 soap@2

Rows that have come since are not hers to send.
1 held               | plan: 1 held              | moved                       | 1 held, +8 kits       | 1 moved

# Something is approved: sent again, it would have to be approved anew

It is only shown.
1 held✓, +8 kits     | plan: 1 held✓, +8 kits    | +8 soap                     | same                  | +8 soap
1 held, +8 kits✓     | plan: 1 held, +8 kits✓    | moved                       | same                  | 1 moved

Approved since the form opened, it stays as it is, and she is told.
1 held, +8 kits      | plan: 1 held, +8 kits     | moved, +8 soap              | 1 held✓, +8 kits      | +8 soap (approved)
1 held, +8 kits      | plan: 1 held, +8 kits     | moved, +8 soap              | 1 held✓, +8 kits✓     | - (approved)
-                    | plan: -                   | held                        | 1 held✓               | -

# Something is rejected: sent again, it waits for approval anew, and the reason is gone

It goes out once she has corrected it, and not because she corrected what stands beside it.
1 held, +8 kits✗     | plan: 1 held, +8 kits✗    | moved                       | same                  | 1 moved
1 held, +8 kits✗     | plan: 1 held, +8 kits✗    | +8 soap                     | same                  | 1 held, +8 soap
1 held✗, +8 kits✗    | plan: 1 held✗, +8 kits✗   | +8 soap                     | same                  | +8 soap

Where she corrected nothing, she means it as it stands, also beside what nobody has decided on.
1 held, +8 kits✗     | plan: 1 held, +8 kits✗    | -                           | same                  | 1 held, +8 kits
1 held✗, +8 kits     | plan: 1 held✗, +8 kits    | -                           | same                  | 1 held, +8 kits
1 held✗, +8 kits✗    | plan: 1 held✗, +8 kits✗   | -                           | same                  | 1 held, +8 kits

# The same work is planned twice for one day, and no report names its task

The place tells whose report it is.
1 held@1             | plan @2* @1: -            | held                        | same                  | new held@2
1 held@1             | plan @2 @1*: 1 held@1     | moved                       | same                  | 1 moved@1

So it does where another phone has reported one of them meanwhile.
-                    | plan @1* @2: -            | held                        | 1 late@2              | new held@1

Where no place does, the first task has the report, or the approved one: no other had to be reported.
1 held@1             | plan @2* @3: 1 held@1     | moved                       | same                  | 1 moved@1
1 held@1             | plan @2 @3*: -            | moved                       | same                  | new moved@3
1 held@1             | plan @1* @1: 1 held@1     | moved                       | same                  | 1 moved@1
1 held@1             | plan @1 @1✓*: 1 held@1    | moved                       | same                  | 1 moved@1

The other task gets a report of its own, also in the same words, and finds that one after a lost answer.
1 held@1             | plan @1 @1*: -            | held                        | same                  | new held@1
1 held@1             | plan @1 @1*: -            | held → held                 | same                  | new held@1
1 held@1             | plan @1 @1*: -            | held → moved                | 1 held@1, 2 held@1    | 2 moved@1
1 held@1             | plan @1 @1*: -            | held → held                 | 1 held@1, 2 held@1    | -
1 held@1             | kept plan @1 @1*: -       | held → held                 | same                  | new held@1
1 held@1             | kept plan @1 @1*: -       | held → held                 | 1 held@1, 2 held@1    | -
1 held@1             | kept plan @1 @1*: -       | held → moved                | 1 held@1, 2 held@1    | 2 moved@1

# The server does not tell which work a task of its report was

The day decides: the planned task opens with what was reported, and corrects it.
1 some held          | plan: 1 held              | moved                       | same                  | 1 moved
1 some held✗         | plan: 1 held✗             | - → -                       | same                  | 1 held
1 some held on 1     | plan: -                   | held                        | same                  | new held

Several works of the day share out what was reported: by what the server tells, by their places, and else in their order.
1 some held@2        | plan @1* v@2: -           | moved                       | same                  | new moved@1
1 some held@2        | plan @1 v@2*: 1 held@2    | visit moved                 | same                  | 1 visit moved@2
1 some held@3        | plan @1 v@2*: -           | visit moved                 | same                  | new visit moved@2
1 visit held@1, 2 some held@1 | plan @1* v@1: 2 held@1 | moved                 | same                  | 2 moved@1

# A day's answer was lost, and she saves again in the same form

The request has not arrived: all is still new.
-                    | plan: -                   | held, +kits → moved, +soap  | same                  | new moved, +new soap

It has arrived: rows that read the same have found their numbers, and those that she corrected take the ones left.
-                    | plan: -                   | held, +kits → moved, +soap  | 1 held, +8 kits       | 1 moved, +8 soap
-                    | plan: -                   | +kits, +fair → +soap, +fair | 1, +8 kits, +9 fair   | 1, +8 soap, +9 fair
-                    | plan: -                   | +kits → +kits, +soap        | 1, +8 kits            | 1, +8 kits, +new soap
-                    | plan: -                   | held → moved → late         | 1 moved               | 1 late
-                    | plan: -                   | +kits → +soap → +fair       | 1, +8 soap            | 1, +8 fair

So do those of a day that she chose in the form, also when she then corrects its work or its date.
-                    | day: -                    | held → visit held           | 1 some held           | 1 visit held
-                    | day: -                    | held → moved                | 1 held                | 1 moved
-                    | day: -                    | held → visit held           | 1 held                | 1 visit held
-                    | day: -                    | held → held on 3            | 1 held                | 1 held on 3

It has arrived as it is: nothing is left to send. If it was rejected since, she is to read why, and then corrects it.
-                    | plan: -                   | held, +kits → held, +kits   | 1 held, +8 kits       | -
-                    | plan: -                   | held → held                 | 1 held✗               | - (rejected)
-                    | plan: -                   | held → moved                | 1 held✗               | 1 moved
1 held✗              | plan: 1 held✗             | moved → moved               | 1 moved✗              | - (rejected)
1 held, +8 kits      | plan: 1 held, +8 kits     | +8 soap → +8 soap           | 1 held✗, +8 soap✗     | - (rejected)
1 held, +8 kits@1    | plan: 1 held, +8 kits@1   | +8 kits@2 → +8 kits@2       | 1 held✗, +8 kits@2✗   | - (rejected)

What she has changed back since is hers, too.
1 held               | plan: 1 held              | moved → held                | 1 moved               | 1 held
1 held, +8 kits      | plan: 1 held, +8 kits     | +8 soap → +8 kits           | 1 held, +8 soap       | 1 held, +8 kits
1 held✗              | plan: 1 held✗             | moved → held, +soap         | 1 moved✗              | 1 held, +new soap
1 held✗              | plan: 1 held✗             | moved → held, +soap         | same                  | +new soap
-                    | day: -                    | held → visit held → held    | 1 visit held          | 1 held

What was rejected since does not go out because she adds to it or corrects what stands beside it.
-                    | plan: -                   | held → held, +soap          | 1 held✗               | +new soap
-                    | plan: -                   | held, +kits → moved, +kits  | 1 held, +8 kits✗      | 1 moved
-                    | plan: -                   | +soap                       | 1✗                    | +new soap
-                    | day: -                    | held → visit held, +soap    | 1 held✗               | 1 visit held, +new soap

What was rejected before, and reads as it did then, does not show that the request has arrived.
1 held✗              | plan: 1 held✗             | - → -                       | same                  | 1 held
1 held✗              | plan: 1 held✗             | moved → moved               | same                  | 1 moved

# A day's answer was lost, and an upload sends what the phone has kept of it

The same holds without the form.
-                    | kept plan: -              | held, +kits → held, +kits   | same                  | new held, +new kits
-                    | kept plan: -              | held, +kits → held, +kits   | 1 held, +8 kits       | -
-                    | kept plan: -              | held → held                 | 1 held✗               | - (rejected)
1 held               | kept plan: 1 held         | moved → moved               | same                  | 1 moved
1 held               | kept plan: 1 held         | moved → moved               | 1 held✓               | - (approved)
1 held, +8 kits      | kept plan: 1 held, +8 kits | +8 soap → +8 soap          | 1 held✗, +8 soap✗     | - (rejected)
1 held✗              | kept plan: 1 held✗        | - → -                       | same                  | 1 held

A planned task that she has reported anew since, with another phone, does not come back as it was.
-                    | kept plan: -              | held, +kits → held, +kits   | 1 late                | 1 late, +new kits

Nor does what she has corrected anew of a reported day.
1 held               | kept plan: 1 held         | moved → moved               | 1 late                | -
1 held               | kept plan: 1 held         | moved → moved               | 1 moved@2             | -
1 held, +8 kits      | kept plan: 1 held, +8 kits | +8 soap → +8 soap          | 1 held, +8 fair       | -
-                    | kept plan: -              | held → moved                | 1 late                | 1 moved

What she has corrected since then was approved as that phone has reported it: she is told, and keeps what she typed.
-                    | kept plan: -              | held → moved                | 1 late✓               | - (approved)

It does not take the place of other work of the day, which may read the same.
-                    | kept plan: -              | held, +kits → held, +kits   | 1 visit held, +8 soap | new held, +new kits

What she left alone in it stays as it is there by now.
1 held@1             | kept plan: 1 held@1       | moved → moved               | 1 held@2              | 1 moved@2

# Rows of a month, typed in its form or kept on the phone

Rows that the server has in the same words are those: each is there once, and what is approved does not go out.
1 held, +8 kits      | month: -                  | held, moved, +kits          | same                  | 1 held, new moved, +8 kits
1 held               | month: -                  | held, held                  | same                  | 1 held, new held
1 held✓              | month: -                  | held, moved                 | same                  | new moved
1 visit held         | month: -                  | held                        | same                  | new held

After a lost answer what she has corrected since goes out in the place of what has arrived.
-                    | month: -                  | held, +kits → held, +soap   | 1 held, +8 kits       | 1 held, +8 soap
-                    | month: -                  | held → moved                | 1 held                | 1 moved
-                    | month: -                  | held → visit held           | 1 held                | 1 visit held
-                    | month: -                  | held → visit held → held    | 1 visit held          | 1 held
-                    | month: -                  | held → held                 | 1 held✗               | - (rejected)
-                    | month: -                  | held → moved                | 1 held✗               | 1 moved
`;

type Rows = Pick<Report, 'mprTaskModelList' | 'mprAdditionalWorkModelList'>;

const marks: Record<string, object> = {
  '✓': { approvedLevelId: 8, statusId: 14 },
  '✗': { approvedLevelId: 10, statusId: 5 },
};
const pattern = /^(\+?)(\d+|new)? ?(visit |some )?([a-z]*)(?:@(\d))?(?: on (\d))?([✓✗]?)$/;
const [camp, visit] = [7, 1];
const works: Record<string, number | null> = { '': camp, visit, some: null };

function rowsIn(cell: string): Rows {
  const rows: Rows = { mprTaskModelList: [], mprAdditionalWorkModelList: [] };
  for (const entry of cell === '-' ? [] : cell.split(', ')) {
    const [, isExtra, id, work, words, place, day = 2, mark = ''] = pattern.exec(entry)!;
    const row = {
      id: Number(id) || 0,
      date: `2025-05-0${day}`,
      placeVisitId: Number(place) || null,
      // The server adds the words for what it has.
      ...(id !== 'new' && { formStatus: mark || 'Pending', placeName: place && `Place ${place}` }),
      ...marks[mark],
    };
    if (isExtra) rows.mprAdditionalWorkModelList.push({ ...row, workDetail: words });
    else rows.mprTaskModelList.push({ ...row, workDone: words, advncWorkId: works[work?.trim() ?? ''] });
  }
  return rows;
}

/** Writes rows as the table does. */
function written({ mprTaskModelList: tasks, mprAdditionalWorkModelList: works }: Rows, workId?: unknown) {
  const row = ({ id, date, placeVisitId, statusId }: Work, words?: string | null) => {
    const day = Number(asDay(date).slice(0, 2));
    const mark = Object.keys(marks).find((key) => statusId && Object.values(marks[key]!).includes(statusId));
    return [
      [id || 'new', words].filter(Boolean).join(' '),
      placeVisitId ? `@${placeVisitId}` : '',
      day !== 2 ? ` on ${day}` : '',
      workId === undefined ? mark : '',
    ].join('');
  };
  const ofTasks = tasks.map((task) => row(task, `${workId === visit ? 'visit ' : ''}${task.workDone ?? ''}`));
  return [...ofTasks, ...works.map((work) => `+${row(work, work.workDetail)}`)].join(', ') || '-';
}

function open(form: string, report?: Report): Subject {
  const [what, ...places] = form.replace('kept ', '').split(' ');
  if (what === 'month') return { about: 'month' };
  if (what === 'day') return subjectOfTask();
  if (what === 'history') return subjectOfTask(withWorkOfDay(report!.mprTaskModelList[0]!, report!), true);
  if (what === 'work') return subjectOfWork(report, report!.mprAdditionalWorkModelList[0]);
  const task = { id: 90, aprId: 9, date: '2025-05-02', advncWorkId: camp, workDone: 'planned' };
  const twins = places.map((place, at) => ({
    ...task,
    id: task.id + at,
    advncWorkId: place.startsWith('v') ? visit : camp,
    placeVisitId: Number(/@(\d)/.exec(place)![1]),
    ...(place.includes('✓') && marks['✓']),
  }));
  const opened = twins[places.findIndex((place) => place.endsWith('*'))];
  return subjectOfPlanned(opened ? { ...opened, twins } : task, report ? [report] : []);
}

/** What a form shows: what can be changed, and what is approved. */
function shownIn({ task, isReported, rows = [], approved }: Subject): Rows {
  const tasks = [isReported ? task : undefined, approved?.task].filter((one): one is Task => !!one);
  return { mprTaskModelList: tasks, mprAdditionalWorkModelList: [...rows, ...(approved?.rows ?? [])] };
}

function typedInto(subject: Subject, cell: string): Report {
  const rows = rowsIn(cell);
  // A form does not write a day as the server lists it.
  const tasks = rows.mprTaskModelList.map((row) => ({ ...row, date: asDay(row.date) }));
  const works = rows.mprAdditionalWorkModelList.map((row) => ({ ...row, date: asDay(row.date) }));
  const start = startOfReport(subject);
  const [task] = tasks;
  if (subject.about === 'month') {
    return {
      ...start,
      advncWorkId: task?.advncWorkId,
      mprTaskModelList: tasks.map(({ advncWorkId: _ofAll, ...row }) => ({ ...newTaskRow(), ...row })),
      mprAdditionalWorkModelList: works.map((row) => ({ ...newWorkRow(subject), ...row })),
    };
  }
  const opened = start.mprAdditionalWorkModelList.map((row) => {
    const typed = works.find(({ id }) => id === row.id);
    const { workDetail, placeVisitId } = typed ?? row;
    return { ...row, workDetail, placeVisitId: placeVisitId || row.placeVisitId };
  });
  const added = works.filter(({ id }) => !id);
  const values = {
    ...start,
    ...(task && { date: task.date, ...monthOfDay(task.date), advncWorkId: task.advncWorkId }),
    workDone: task?.workDone || start.workDone,
    placeVisitId: task?.placeVisitId || start.placeVisitId,
    mprAdditionalWorkModelList: [
      ...opened,
      ...added.map(({ workDetail }) => ({ ...newWorkRow(subject), workDetail })),
    ],
  };
  return requestOfDay(values, subject);
}

const asStored = (request: Report): Report => JSON.parse(JSON.stringify(request));

/** The request of a day as an earlier release has stored it, with less of what its form was opened with. */
function asStoredBefore({ opened, ...request }: Report): Report {
  const { task, isReported, rows, ofTwins } = opened as Subject;
  const isPlanned = !!task && !isReported && (task.twins?.length ?? 0) < 2;
  return { ...request, opened: { ...(isReported && { task }), rows, ofTwins, isPlanned } };
}

const cases = table.split('\n\n').flatMap((block) => {
  const lines = block.trim().split('\n');
  const why = lines.filter((line) => !line.includes('|')).join(' ');
  const rows = lines.filter((line) => line.includes('|')).map((line) => line.split('|'));
  return why.startsWith('#') ? [] : rows.map((cells) => [why, ...cells.map((cell) => cell.trim())] as const);
});

beforeEach(() => store.dispatch({ type: 'DO_LOGIN', payload: { id: 7, userCode: 'KS1', roleId: 5 } }));

test.each(cases)('%s %s | %s | %s | %s | %s', (_, reported, opened, typed, now, goesOut) => {
  const monthOf = (cell: string): Report | undefined =>
    cell === 'no report' ? undefined : { id: 5, year: 2025, monthId: 5, ...rowsIn(cell) };
  const [form = '', shown] = opened.split(': ');
  const subject = open(form, monthOf(reported));
  expect(written(shownIn(subject))).toBe(shown);

  const stored = monthOf(now === 'same' ? reported : now);
  const requests = typed.split(' → ').map((cell) => typedInto(subject, cell));
  const last = requests.pop()!;
  const isOfDay = !/month|kept/.test(form);
  const merge = (one: Report, earlier: Report[]) => mergedInto(stored, one, earlier, isOfDay);
  const said = ({ request, stays }: ReturnType<typeof merge>) =>
    [written(request, request.advncWorkId ?? null), stays && `(${stays})`].filter(Boolean).join(' ');
  const merged = merge(last, requests);
  expect(said(merged)).toBe(goesOut);
  expect(merged.request).not.toHaveProperty('opened');
  // Whatever she reports is a part of the month's one report.
  expect(merged.request.id).toBe(stored ? 5 : 0);
  if (isOfDay) expect(merged.request.monthId).toBe(stored ? 5 : '05');
  // What she has chosen anew goes without the server's name for the old choice.
  const { mprTaskModelList: tasks, mprAdditionalWorkModelList: works } = merged.request;
  for (const { placeName, placeVisitId } of [...tasks, ...works] as {
    placeName?: string;
    placeVisitId: number;
  }[])
    expect([undefined, '', `Place ${placeVisitId}`]).toContain(placeName);
  // A corrected task waits anew, whatever was decided on it.
  for (const row of tasks) expect(row).not.toHaveProperty('statusId');
  if (form.startsWith('kept'))
    for (const held of [asStored, asStoredBefore])
      expect(said(merge(held(last), requests.map(held)))).toBe(goesOut);
});

test('a row that was typed with a blank at its end is the one that a server lists without it', () => {
  const rows = (blank: string) => ({
    mprTaskModelList: [{ ...newTaskRow(), date: '2025-05-03', workDone: `Held${blank}` }],
    mprAdditionalWorkModelList: [],
  });
  const request = { ...startOfReport(subjectOfWork()), ...rows(' ') } as Report;
  const stored = { ...request, id: 5, ...rows('') };
  stored.mprTaskModelList[0]!.id = 9;
  expect(mergedInto(stored, request).request.mprTaskModelList).toMatchObject([{ id: 9 }]);
});

test('two works of one day in one village are told by their names, where the server does not tell their ids', () => {
  const day = { date: '2026-12-05', placeVisitId: 5, villageId: 601 };
  const planned = [
    { ...day, id: 1, advncWorkId: 1, advncWorkName: 'Home visit' },
    { ...day, id: 2, advncWorkId: 7, advncWorkName: 'Immunisation session' },
  ] as Task[];
  const twins = planned.map((task) => ({ ...task, twins: planned }));
  const row = { ...day, id: 31, advncWorkId: null, advncWorkName: 'Immunisation session', workDone: 'held' };
  const report = {
    year: 2026,
    monthId: 12,
    mprTaskModelList: [row],
    mprAdditionalWorkModelList: [],
  } as never;
  const [first, later] = twins.map((task) => subjectOfPlanned(task, [report]));
  expect([first!.isReported, later!.isReported, later!.task]).toMatchObject([
    false,
    true,
    { id: 31, workDone: 'held' },
  ]);

  const typed = {
    ...startOfReport(first!),
    workDone: 'visited',
    advncWorkName: 'Home visit',
    advncWorkId: 1,
  };
  const { request } = mergedInto(report, requestOfDay(typed, first!));
  expect(request.mprTaskModelList).toMatchObject([{ id: 0, workDone: 'visited' }]);
});
