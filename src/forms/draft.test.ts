import type { AnyRecord } from '@/records/kinds';

import { draftText, overNewer } from './draft';

const given = (vaccineId: number, on: string) => ({ vaccineId, on });

test('a draft of an edit changes what she typed, and takes back nothing that has come since', () => {
  const start = { name: 'Munna', mobNo: '1', vaccinList: [given(1, '2026-01-01'), given(2, '2026-01-01')] };
  const typed = { ...start, vaccinList: [given(1, '2026-01-05'), given(2, '2026-01-01')] };
  const draft = JSON.parse(draftText([], start, typed)!);
  const newer = { ...start, mobNo: '2', vaccinList: [...start.vaccinList, given(3, '2026-02-01')] };
  expect(overNewer(draft, newer, { rows: { vaccinList: 'vaccineId' } })).toEqual({
    vaccinList: [given(1, '2026-01-05'), given(2, '2026-01-01'), given(3, '2026-02-01')],
  });
  expect(overNewer(draft, start, { rows: { vaccinList: 'vaccineId' } })).toEqual({
    vaccinList: typed.vaccinList,
  });
  expect(draftText([], start, { ...start })).toBeUndefined();
});

test('what somebody else has ticked since stays beside what she had ticked, where no number tells the rows', () => {
  const [normal, twins, ill] = [{ birthStatusId: 1 }, { birthStatusId: 2 }, { birthStatusId: 5 }];
  const start = { birthStatusList: [normal] };
  const draft = JSON.parse(draftText([], start, { birthStatusList: [normal, ill] })!);
  expect(overNewer(draft, { birthStatusList: [normal, twins] })).toEqual({
    birthStatusList: [normal, ill, twins],
  });
});

test('what somebody else has entered below an answer that both have given is there, though her form had emptied it', () => {
  const start = { instTypeId: 1, instName: 'Health centre' };
  const kind = { follows: [{ from: ['instTypeId'], gives: ['instName'] }] };
  const draft = JSON.parse(draftText([], start, { instTypeId: 2, instName: null }, kind)!);
  const newer = { instTypeId: 2, instName: 'Apollo' };
  expect({ ...newer, ...overNewer(draft, newer, kind) }).toEqual(newer);
  expect(overNewer(draft, start, kind)).toEqual({ instTypeId: 2, instName: null });
});

test('what the form works out from others is worked out again, where somebody else has changed one of them', () => {
  const kind = {
    follows: [
      {
        from: ['boys', 'girls'],
        gives: ['children'],
        by: ({ boys, girls }: AnyRecord) => ({ children: Number(boys) + Number(girls) }),
      },
    ],
  };
  const start = { name: 'Sita', boys: 1, girls: 1, children: 2 };
  const draft = JSON.parse(draftText([], start, { ...start, boys: 2, children: 3 }, kind)!);
  expect(overNewer(draft, { ...start, girls: 3, children: 4 }, kind)).toEqual({ boys: 2, children: 5 });
  expect(overNewer(draft, start, kind)).toEqual({ boys: 2, children: 3 });
});

test('a day of a plan that was approved since stays as it was approved', () => {
  const day = (id: number, workDone: string, more = {}) => ({ id, workDone, ...more });
  const start = { aprTaskList: [day(1, 'Visits'), day(2, 'Visits')] };
  const typed = { aprTaskList: [day(1, 'Wells'), day(2, 'Schools')] };
  const draft = JSON.parse(draftText([], start, typed)!);
  const approved = day(1, 'Visits', { approvedLevelId: 8, statusId: 14 });
  const newer = { aprTaskList: [approved, day(2, 'Visits', { approvedLevelId: 2 })] };
  expect(overNewer(draft, newer, { rows: { aprTaskList: 'id' } })).toMatchObject({
    aprTaskList: [approved, day(2, 'Schools')],
  });
});
