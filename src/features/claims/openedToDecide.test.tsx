// A Korvel Sathi opens a claim that waits for her.
import '../../../testing/mocks';

import { fireEvent, screen } from '@testing-library/react-native';

import { api } from '@/server/api';

import { press, read, tick, until } from '../../../testing/hands';
import { later } from '../../../testing/line';
import { desk, signIn, walkFrom } from '../../../testing/screens';

import { allClaimsOf } from './claim';

const worker = '61000001';

test('a tap asks for the claim alone, and she decides on it as it stands by then', async () => {
  await signIn('51000001', worker);
  const waits = (await allClaimsOf({ userCode: worker })).find(
    ({ statusId, approvedLevelId }) => Number(statusId) === 13 && Number(approvedLevelId) === 1,
  )!;
  walkFrom('IncentivesModuleListPage', { formId: 1629, approval: true, formData: [waits] });
  const row = await until(() => screen.queryAllByText(new RegExp(waits.monthName!)).at(0), 'the claim');
  await tick(500);
  const [list, one] = [jest.spyOn(api.user, 'getAllIncentiveList'), jest.spyOn(api.user, 'getIncentiveById')];
  fireEvent.press(row);
  await until(() => screen.queryByText('Approve'), 'the decision');
  expect([list.mock.calls, one.mock.calls]).toEqual([[], [[waits.id]]]);
  // She cannot approve what has not come.
  await until(() => screen.queryAllByText(/^Loading from the server/).length === 0, 'all of the claim');
  await press('Approve');

  later(601_000);
  await tick(200);
  await press('Submit');
  expect(await read()).toContain('Record Approved successfully');
  const claims: { id: number }[] = await desk().demo('records?kind=incentive');
  expect(claims.find(({ id }) => id === waits.id)).toMatchObject({ approvedLevelId: 2 });
});
