import { setLanguage } from '@/base/texts';
import { check } from '@/forms/check';
import type { ListSituation } from '@/lists/declaration';
import { tapFor } from '@/lists/taps';
import { find, searchedTexts, textsOf } from '@/lists/texts';
import { actFor, endActing } from '@/records/acting';
import { decide } from '@/records/decide';
import { acceptedRecord, requestOf } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';
import { startDataSource } from '@/store';
import { keepUnsentRow } from '@/store/road';

import { hbncCards, hbycCards } from './cards';
import { hbncForm } from './hbncForm';
import {
  HouseBasedChildFormInitialValues,
  questionIds,
  setPlaceHolderValue,
  withDetails,
  type Age,
  type HbycReport,
} from './hbyc';
import { hbycForm } from './hbycForm';
import { hbnc, hbyc } from './kinds';
import { entryWatcher, olderGridForm, olderRequest } from './olderGrid';
import { getValidMonthsByYear } from './period';
import { hbncCounts, HouseBasedFormInitialValues, type HbncReport, type Report } from './report';

const area = {
  stateId: 10,
  districtId: 101,
  blockId: 201,
  clusterId: 301,
  locationTypeId: 1,
  blockTypeId: 2,
};
const signIn = (roleId: number) =>
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId, ...area, ulbId: 0 } });
beforeEach(async () => {
  await setLanguage('en');
  signIn(5);
  endActing();
});
afterEach(() => jest.restoreAllMocks());

const period = { fnYearId: 6, monthId: 4 };
const sathi = { mode: 'new', role: 5, urban: false, given: undefined } as const;
const questions = questionIds.map((id) => ({ id, label: `Question ${id}` }));
const grid = (typed: object = {}): HbycReport => ({
  ...HouseBasedChildFormInitialValues(),
  ...period,
  ...typed,
});

describe('the HBNC report', () => {
  const zeros = Object.fromEntries(hbncCounts.map((name) => [name, 0]));
  test.each<[object, RegExp | undefined]>([
    [{ hvKorvel: 2, newbornReported: 4, newbornIdfd: 4, newbornRfrd: 4 }, undefined],
    [{ blockId: null, fnYearId: null }, /^Unable to submit contact admin$/],
    [{ fnYearId: null, monthId: null, mdrCount: null }, /^Please select year$/],
    [{ monthId: null, mdrCount: null }, /^Please select month$/],
    [{ mdrCount: null, hvKorvel: 3 }, /Number of MDR/],
    [{ hvKorvel: 3 }, /less than number of Korvels/],
    [{ newbornReported: 4, newbornIdfd: 5 }, /greater than live births/],
    [
      { newbornReported: 4, sepsisIdfd: 1, sepsisRfrd: 2, sncuDischarge: null },
      /No. of Sepsis Cases Identified/,
    ],
  ])('with %j says %s', (typed, said) => {
    const values = { ...HouseBasedFormInitialValues(undefined, 2), ...period, ...zeros, ...typed };
    const { complaint } = check(hbncForm, { ...sathi, given: { korvelCount: 2 } }, values);
    expect(complaint?.texts[0]).toEqual(said && expect.stringMatching(said));
  });

  test('is held against the number of workers that it was made with', () => {
    const opened = { id: 7, ...period, ...zeros, hvKorvel: 3, totalKorvel: 3 } as unknown as HbncReport;
    const values = HouseBasedFormInitialValues(opened, 2);
    expect(check(hbncForm, { ...sathi, given: { korvelCount: 2 } }, values).complaint).toBeUndefined();
  });

  test('keeps its places, year and workers in an edit, and names only the UCF as working for another', () => {
    const kept = { id: 7, ...period, blockId: 9, wardId: 3, totalKorvel: 8, createdOn: '2025-05-01' };
    const request = () =>
      requestOf(hbnc, HouseBasedFormInitialValues({ ...kept, mdrCount: '2' } as unknown as HbncReport, 2), {
        worker: 'W',
        user: 'U',
      });
    expect(request()).toMatchObject({
      ...kept,
      modeId: 10,
      stateId: 10,
      mdrCount: 2,
      isWorkForOther: false,
      workForUserCode: null,
    });
    signIn(11);
    expect(request()).toMatchObject({ isWorkForOther: true, workForUserCode: 'U' });
  });
});

describe('the HBYC report', () => {
  const verdict = (typed: object) => check(hbycForm(questions), sathi, grid(typed));

  test.each<[object, string | undefined]>([
    [
      { mon6_2: '5', mon6_9: '3', mon6_10: '3' },
      '6th month of young children visited by Korvel is less than this Value of Question number:9 & 10',
    ],
    [{ mon6_2: '5', mon6_9: '3', mon6_10: '2' }, undefined],
    [{ mon3_2: '', mon3_9: '3', mon3_10: '3' }, undefined],
  ])('with %j says %s', (typed, said) => expect(verdict(typed).complaint?.texts[0]).toBe(said));

  test('asks about each question that totals 0', () => {
    const typed = {
      ...Object.fromEntries(questionIds.map((id) => [`mon9_${id}`, '1'])),
      mon9_2: '2',
      mon9_4: '0',
      mon9_13: '',
    };
    const asked = [4, 13].map((id) => ({
      how: 'ask',
      texts: [`Q. No. ${id} total is 0. Do you want to Submit?`],
    }));
    expect(verdict(typed).questions).toEqual(asked);
  });

  test('sends an item for every question, and reads its cells back from them', () => {
    const sent = withDetails(
      verdict({ mon6_3: '7', mon12_3: '3' }).values as unknown as HbycReport,
      questionIds,
    );
    expect(sent.hbycDetailsList).toHaveLength(13);
    expect(sent.hbycDetailsList[2]).toEqual({
      quesId: 3,
      mon3: 0,
      mon6: 7,
      mon9: 0,
      mon12: 3,
      mon15: 0,
      total: 10,
    });
    expect(sent).toMatchObject({ mon6_3: '7', mon3_1: null, total_3: null, total_13: null, ulbId: null });
    // 65 cells, 11 empty totals and 19 others.
    expect(Object.keys(sent)).toHaveLength(95);
    const listed = { id: 4, hbycDetailsList: sent.hbycDetailsList.slice(2) } as unknown as HbycReport;
    expect(HouseBasedChildFormInitialValues(listed, true)).toMatchObject({
      mon6_3: '7',
      mon3_1: '0',
      workingReasonOnbehalfOthers: 'due to approval flow no reason',
    });
  });

  test('reads back a count or a total, and 0 for what the grid has no cell for', () => {
    const hbycDetailsList = [2, 14].map((quesId) => ({ quesId, mon9: 4, total: 6 })) as never;
    const read = (question: number, column: number) =>
      setPlaceHolderValue(question, column, { hbycDetailsList });
    expect([read(2, 9), read(2, 30), read(2, 7), read(14, 9)]).toEqual(['4', '6', '0', '0']);
  });

  test('is not saved by an "OK" that says that it exists', () =>
    expect(acceptedRecord(hbyc, {}, { status: 'OK', message: 'Record Already Exists' })).toBeUndefined());

  test("asks for the open months of the report's owner, less one that waits", async () => {
    await startDataSource();
    const waiting = JSON.stringify({ fnYearId: 6, monthId: 4 });
    await keepUnsentRow(hbyc, { values: { json: waiting, userCode: 'W' }, enteredBy: 'U' });
    const data = [-1, 4, 5].map((monthId) => ({ monthId, monthName: 'May' }));
    const request = jest.spyOn(api.user, 'getHbycmonths').mockResolvedValue({ status: 'OK', data });
    actFor({ userCode: 'W' } as never);
    expect(await getValidMonthsByYear('getHbycmonths', 6, 0).load()).toMatchObject([{ id: 5 }]);
    expect(request).toHaveBeenCalledWith(
      { userCode: 'W' },
      { yearId: 6, monthId: new Date().getMonth() + 1, id: 0 },
    );
  });

  test('is offered its own month, and without an answer no month that has a report or is still to come', async () => {
    await startDataSource();
    jest.useFakeTimers({ now: new Date(2026, 5, 10), doNotFake: ['nextTick', 'setImmediate', 'setTimeout'] });
    const monthsList = [3, 4, 5, 6, 7].map((id) => ({ id, label: `Month ${id}` }));
    const financialYearsListHbyc = [{ id: 7, financialYear: '2026-27' }];
    store.dispatch({ type: 'MASTER_CHANGED', payload: { monthsList, financialYearsListHbyc } });
    const enter = (monthId: number) => {
      const json = JSON.stringify({ id: 0, fnYearId: 7, monthId });
      return keepUnsentRow(hbyc, { values: { json, userCode: 'U' }, enteredBy: 'U' });
    };
    const [own] = [await enter(4), await enter(5)];
    const offered = async (key: number) =>
      (await getValidMonthsByYear('getHbycmonths', 7, 0, key).load()).map(({ id }) => id);
    jest.spyOn(api.user, 'getHbycmonths').mockResolvedValue({ status: 'NO_INTERNET' });
    expect([await offered(0), await offered(own.rowKey)]).toEqual([[6], [4, 6]]);
    const data = [5, 6].map((monthId) => ({ monthId, monthName: `Month ${monthId}` }));
    jest.spyOn(api.user, 'getHbycmonths').mockResolvedValue({ status: 'OK', data });
    expect([await offered(0), await offered(own.rowKey)]).toEqual([[6], [4, 6]]);
    jest.useRealTimers();
  });
});

describe('the older grid', () => {
  test.each<[string, RegExp | false]>([
    ['6_3=9', false],
    ['6_2=4 9_2=6 6_10=8 6_9=3', /^Value can't be greater than total no/],
    ['6_2=4 9_2=6 9_10=8 6_9=3', false],
    ['6_2=4 6_9=3 6_10=2', /severe underweight/],
    ['6_2=4 3_5=5', /is less than this Value$/],
    ['9_11=2 9_12=5', /^Value cannot be/],
    ['15_11=2 15_12=5', /^Value cannott be/],
    ['3_13=3 15_13=3', /number of korvel$/],
  ])('after %s warns %s', (entries, said) => {
    const warningOf = entryWatcher(5);
    const values = grid();
    const warnings = entries.split(' ').map((entry) => {
      const [age, question, count] = entry.split(/[_=]/).map(Number) as [Age, number, number];
      values[`mon${age}_${question}`] = String(count);
      return warningOf(values, age, question);
    });
    expect(warnings.at(-1)).toEqual(said && expect.stringMatching(said));
  });

  test('needs a reason outside approval, and sends only what was counted', () => {
    const said = (isForApproval: boolean) =>
      check(olderGridForm(questions, undefined, { korvelCount: 2, isForApproval }), sathi, grid()).complaint
        ?.texts;
    expect([said(false), said(true)]).toEqual([['Please Enter Uploading instead of Korvel'], undefined]);
    expect(olderRequest(grid({ mon6_2: '4' }), questionIds)).toMatchObject({
      mon6_2: null,
      hbycDetailsList: [{ id: 0, quesId: 2, mon6: 4, total: 4 }],
    });
  });
});

test.each([
  ['approve', 'BTT Approved', 14],
  ['reject', 'BTT Rejected :Why', 5],
] as const)("the UCF's request to %s", async (choice, aprRemarks, aprStatusId) => {
  signIn(11);
  const send = jest.spyOn(api.user, 'sendFormApproval').mockResolvedValue({ status: 'OK' });
  await decide(hbnc, { id: 3 } as HbncReport, { choice, reason: 'Why' });
  const request = { id: 3, hashCode: null, modeId: 10, aprRemarks, aprStatusId, approverRoleId: 11 };
  expect(send.mock.calls).toEqual([[{}, { userCode: 'U' }, request]]);
});

test.each([
  ['HBNC', 4, 3, 'Approval already done by BTT.', 'Approval already done by DAF.'],
  ['HBNC', 11, 4, 'view', 'Approval already done by BAF.'],
  ['HBNC', 5, 5, 'level 5', 'Approval already done by DPC.'],
  ['HBNC', 8, 8, 'Already Approved', 'Already Approved'],
  ['HBYC', 5, 2, 'edit', 'edit'],
  ['HBYC', 12, 5, 'level 5', 'level 5'],
  ['HBYC', 4, 4, 'view', 'Approval already done by BAF.'],
])('%s, role %i, level %i: the card says %s, its arrow %s', (name, role, approvedLevelId, ...said) => {
  const { taps, arrowTaps = [] } = name === 'HBNC' ? hbncCards : hbycCards;
  const at = { role, levelText: (id) => `level ${id}` } as ListSituation;
  const report = { approvedLevelId } as Report;
  const done = [taps, arrowTaps].map((table) => tapFor(table, report, at));
  expect(
    done.map((tap) => (typeof tap?.say === 'function' ? tap.say(report, at) : (tap?.say ?? tap?.open))),
  ).toEqual(said);
});

test('a card that waits for a decision names who reported, not who decides', () => {
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId: 4, name: 'Manoj' } });
  actFor({ userCode: 'W', name: 'Pushpa' });
  const name = hbycCards.columns[0]!.value as (report: object, at: object) => string;
  expect([true, false].map((approval) => name({}, { approval }))).toEqual(['Pushpa', 'Manoj']);
});

test.each([
  ['HBNC', hbncCards],
  ['HBYC', hbycCards],
])('%s: a report that waits is found by its month', (_, { columns, search }) => {
  store.dispatch({ type: 'MASTER_CHANGED', payload: { monthsList: [{ id: 1, label: 'January' }] } });
  const texts = textsOf([columns[1]!], { language: 'en' } as ListSituation);
  const waiting = { id: 0, monthId: 1 } as Report;
  expect(find([waiting], search!, 'janu', texts)).toEqual([waiting]);
});

test('the search of the HBYC reports finds the month, the status and the level, and not her own name', () => {
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId: 6, name: 'Pushpa' } });
  store.dispatch({ type: 'MASTER_CHANGED', payload: { monthsList: [{ id: 1, label: 'January' }] } });
  const at = {
    language: 'en',
    statusText: () => 'Sent',
    levelText: () => 'At the block',
  } as never as ListSituation;
  const report = { id: 3, monthId: 1, statusId: 13, approvedLevelId: 2 } as Report;
  const found = (typed: string) =>
    find([report], hbycCards.search!, typed, searchedTexts(hbycCards, hbycCards.columns, at)).length;
  expect(['janu', 'sent', 'block', 'pushpa'].map(found)).toEqual([1, 1, 1, 0]);
});

test('a card has the calendar year of its month, whenever it was entered', () => {
  const financialYearsListHbyc = [{ id: 6, financialYear: '2026-27' }];
  store.dispatch({ type: 'MASTER_CHANGED', payload: { financialYearsListHbyc } });
  const year = hbncCards.columns.find(({ title }) => title === 'Year')!.value as (report: object) => unknown;
  const createdOn = '2027-01-02T10:00:00';
  expect(
    [
      { fnYearId: '6', monthId: 12, createdOn },
      { fnYearId: 6, monthId: '1', createdOn },
      { fnYearId: 6, monthId: 4 },
      { fnYearId: null, monthId: 12, createdOn },
      { fnYearId: 5, monthId: 1, createdOn },
      { monthId: 12 },
    ].map(year),
  ).toEqual([2026, 2027, 2026, 2026, 2027, undefined]);
});
