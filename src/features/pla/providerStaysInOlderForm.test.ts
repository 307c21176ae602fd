// A correction of a participatory meeting waits, and another form of it was open before that.
import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

const one = testPhone(() => jest.requireActual<typeof import('./meeting')>('./meeting'));
const { own } = one;
const provider = (spName: string) => ({ spId: 3, spName, spDesig: 'Panch' });

test('who held a meeting stays as she has said, where a form from before corrects a count', async () => {
  await one.signIn('61000003');
  const { refreshList, listRecords, openEditor } = one.app.road;
  const rows = await one.onServer('pla');
  const held = rows.find(({ approvedLevelId }) => [1, 9].includes(Number(approvedLevelId)))!;
  Object.assign(held, { statusId: 13, mtitleId: 1, spId: 3, plaMeetingProviderList: [provider('Ram')] });
  await one.desk().demo('records', { kind: 'pla', rows });
  await refreshList(own.pla);
  const opened = (await listRecords(own.pla)).find(({ id }) => id === held.id) as unknown as Meeting;
  const open = () => {
    const begun = own.PLAFormInitialValues(opened);
    const editor = openEditor(undefined, begun);
    return (changes: Partial<Meeting>) =>
      one.offline(() => own.saveMeeting({ ...begun, ...changes }, opened, editor));
  };
  const [older, newer] = [open(), open()];
  await newer({ spId: 2, anmId: 12, anmName: 'Mary', otherServiceProviders: [] });
  await older({ scCounts: 6 });
  expect(await one.upload()).toMatchObject({ left: [] });
  expect((await one.onServer('pla')).find(({ id }) => id === held.id)).toMatchObject({
    scCounts: 6,
    plaMeetingProviderList: [{ spId: 2, anmName: 'Mary' }],
  });
});
