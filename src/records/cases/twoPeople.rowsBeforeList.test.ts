// The server has taken a row that she added, but the network was gone before its list came. She takes that row out
// again, or corrects it; somebody else has put another one in its place.
import '../../../testing/mocks';
import { gaveUp, isSave, mendLine, reachServer } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');

const [worker, sathi] = ['61000001', '51000001'];
const list = 'homeSurveyDiseaseList';
const illness = { id: null, homeSurveyFollowUpList: [], diseaseTypeId: 1 };

/** The next save is answered, and nothing after it. */
function endAfterSave() {
  let isSaved = false;
  globalThis.fetch = async (address, options) => {
    if (isSaved) return gaveUp();
    const reply = await reachServer(address, options);
    isSaved = isSave(address);
    return reply;
  };
}

test.each<[string, (rows: Any[]) => Any[]]>([
  ['takes hers out', (rows) => rows.slice(0, -1)],
  ['corrects hers', (rows) => [...rows.slice(0, -1), { ...rows.at(-1), remarks: 'Since Monday' }]],
])('the illness of somebody else stands where she %s', async (_, change) => {
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember');
  const { id } = (await there('homeSurvey', worker)).filter((one) => one[list]?.length).at(-1)!;
  const open = async (phone: Handset, isRenewed = true) => {
    const { app } = phone;
    const { kind, start } = app.samples.survey!;
    if (isRenewed) await app.refreshList(kind);
    return phone.open(
      kind,
      start,
      (await app.listRecords<Any>(kind)).find((one) => one.id === id),
    );
  };
  const illnesses = async () => (await there('homeSurvey')).find((one) => one.id === id)![list];

  const first = await open(hers);
  endAfterSave();
  const fever = { ...illness, diseaseId: 7, remarks: 'Fever' };
  expect(await first.press((values: Any) => ({ [list]: [...values[list], fever] }))).toMatchObject({
    state: 'sent',
  });
  hers.connected(false);
  await new Promise((resolve) => setTimeout(resolve, 100));
  mendLine();
  const again = await open(hers, false);
  expect(await again.press((values: Any) => ({ [list]: change(values[list]) }))).toMatchObject({
    state: 'kept',
  });

  later(3_600_000);
  const cough = { ...illness, diseaseId: 5, remarks: 'Cough' };
  const other = await open(theirs);
  await other.press((values: Any) => ({ [list]: [...values[list].slice(0, -1), cough] }));
  expect((await illnesses()).at(-1)).toMatchObject({ remarks: 'Cough' });

  later(3_600_000);
  hers.connected(true);
  await hers.upload();
  expect((await illnesses()).map((one: Any) => one.remarks)).toContain('Cough');
});
