// One correction of hers waits, and she corrects the same record once more from a report, which shows it as the server has it.
import '../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

async function correct(phone: Handset, sample: string, opened: Any, changes: Any) {
  const { kind, start } = phone.app.samples[sample]!;
  const form = await phone.open(kind, start as (one?: Any) => Any, opened);
  expect(await form.press(changes)).toMatchObject({ state: 'kept' });
}

test('a child that she has given to another mother stays with her, where she then corrects its mobile number', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple', 'birth');
  const listed = (await hers.list('birth')).find(({ statusId, ecId }) => statusId === 13 && ecId);
  const couple = (await hers.list('eligibleCouple')).find(
    ({ familyMbrId }) => familyMbrId !== listed.familyMbrId,
  );
  const { familyMbrId, id: ecId, femaleName: motherName, husbandName: fatherName, mobNo } = couple;
  const report = { ...(await there('birth')).find(({ id }) => id === listed.id), rowKey: listed.id };
  hers.connected(false);
  await correct(hers, 'birth', listed, { familyMbrId, ecId, motherName, fatherName, mobNo });
  later();
  await correct(hers, 'birth', report, { mobNo: '9876512345' });
  hers.connected(true);
  await hers.upload();
  expect((await there('birth')).find(({ id }) => id === listed.id)).toMatchObject({
    ecId,
    motherName,
    mobNo: '9876512345',
  });
});

test('where she moves a couple, she is not asked about an answer that she has left alone', async () => {
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple');
  const { id } = (await hers.list('eligibleCouple')).find(({ statusId }) => statusId === 13);
  const change = async (changes: Any) => {
    const rows = await there('eligibleCouple');
    const couple = rows.find((one) => one.id === id);
    Object.assign(couple, changes);
    await desk().demo('records', { kind: 'eligibleCouple', rows });
    return { ...couple, rowKey: id };
  };
  const { hofName } = await change({ isMarried: true, isHofHusband: false, husbandName: 'Somaru' });
  await hers.refresh('eligibleCouple');
  hers.connected(false);
  await correct(hers, 'couple', await hers.find('eligibleCouple', id), { femaleName: 'Phulbasan' });
  const report = await change({ isHofHusband: true, husbandName: hofName });
  later(660_000);
  const { familyMbrId, name } = (await hers.list('family')).find(
    (one) => one.familyMbrId && one.familyMbrId !== report.familyMbrId,
  );
  await correct(hers, 'couple', report, { familyMbrId, hofName: name, husbandName: name });
  hers.connected(true);
  expect(await hers.upload()).toMatchObject({ left: [] });
});
