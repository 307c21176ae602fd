import { one, own } from '../../../testing/surveys';

jest.mock('@/base/log');

test('a member whom a moved worker corrects stays in the cluster of its household', async () => {
  await one.signIn('61000001');
  const { road, state, login } = one.app;
  for (const kind of [one.kind('family'), own.familyMember]) await road.refreshList(kind);
  const first = async () =>
    (await road.listRecords<Record<string, unknown>>(own.familyMember as never)).find(({ id }) => !!id)!;
  const correct = async (mobNo: string) => {
    const { member } = await own.withDetails((await first()) as never);
    const values = { ...own.startOfMember(null, member as never), mobNo };
    expect(await road.saveRecord(own.familyMember as never, values as never, member as never)).toMatchObject({
      state: 'sent',
    });
  };
  const listed = await first();
  // The server has the places of each member, and its list of them tells the village alone.
  const rows: Record<string, unknown>[] = await one.desk().demo('records?kind=familyMember');
  const home = { clusterId: 301, hscHwcId: 401, gpId: 501, villageId: 601 };
  await one.desk().demo('records', { kind: 'familyMember', rows: rows.map((row) => ({ ...row, ...home })) });
  const there = async () => {
    const { clusterId, hscHwcId, gpId, villageId } = (await one.onServer('familyMember')).find(
      ({ id }) => Number(id) === Number(listed.id),
    )!;
    return { clusterId, hscHwcId, gpId, villageId };
  };
  const before = await there();
  const places = { clusterId: 302, gpId: 503, hscHwcId: 403, villageId: 606 };
  const profile = { ...places, villageList: [{ ...places, villageName: 'Dhanora', isPrimary: true }] };
  const user = state.store.getState().auth.loginData!;
  state.store.dispatch({ type: 'DO_LOGIN', payload: login.withPlaces(user, profile as never) });

  await correct('9876500002');
  expect(await there()).toEqual(before);
});

test('a member whom a moved worker has added to a family of her old village is there once, also after a lost answer', async () => {
  await one.signIn('61000001');
  const { road, state, login } = one.app;
  await road.refreshList(one.kind('family'));
  const home = (await road.listRecords(one.kind('family'))).find(
    ({ approvedLevelId }) => approvedLevelId === 8,
  )!;
  const places = { clusterId: 302, gpId: 503, hscHwcId: 403, villageId: 606 };
  const user = state.store.getState().auth.loginData!;
  state.store.dispatch({ type: 'DO_LOGIN', payload: login.withPlaces(user, places as never) });
  const typed = { ...own.startOfMember(home.familyMbrId as never), name: 'Sita', dob: '2010-05-06' };
  await one.goesWrong('saveFamilyMemberReg', 'drop');
  await road.saveRecord(own.familyMember as never, typed as never);
  one.later();
  expect((await one.upload()).left).toEqual([]);
  expect((await one.onServer('familyMember')).filter(({ name }) => name === 'Sita')).toHaveLength(1);
});
