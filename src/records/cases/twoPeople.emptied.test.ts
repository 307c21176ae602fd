// Somebody else empties a value while her correction of another one waits. The list leaves out what is blank.
import '../../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

test.each(['', ', and the app was ended since'])(
  'what somebody else has emptied while her correction waits stays so, where the list leaves out what is blank%s',
  async (isEnded) => {
    const table = 'childVaccination';
    await desk().demo('awkward', { isAwkward: true });
    const hers = await new Handset(worker).start();
    const theirs = await new Handset(sathi, worker).start();
    await hers.refresh(table);
    const [{ id }] = await hers.list(table);
    const correct = async (phone: Handset, changes: Any) => {
      const { kind, start } = phone.app.samples.vaccination!;
      const form = await phone.open(kind, start as (one?: Any) => Any, await phone.find(table, id));
      return form.press(changes);
    };
    const saved = async () => (await there(table)).find((record) => record.id === id);

    await correct(hers, { sessionName: 'Upper' });
    later(3_600_000);
    await hers.refresh(table);
    hers.connected(false);
    expect(await correct(hers, { mobNo: '9876500055' })).toMatchObject({ state: 'kept' });
    later(3_600_000);
    await theirs.refresh(table);
    expect(await correct(theirs, { sessionName: '' })).toMatchObject({ state: 'sent' });
    expect((await saved()).sessionName || null).toBeNull();
    if (isEnded) await hers.start();
    hers.connected(true);
    later(3_600_000);
    expect(await hers.upload()).toMatchObject({ sent: 1, left: [] });
    expect((await saved()).sessionName || null).toBeNull();
  },
);

test('she is asked where somebody else has emptied what belongs to her answer, and the list leaves it out', async () => {
  await desk().demo('awkward', { isAwkward: true });
  const hers = await new Handset(worker).start();
  await hers.refresh('family', 'eligibleCouple', 'pregnantWoman', 'anc');
  const { id } = (await hers.list('anc')).find(({ statusId }) => statusId === 13);
  const correct = async (changes: Any) => {
    const rows = (await there('anc')).map((one) => (one.id === id ? { ...one, ...changes } : one));
    await desk().demo('records', { kind: 'anc', rows });
  };
  await correct({ isAborted: false, isAncDone: true, ancDate: '2026-12-01' });
  await hers.refresh('anc');
  const form = await hers.openListed('antenatal visit', await hers.find('anc', id));
  await correct({ isAncDone: false, ancDate: null });
  later(601_000);
  expect(await form.press({ ancDate: '2026-12-02' })).toMatchObject({
    message: expect.stringContaining('has corrected the same as you'),
  });
});
