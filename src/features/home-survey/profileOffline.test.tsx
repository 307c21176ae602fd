// Without a network she opens the profile of a family's member, of whom the phone's list tells only a part.
import '../../../testing/mocks';

import { screen } from '@testing-library/react-native';

import { shownAlert } from '@/base/alerts';
import { network } from '@/platform/network';
import { refreshList, listRecords } from '@/records/lists';
import { saveRecord } from '@/records/save';

import { press, tick, until } from '../../../testing/hands';
import { reachServer } from '../../../testing/line';
import { desk, signIn, walkFrom } from '../../../testing/screens';
import { family } from '../families/family';

import { familyMember } from './kinds';
import { startOfMember } from './member';

test('nothing is said, and her correction goes after the newer list', async () => {
  const rows: Record<string, unknown>[] = await desk().demo('records?kind=familyMember');
  await signIn('61000001');
  await refreshList(familyMember);
  const member = (await listRecords(familyMember)).find(({ id, isHof }) => !!id && isHof)!;
  const formData = (await listRecords(family)).find(
    ({ familyMbrId }) => String(familyMbrId) === String(member.familyId),
  )!;
  const before = rows.find(({ id }) => id === member.id)!;
  const state = jest.spyOn(network, 'state').mockResolvedValue({ connected: false });
  walkFrom('KorvelHomeSurveyFormScreen', { formData });
  await press('Edit Profile');
  await until(() => screen.queryAllByText('Update').at(0), 'the profile');
  await tick(500);
  expect(shownAlert.get()).toBeUndefined();

  state.mockResolvedValue({ connected: true });
  const requested: string[] = [];
  globalThis.fetch = (address, options) => {
    requested.push(/get\w+|save\w+/.exec(String(address))?.[0] ?? '');
    return reachServer(address, options);
  };
  const typed = { ...startOfMember(null, member), name: 'Ramesh Kumar' };
  expect(await saveRecord(familyMember, typed, member)).toMatchObject({ state: 'sent' });
  expect(requested.slice(0, requested.indexOf('saveFamilyMemberReg'))).toContain('getFamilyMembersById');
  const now = ((await desk().demo('records?kind=familyMember')) as typeof rows).find(
    ({ id }) => id === member.id,
  )!;
  expect(now).toMatchObject({ name: 'Ramesh Kumar', aadharNo: before.aadharNo, dob: before.dob });
});
