import { testPhone } from '../../../testing/testPhone';

import type { Meeting } from './meeting';

jest.mock('@/base/log');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./meeting')>('./meeting'),
  ...jest.requireActual<typeof import('./meetingList')>('./meetingList'),
}));
const { own } = one;

const BEHIND = '61000003';

async function backlog() {
  const reply = await one.app.api.user.getBacklogPlaListById({ userCode: BEHIND });
  return own.prepareBacklog((reply as { data: Meeting[] }).data);
}

const enter = (meeting: Meeting, isBackLog: boolean) =>
  own.saveMeeting({ ...own.PLAFormInitialValues(meeting, isBackLog), mtypeId: 1, mtitleId: 1 }, meeting);

/** The list of meetings, without those of the backlog. */
function leaveOutBacklog() {
  const { fetch } = globalThis;
  globalThis.fetch = async (address, options) => {
    const response = await fetch(address, options);
    if (!String(address).includes('getPlaListById')) return response;
    const { status, data } = (await response.json()) as { status: string; data: Meeting[] };
    const held = data.filter(({ isBackLog, approvedLevelId }) => !isBackLog || approvedLevelId !== 18);
    return new Response(JSON.stringify({ status, data: held }));
  };
}

test.each([
  ['holds it, too', () => undefined],
  ['does not hold it', leaveOutBacklog],
])('a backlog meeting saved without network arrives once where the list %s', async (_, begin) => {
  begin();
  await one.signIn(BEHIND);
  await one.app.road.refreshList(own.pla);
  const before = await one.onServer('pla');
  const unnumbered = (await backlog())[2]!;
  expect(await one.offline(() => enter(unnumbered, true))).toMatchObject({ state: 'kept' });

  // She corrects the meeting from the ordinary list.
  const [waiting] = await one.app.road.listRecords(own.pla);
  await one.offline(() => enter(waiting!, false));
  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });

  const after = await one.onServer('pla');
  expect(after).toHaveLength(before.length);
  expect(after.find(({ id }) => id === unnumbered.id)).toMatchObject({
    meetingNo: 3,
    meetingDate: unnumbered.scheduledDate,
    mtitleId: 1,
    isBackLog: true,
  });
  expect(await backlog()).toHaveLength(2);
});

test("a meeting that a supervisor saves for a worker is the worker's, also before the phone has her list", async () => {
  await one.signIn('51000002');
  const { actFor, listRecords, endActing } = one.app.road;
  actFor({ userCode: BEHIND });
  const first = (await backlog())[0]!;
  await one.offline(() => enter(first, true));
  expect(await listRecords(own.pla)).toMatchObject([{ id: first.id, sync_status: 0 }]);
  endActing();
  expect(await listRecords(own.pla)).toEqual([]);

  expect(await one.upload()).toMatchObject({ sent: 1, left: [] });
  expect((await one.onServer('pla', BEHIND)).find(({ id }) => id === first.id)).toMatchObject({
    mtitleId: 1,
    isWorkForOther: true,
    workForUserCode: BEHIND,
  });
});

test.each([
  ['without network', true],
  ['in a form that was open', false],
])(
  'a planned meeting that somebody has entered before hers came, entered %s, is replaced only when she says so',
  async (_, isOffline) => {
    await one.signIn(BEHIND);
    await one.app.road.refreshList(own.pla);
    const planned = (await one.app.road.listRecords(own.pla)).find(({ statusId }) => statusId === 3)!;
    if (isOffline) await one.offline(() => enter(planned, false));

    const sathi = one.desk();
    await sathi.signIn('51000002');
    const body = { id: planned.id, mtitleId: 2, meetingName: 'Clean water', workForUserCode: BEHIND };
    const query = { userCode: '51000002' };
    expect(await sathi.call('user.savePlaReg', { query, body })).toMatchObject({ status: 'OK' });
    const there = async () => (await one.onServer('pla')).find(({ id }) => id === planned.id);
    const question = expect.stringContaining('Somebody has entered this meeting meanwhile');
    if (isOffline) expect(await one.upload()).toMatchObject({ left: [question] });
    else expect(await enter(planned, false)).toMatchObject({ state: 'kept', message: question });
    expect(await there()).toMatchObject({ mtitleId: 2 });

    await one.app.attempts.sendAgain(own.pla, Number(planned.id), BEHIND);
    expect(await one.upload()).toMatchObject({ left: [] });
    expect(await there()).toMatchObject({ mtitleId: 1 });
  },
);
