// The correction of one member of a household waits, and she corrects another one with a network.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('a member keeps her mobile number and gender, where only her name is corrected while the correction of another one waits', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'familyMember');
  const { kind, start, opens } = hers.app.samples.member!;
  const correct = async (id: number, name: string) => {
    const { formData } = (await opens!(await hers.find('familyMember', id)))!.params as Any;
    return (await hers.open(kind, start as (one?: Any) => Any, formData)).press({ name });
  };
  const saved = async (id: number) => (await there('familyMember')).find((one) => one.id === id);

  const members = (await hers.list('familyMember')).filter(({ id }) => Number(id));
  const first = members.find(({ id, familyId }) =>
    members.some((one) => one.id !== id && one.familyId === familyId),
  );
  const second = members.find(({ id, familyId }) => id !== first.id && familyId === first.familyId);
  const { mobNo, genderId } = await saved(second.id);
  expect([mobNo, genderId]).toEqual([expect.anything(), expect.anything()]);

  hers.connected(false);
  expect(await correct(first.id, 'Gita Devi')).toMatchObject({ state: 'kept' });
  hers.connected(true);
  later();
  await hers.refresh('familyMember');
  later();
  expect(await correct(second.id, 'Rekha Devi')).toMatchObject({ state: 'sent' });
  expect(await saved(second.id)).toMatchObject({ name: 'Rekha Devi', mobNo, genderId });
});

// The list of all members leaves out those of a household that is not approved, as far as her phone knows.
test('a name that somebody has put right stays, where the list of all members has come without that household', async () => {
  const [hers, theirs] = [
    await new Handset(worker).start(),
    await new Handset('51000001', worker).start(),
  ] as const;
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const { id, familyId } = (await theirs.list('familyMember')).filter((one) => Number(one.id)).at(-1);
  const approve = async (approvedLevelId: number, statusId: number) => {
    const rows = (await there('family')).map((one) =>
      String(one.familyMbrId) === String(familyId) ? { ...one, approvedLevelId, statusId } : one,
    );
    await desk().demo('records', { kind: 'family', rows });
    later(660_000);
  };
  const correct = async (phone: Handset, change: Any) => {
    const { kind, start, opens } = phone.app.samples.member!;
    const { formData } = (await opens!(await phone.find('familyMember', id)))!.params as Any;
    const form = await phone.open(kind, start as (one?: Any) => Any, formData);
    expect(await form.press(change)).toMatchObject({ state: 'sent' });
  };
  await approve(1, 13);
  await theirs.refresh('family');
  await approve(8, 14);
  await hers.refresh('family', 'familyMember');
  await correct(hers, { name: 'Rohit Kumar' });
  later(660_000);
  await theirs.refresh('familyMember');
  await theirs.refresh('family');
  later(120_000);
  await correct(theirs, { genderId: 3 });
  const now = (await there('familyMember')).find((one) => one.id === id);
  expect(now).toMatchObject({ name: 'Rohit Kumar', genderId: 3 });
});

test('the head of a household is there once, where two people have filled in his profile', async () => {
  const ofHousehold = '61000003';
  const phones = [
    await new Handset(ofHousehold).start(),
    await new Handset('51000002', ofHousehold).start(),
  ] as const;
  const forms: Any[] = [];
  for (const phone of phones) {
    await phone.refresh('family', 'familyMember');
    const bare = (await phone.list('familyMember')).find(({ id, isHof }) => !Number(id) && isHof);
    // The form takes his number from the household.
    const head = { ...bare, mobNo: '9876500009' };
    const { kind, start } = phone.app.samples.member!;
    // A profile that was never saved is a new record.
    forms.push({ head, form: await phone.open(kind, () => (start as (one?: Any) => Any)(head)) });
  }
  const [hers, theirs] = forms.map(({ form }) => form);
  const { familyId } = forms[0]!.head;
  expect(await theirs.press({ genderId: 1, dob: '1980-02-03', mobNo: '9876500001' })).toMatchObject({
    state: 'sent',
  });
  later(660_000);
  expect(await hers.press({ genderId: 1, dob: '1981-02-03' })).toMatchObject({ state: 'sent' });
  const heads = (await there('familyMember')).filter((one) => one.familyId === familyId && one.isHof);
  // The last save is her own, and not that of her Korvel Sathi in her place.
  const own = { isWorkForOther: false, workForUserCode: null };
  expect(heads).toMatchObject([{ genderId: 1, dob: '1981-02-03', mobNo: '9876500001', ...own }]);
});

test('a correction asks for no list of members that has just come', async () => {
  const phone = await new Handset(worker).start();
  await phone.refresh('family', 'familyMember');
  later(660_000);
  const { kind, start, opens } = phone.app.samples.member!;
  const { id, familyId } = (await phone.list('familyMember')).find((one) => Number(one.id));
  await phone.app.refreshList(kind, worker, Number(familyId));
  const { formData } = (await opens!(await phone.find('familyMember', id)))!.params as Any;
  const form = await phone.open(kind, start as (one?: Any) => Any, formData);
  const requests = jest.spyOn(globalThis, 'fetch');
  expect(await form.press({ mobNo: '9876500003' })).toMatchObject({ state: 'sent' });
  const first = requests.mock.calls.map(([address]) => String(address)).find((one) => /Member/.test(one));
  requests.mockRestore();
  expect(first).toMatch(/saveFamilyMemberReg/);
});
