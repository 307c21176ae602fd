// She puts a correction that waits right again, and Android ends the app before she saves.
import '../../testing/mocks';

import { cleanup, screen } from '@testing-library/react-native';

import { kinds } from '@/features/kinds';
import { network } from '@/platform/network';
import type { AnyRecord } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import { uploadAll } from '@/sync/upload';

import { press, read, save, tick, type, until } from '../../testing/hands';
import { later } from '../../testing/line';
import { desk, signIn, walkFrom } from '../../testing/screens';

const worker = '61000001';
const label = 'Mobile Number';
const GO_ON = /Do you want to go on/;
const connect = (connected: boolean) =>
  jest.spyOn(network, 'state').mockImplementation(async () => ({ connected }));
/** Android ends the app. */
async function endApp() {
  await new Promise((ended) => setTimeout(ended, 1500));
  cleanup();
  await new Promise((ended) => setTimeout(ended, 500));
  later(3600_000);
}

test.each(['list', 'report'])(
  'what she had typed over a correction that waits is there from her %s',
  async (place) => {
    await signIn(worker);
    const rows: AnyRecord[] = await desk().demo('records?kind=family');
    const one = rows.find(({ userCode, approvedLevelId }) => userCode === worker && approvedLevelId === 1)!;
    const name = `Somari of the ${place}`;
    Object.assign(one, { name, mobNo: '9876500001' });
    const others = rows.filter(({ userCode }) => userCode !== worker);
    await desk().demo('records', { kind: 'family', rows: [one, ...others] });
    later();
    await refreshList(kinds.find(({ mode }) => mode?.key === 'family')!);

    connect(false);
    walkFrom('FamilyFormsListPage');
    await press(name);
    await type(label, '9876500002');
    expect(await save()).toMatch('Offline Record Upated');
    await endApp();
    walkFrom('FamilyFormsListPage');
    await press(name);
    await type(label, '9876500001');
    await tick(2000);
    await endApp();

    connect(true);
    if (place === 'report') {
      walkFrom('FamilyFormsModuleListScreen');
      await press('Report');
      await press('Submit');
    } else walkFrom('FamilyFormsListPage');
    await press(name);
    expect(await read()).toMatch(GO_ON);
    await until(() => screen.queryByDisplayValue('9876500001'), 'What she had typed');
    expect(await save()).toMatch('successfully');
    await uploadAll(kinds, worker);
    const now: AnyRecord[] = await desk().demo('records?kind=family');
    expect(now.find(({ id }) => id === one.id)).toMatchObject({ mobNo: '9876500001' });
  },
);
