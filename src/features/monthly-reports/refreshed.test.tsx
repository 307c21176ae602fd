// What the server has of her reports comes anew with the list of months, also where she stays in it.
import '../../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { getMonthName } from '@/base/dates';
import { ApprovalLevel, RecordStatus } from '@/records/chain';

import { named, press, tick } from '../../../testing/hands';
import { desk, signIn, walkFrom } from '../../../testing/screens';

import type { Report } from './report';

test('after "Refresh" a day that was rejected meanwhile opens as such', async () => {
  await signIn('51000001');
  const reports: Report[] = await desk().demo('records?kind=mpr');
  const report = reports.find(({ statusId }) => Number(statusId) === RecordStatus.InChain)!;
  const [task] = report.mprTaskModelList;
  walkFrom('MPRFormsListPage');
  const month = new RegExp(getMonthName(String(report.monthId))!);
  await screen.findAllByText(month);
  await tick(500);
  Object.assign(task!, { statusId: RecordStatus.Rejected, approvedLevelId: ApprovalLevel.RejectedByBaf });
  await desk().demo('records', { kind: 'mpr', rows: reports });
  await press('Refresh');
  await press(month);
  await named('Rejected');
  await press(new RegExp(String(task!.date)));
  await screen.findByText('Task 1');
  screen.getByText('Rejected');
});
