import { settings } from '@/base/settings';
import { saveUserId } from '@/server/session';
import { LoginRepository, startDataSource } from '@/store';

import type { LoginData } from './auth';
import { getAllMasters, readLoginRecord, readSignedInUser, withPlaces } from './loginRecord';

jest.mock('@/base/log');

const sunita = { id: 1, userCode: '61000001', name: 'सुनीता मरकाम', roleId: 6 };

beforeAll(() => startDataSource());

test('the phone knows the last user who signed in, and nobody can read her from the file', async () => {
  expect(await readLoginRecord()).toBeUndefined();
  await getAllMasters({ ...sunita, id: 2, userCode: '61000002' });
  await getAllMasters(sunita);
  const rows = await LoginRepository.readAllRows(['id', 'json', 'code', 'versionCode']);
  expect(rows).toEqual([
    { id: 1, json: expect.stringMatching(/^[0-9a-f]+$/), code: '61000001', versionCode: 1 },
  ]);
  expect(await readLoginRecord()).toEqual({
    ...sunita,
    korvelCode: '61000001',
    korvelSathiCode: '',
    anmCode: '',
    bttCode: '',
  });

  // Another user's sign-in was broken off after her session had begun.
  await saveUserId(JSON.stringify('61000002'));
  expect(await readSignedInUser()).toBeUndefined();
  await saveUserId(JSON.stringify('61000001'));
  expect(await readSignedInUser()).toMatchObject(sunita);

  settings.PASS_PHRASE = 'ANOTHERR#@$!';
  expect(await readLoginRecord()).toBeUndefined();
});

test('a new village does not go by the name of the old one, where the profile tells its number alone', () => {
  const old = { villageId: 601, villageName: 'Amarpur', villageNameHn: 'अमरपुर' };
  const user = { userCode: '1', locationTypeId: 1, ...old, profileData: { villageList: [old] } };
  const now = withPlaces(user as unknown as LoginData, { villageId: 603 });
  expect(now).toMatchObject({ villageId: 603 });
  expect((now as unknown as Record<string, unknown>).villageName).not.toBe('Amarpur');
});
