import { tapFor } from '@/lists/taps';
import { acting, actFor, endActing } from '@/records/acting';
import { decide } from '@/records/decide';
import { requestOf } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';
import { startDataSource } from '@/store';
import { keepUnsentRow } from '@/store/road';

import {
  asClaimed,
  buildIncentiveRows,
  calculateTotalInput3,
  isPaidIn,
  rateOf,
  type Incentive,
} from './amounts';
import { claim, claimedRows, newSheet, type Claim } from './claim';
import { claimList, shownClaims } from './claimList';
import { registration, startOfRegistration } from './registration/registration';

jest.mock('@/server/network', () => ({ isConnectedToInternet: async () => true }));

const incentive = (id: number, more?: Partial<Incentive>): Incentive => ({
  id,
  incentive: `No. ${id}`,
  ...more,
});
const master = [
  {
    id: 3,
    grp: 'Community',
    subGrpModel: [
      { id: 1, incentiveModel: [] },
      {
        id: null,
        incentiveModel: [incentive(1, { eligDistricts: '[5]' }), incentive(2, { isEditAllowed: true })],
      },
    ],
  },
];
const matrix = [
  { incentiveId: 2, locationTypeId: 2, amtQty: 10, maxQty: 4 },
  { incentiveId: 2, locationTypeId: 1, amtQty: 15, maxQty: 20 },
  { incentiveId: 9, locationTypeId: 2, amtQty: 50, maxQty: 3 },
];
const projection = [
  { masterIncentivesId: 1, sysCount: 9, sysAmount: 900 },
  { masterIncentivesId: 1, sysCount: 0, sysGenCount: 2, sysGenAmt: 200 },
  { masterIncentivesId: 2, sysCount: 6, sysAmount: 90 },
];
const month = { fnYearId: 5, monthId: 4 };
const typed = (count?: string, more?: Partial<Claim>): Claim => ({
  id: 0,
  ...month,
  sheet: { ...month, isTaken: false, groups: buildIncentiveRows(master, projection), matrix },
  counts: count === undefined ? null : { '3/2': count },
  ...more,
});

beforeEach(() => {
  jest.restoreAllMocks();
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { id: 7, userCode: 'S', roleId: 5, locationTypeId: 1, districtId: 7, clusterId: 0 },
  });
  endActing();
});

test.each([
  [undefined, 290, { claimedCount: null, claimedAmount: null, isOverridden: false }],
  ['2', 230, { claimedCount: 2, claimedAmount: 30, isOverridden: true }],
  ['२', 230, { claimedCount: 2, claimedAmount: 30, isOverridden: true }],
  ['25', 500, { claimedCount: 20, claimedAmount: 300, isOverridden: true }],
  ...['', '0', '-3', '1.5'].map((count): [string, number, object] => [
    count,
    200,
    { claimedCount: null, claimedAmount: null, isOverridden: true },
  ]),
])('a typed count of %j makes the claim %i', (count, incentiveAmount, detail) => {
  const request = requestOf(claim, typed(count), { worker: 'S', user: 'S' }) as unknown as Claim;
  const expected = { incentiveAmount, incentiveDetails: [{ sysGenAmt: 200 }, detail] };
  expect(request).toMatchObject(expected);
  // Opened again and saved unchanged, it claims the same. The server does not tell which lines she has claimed as 0.
  const listed = request.incentiveDetails!.map(({ isOverridden: _untold, ...line }) => line);
  const groups = buildIncentiveRows(
    master,
    asClaimed(listed, request.incentiveAmount, () => true),
  );
  const opened = { ...typed(), id: 44, sheet: { ...month, isTaken: false, groups, matrix } };
  expect(requestOf(claim, opened, { worker: 'S', user: 'S' })).toMatchObject(expected);
});

test("her own location type's row gives rate and maximum; without one the first row's maximum holds at rate 0", () => {
  expect([rateOf(matrix, 2, 1), rateOf(matrix, 2, 2), rateOf(matrix, 9, 1), rateOf(matrix, 4, 1)]).toEqual([
    { rate: 15, most: 20 },
    { rate: 10, most: 4 },
    { rate: 0, most: 3 },
    { rate: 0 },
  ]);
});

test.each([
  ['is still hers', { isEditAllowed: true }, 500],
  ['can no longer be typed', { isEditAllowed: false }, 290],
  ['has gone to another district', { isEditAllowed: true, eligDistricts: '[5]' }, 290],
])("a draft's count meets today's rate and maximum, in a row that %s", (_, today, incentiveAmount) => {
  const subGrpModel = [{ id: null, incentiveModel: [incentive(1), incentive(2, today)] }];
  const groups = buildIncentiveRows([{ id: 3, grp: 'Community', subGrpModel }], projection);
  const restored = typed('30', { sheet: { ...month, isTaken: false, groups, matrix } });
  expect(requestOf(claim, restored, { worker: 'S', user: 'S' })).toMatchObject({ incentiveAmount });
});

test('the rows of a month chosen before are not those of this one', () => {
  expect(calculateTotalInput3(claimedRows(typed('2', { monthId: 5 })))).toBe(0);
});

test.each([
  [null, true],
  ['', true],
  ['null', true],
  ['[]', true],
  ['[5,7]', true],
  ['[5,9]', false],
  ['[7', false],
  ['7', false],
])('districts %j: shown in district 7 is %j', (eligDistricts, shown) =>
  expect(isPaidIn(incentive(1, { eligDistricts }), 7)).toBe(shown),
);

test("a claim is the picked worker's, and saved again it keeps its id and request type", () => {
  actFor({
    id: 9,
    userCode: 'W',
    districtId: 101,
    locationTypeId: 2,
    wardId: 3,
    villageId: 0,
    hierarchyTypeId: 10,
  });
  const line = {
    id: 0,
    masterIncentivesId: 1,
    sysGenCount: 2,
    sysGenAmt: 200,
    claimedCount: null,
    claimedAmount: null,
    isOverridden: false,
  };
  const body = {
    id: 0,
    incentiveAmount: 215,
    modeName: 'INCENTIVES',
    userId: 9,
    ...month,
    stateId: null,
    districtId: 101,
    blockId: null,
    blockTypeId: null,
    locationTypeId: 2,
    clusterId: null,
    villageId: null,
    hscHwcId: null,
    gpId: null,
    wardId: 3,
    requestTypeId: 1,
    modeId: 29,
    hierarchyTypeId: 10,
  };
  expect(requestOf(claim, typed('1'), { worker: 'W', user: 'S' })).toEqual({
    ...body,
    incentiveDetails: [{ ...line, isEditAllowed: false }, expect.objectContaining({ isEditAllowed: true })],
  });
  expect(requestOf(claim, typed('1', { id: 44, requestTypeId: 2 }), { worker: 'W', user: 'S' })).toEqual({
    ...body,
    id: 44,
    requestTypeId: 2,
    incentiveDetails: [line, expect.anything()],
  });
});

test('an empty projection or matrix is an answer, a failed one is not zero; what waits takes its month', async () => {
  await startDataSource();
  const ok = (data: unknown) => ({ status: 'OK', data }) as never;
  const failed = { status: 'SERVER_ERROR', message: 'Busy' } as never;
  const existing = jest.spyOn(api.user, 'getIncentivaData').mockResolvedValue(ok([]));
  const counted = jest.spyOn(api.user, 'getIncentiveProjection').mockResolvedValue(ok([]));
  const rates = jest.spyOn(api.master, 'getAllIncentiveMatrixRecords').mockResolvedValue(ok([]));
  const groups = jest
    .spyOn(api.master, 'getMasterIncentives')
    .mockResolvedValue(ok({ incentiveGrpModelList: master }));
  const load = () => newSheet(5, 4).load();
  expect(await load()).toMatchObject({ isTaken: false, groups: [{ id: 3 }] });
  expect(counted).toHaveBeenCalledWith({ userCode: 'S' }, { userId: 7, ...month });
  for (const method of [existing, counted, rates, groups]) {
    method.mockResolvedValueOnce(failed);
    await expect(load()).rejects.toThrow('Busy');
  }
  existing.mockResolvedValueOnce(ok([{ id: 1 }]));
  expect(await load()).toMatchObject({ isTaken: true, groups: [] });
  const { userCode } = acting();
  await keepUnsentRow(claim, {
    values: { json: JSON.stringify(month), userCode },
    enteredBy: acting().user!.userCode,
  });
  expect(await load()).toMatchObject({ isTaken: true, groups: [] });
});

test.each([
  [claim, 'approve', { aprRemarks: 'NO Reason', aprStatusId: 14 }],
  [claim, 'reject', { aprRemarks: 'Too many', aprStatusId: 5 }],
  [registration, 'approve', { aprRemarks: 'BTT Approved', aprStatusId: 14, incentiveId: 44, hashCode: null }],
  [registration, 'reject', { aprRemarks: 'BTT Rejected', aprStatusId: 5, incentiveId: 44, hashCode: null }],
] as const)('decision %#: its request has these keys and no others', async (kind, choice, keys) => {
  const send = jest
    .spyOn(api.user, 'sendFormApproval')
    .mockResolvedValue({ status: 'OK', data: { id: 44 } } as never);
  await decide(kind as typeof claim, { id: 44, ...month }, { choice, reason: 'Too many' });
  expect(send).toHaveBeenCalledWith(
    {},
    { userCode: 'S' },
    { id: 44, modeId: 29, approverRoleId: 5, ...keys },
  );
});

test('an opened registration is sent with its own values, without what the list added', () => {
  const opened = { ...startOfRegistration(), id: 8, target: 3, incentive: 'Delivery', approvedLevelId: 9 };
  expect(requestOf(registration, startOfRegistration(opened), { worker: 'S', user: 'S' })).toEqual({
    ...startOfRegistration(),
    entryDate: opened.entryDate,
    id: 8,
    target: 3,
  });
});

test('the list narrows by status and level, and a claim opens only where it may still be changed', () => {
  const items = [1, 2, 16, 9].map((approvedLevelId, id) => ({
    id,
    approvedLevelId,
    statusId: approvedLevelId === 9 ? 5 : 13,
  }));
  const ids = (statusId: number | null, levelId: number | null, approver?: number) =>
    shownClaims(items, { ...month, statusId, levelId }, approver).map(({ id }) => id);
  expect([ids(13, null), ids(5, null), ids(null, 2), ids(13, null, 11)]).toEqual([
    [3, 2, 1, 0],
    [3],
    [1],
    [2],
  ]);
  const opens = (role: number, approvedLevelId: number) =>
    !!tapFor(claimList.taps, { id: 1, approvedLevelId }, { role } as never)?.open;
  expect([opens(6, 1), opens(6, 2), opens(6, 9), opens(12, 16), opens(4, 3), opens(4, 8)]).toEqual([
    true,
    false,
    true,
    false,
    true,
    false,
  ]);
});
