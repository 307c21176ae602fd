import { gaveUp, isSave, reachServer, staySilent } from '../../testing/line';
import { testPhone } from '../../testing/testPhone';

import { defineServerKind, type AnyRecord, type FileSlot, type RecordKind } from './kinds';

jest.mock('@/base/log');
jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
const mockForgotten: string[] = [];
const mockKept: string[] = [];
jest.mock('@/platform/files', () => ({
  keptFiles: () => mockKept,
  forgetFile: async (uri: string) => mockForgotten.push(uri),
}));

const worker = '61000003';
const one = testPhone();
const { offline, goesWrong, onServer } = one;
beforeEach(async () => {
  mockForgotten.length = 0;
  await one.signIn(worker);
});

const photo = { uri: 'data:image/png;base64,cGhvdG8=', type: 'image/png' };
const meeting = { id: 0, meetingTypeId: 1, meetingDate: '2020-01-03', meetingAgenda: 'Clean water', photo };

const slot = (): FileSlot<AnyRecord> => ({
  field: 'photo',
  title: 'Group photo',
  send: one.app.api.user.saveOtherMeetingUpload,
  fields: ({ id }, userCode) => ({ modeId: 44, serviceTypeId: 19, sdowId: id, userCode }),
});
const shared = (): Pick<RecordKind, 'title' | 'mode' | 'save' | 'files'> => ({
  title: 'Meeting',
  mode: one.kind('otherMeeting').mode,
  save: one.app.api.user.saveOtherMeetingReg,
  files: [slot()],
});
const stored = (): RecordKind => ({
  ...shared(),
  entity: 'OtherMeetingForm',
  list: one.app.api.user.getOtherMeetingListByUserCode,
  identity: ['meetingDate'],
});
const serverOnly = () => defineServerKind({ ...shared(), entity: 'grievance' });

const save: typeof one.app.road.saveRecord = (...given) => one.app.road.saveRecord(...given);
const upload = () => one.app.upload.uploadAll([stored()], worker);
const arrived = async () =>
  (await onServer('otherMeeting')).filter(({ meetingDate }) => meetingDate === meeting.meetingDate);

test('a record saved offline arrives with its photo after a restart', async () => {
  expect(await offline(() => save(stored(), meeting))).toMatchObject({ state: 'kept' });
  await one.start();
  await one.signIn(worker);
  expect(await upload()).toMatchObject({ sent: 1, files: { sent: 1, left: [] } });
  const [record, ...others] = await arrived();
  expect(others).toEqual([]);
  expect(record).not.toHaveProperty('photo');
  const file = await fetch(`${one.app.settings.API_URL}${record?.documentPath}`);
  expect(await file.text()).toBe('photo');
  expect(mockForgotten).toEqual([photo.uri]);
});

test.each([
  ['stored', stored],
  ['server-only', serverOnly],
])('the failed photo of a %s record is named, kept, and sent again alone', async (_, kind) => {
  await goesWrong('saveOtherMeetingUpload', 'refuse', { message: 'Not now' });
  const outcome = await save(kind(), meeting);
  expect(outcome).toMatchObject({
    state: 'sent',
    message: expect.stringContaining('Not sent yet: Group photo'),
  });
  expect(mockForgotten).toEqual([]);
  const { waitingFiles, sendFiles } = one.app.road;
  expect(await waitingFiles([kind()], worker)).toMatchObject([{ problem: 'Not now' }]);
  expect(await sendFiles([kind()], '61000001')).toEqual({ sent: 0, left: [] });

  expect(await sendFiles([kind()], worker)).toEqual({ sent: 1, left: [] });
  expect(await upload()).toMatchObject({ sent: 0, files: { sent: 0 } });
  expect(await arrived()).toMatchObject([{ fileDetails: [{ fileTypeId: 3 }] }]);
});

test('the photo follows a record whose reply was lost, and only the last one picked', async () => {
  await offline(() => save(stored(), { ...meeting, photo: { ...photo, type: 'image/jpeg' } }));
  const waiting = async () => (await one.app.road.listRecords(stored()))[0];
  await offline(async () => save(stored(), meeting, await waiting()));
  // Opened once more, the form shows the photo that waits.
  await offline(async () => save(stored(), { ...meeting, photo: { ...photo, held: true } }, await waiting()));
  await goesWrong('saveOtherMeetingReg', 'drop');
  await upload();
  await upload();
  expect(await arrived()).toMatchObject([{ fileDetails: [{ fileTypeId: 3 }] }]);
});

test.each([
  ['is not sent where she took it out', { photo: null, shownFiles: ['photo'] }, 0],
  ['is sent where she left it', { photo: { ...photo, held: true, waits: true }, shownFiles: ['photo'] }, 1],
  ['is sent where the edit never showed it', { photo: null }, 1],
])('a photo that waits %s', async (_, edit, sent) => {
  await offline(() => save(stored(), meeting));
  const [waiting] = await one.app.road.listRecords(stored());
  await offline(() => save(stored(), { ...meeting, ...edit }, waiting));
  expect(await upload()).toMatchObject({ sent: 1, files: { sent, left: [] } });
  expect((await arrived())[0]).not.toHaveProperty('shownFiles');
});

test.each([
  ['a broken line', 'cut', {}],
  ['a gateway that gave up', 'reply', { httpStatus: 504, body: { status: 504 } }],
])('after %s a photo is not repeated for ten minutes, also after a restart', async (_, fault, more) => {
  await goesWrong('saveOtherMeetingUpload', fault, more);
  await save(stored(), meeting);
  await one.start();
  await one.signIn(worker);
  one.later(9 * 60_000);
  const left = [{ problem: expect.stringContaining('ten minutes') }];
  expect(await upload()).toMatchObject({ files: { sent: 0, left } });
  one.later();
  expect(await upload()).toMatchObject({ files: { sent: 1, left: [] } });
});

test('a photo that has waited does not go into the record of another person, who has got that since', async () => {
  const kind = () => ({ ...stored(), person: ['meetingAgenda'] });
  await goesWrong('saveOtherMeetingUpload', 'refuse', { message: 'Not now' });
  await save(kind(), meeting);
  const rows = (await onServer('otherMeeting')).map((row) =>
    row.meetingDate === meeting.meetingDate ? { ...row, meetingAgenda: 'Rekha' } : row,
  );
  await one.desk().demo('records', { kind: 'otherMeeting', rows });
  const { left } = await one.app.road.sendFiles([kind()], worker);
  expect(left).toMatchObject([{ problem: expect.stringContaining('another person') }]);
  expect((await arrived())[0]).not.toHaveProperty('documentPath');
});

test('a file that is too large for a gateway is not taken for one that may be arriving', async () => {
  const page = '<html>413 Request Entity Too Large</html>';
  await goesWrong('saveOtherMeetingUpload', 'reply', { httpStatus: 413, body: page, times: 2 });
  for (const day of [3, 4, 5])
    await offline(() => save(stored(), { ...meeting, meetingDate: `2020-01-0${day}` }));
  const left = [{ problem: 'File Size too large.' }, { problem: 'File Size too large.' }];
  expect(await upload()).toMatchObject({ sent: 3, files: { sent: 1, left } });
});

test('a save without a file waits for no other file', async () => {
  let end = (_: { status: string }) => {};
  const send = jest.fn(() => new Promise<{ status: string }>((resolve) => (end = resolve)));
  const slow = save({ ...stored(), files: [{ ...slot(), send }] }, meeting);
  while (send.mock.calls.length === 0) await new Promise((resolve) => setTimeout(resolve, 10));
  const others = { ...meeting, meetingDate: '2020-01-04', photo: null };
  expect(await save(stored(), others)).toMatchObject({ state: 'sent' });
  end({ status: 'OK' });
  expect(await slow).toMatchObject({ state: 'sent' });
});

test('a refused record leaves no file waiting, and the form its photo', async () => {
  await goesWrong('saveOtherMeetingReg', 'refuse');
  expect(await save(stored(), meeting)).toMatchObject({ state: 'refused' });
  expect(await one.app.road.waitingFiles([stored()], worker)).toEqual([]);
  expect(mockForgotten).toEqual([]);
});

test('a save that needs the network is never called saved without an "OK"', async () => {
  const refused = (words: string) => ({ state: 'refused', message: expect.stringContaining(words) });
  const strict: RecordKind = { ...stored(), needsNetwork: () => true };
  for (const kind of [serverOnly(), strict]) {
    expect(await offline(() => save(kind, meeting))).toMatchObject(refused('only be saved with a network'));
  }
  // She leaves the form to sign in again, or to try later, and finds what she typed when she opens it anew.
  for (const reply of [{ message: 'Another User Logged In Another Device' }, { status: 429 }]) {
    await goesWrong('saveOtherMeetingReg', 'reply', { body: reply, times: 2 });
    for (const kind of [serverOnly(), strict]) {
      expect(await save(kind, meeting)).toMatchObject({
        ...refused('This is not saved yet'),
        staysInDraft: true,
      });
    }
  }
  expect(await save({ ...stored(), save: undefined }, meeting)).toMatchObject(refused('Nothing was saved'));

  const body = { status: 'OK', message: 'Record Already Exists' };
  await goesWrong('saveOtherMeetingReg', 'reply', { body, times: 2 });
  for (const kind of [serverOnly(), stored()]) {
    const wary = { ...kind, refuses: ({ message }: { message?: unknown }) => message === body.message };
    expect(await save(wary, meeting)).toMatchObject(refused(body.message));
  }
  expect(await upload()).toMatchObject({ sent: 0, left: [] });
  expect(await arrived()).toEqual([]);

  await goesWrong('saveOtherMeetingReg', 'drop');
  const presses = await Promise.all([save(serverOnly(), meeting), save(serverOnly(), meeting)]);
  expect(presses).toMatchObject([{ state: 'kept' }, { state: 'kept' }]);
  expect(await arrived()).toHaveLength(1);
  // Whatever became of the requests, the phone still holds the record and its photo.
  expect(await one.app.stored.unsentRows(serverOnly(), worker)).toHaveLength(1);
  expect(await one.app.road.waitingFiles([serverOnly()], worker)).toHaveLength(1);
});

test('a dialog that cannot be opened again sends the same record with each press', async () => {
  const { openEditor } = one.app.road;
  const editor = openEditor();
  const press = (meetingAgenda: string) =>
    save(serverOnly(), { ...meeting, meetingAgenda }, undefined, editor);
  await goesWrong('saveOtherMeetingReg', 'reply', { httpStatus: 504, body: { status: 504 } });
  expect(await press('Water')).toMatchObject({ state: 'refused', isKept: true });
  // The server may still be at work on the first request.
  expect(await press('Water')).toMatchObject({ state: 'refused', isKept: true });
  one.later();
  await goesWrong('saveOtherMeetingReg', 'refuse');
  // The form keeps no draft of the record: it would be offered as a second one.
  expect(await press('Water')).toMatchObject({ state: 'refused', isKept: true });
  expect(await press('Clean water')).toMatchObject({ state: 'sent' });
  expect(await arrived()).toMatchObject([{ meetingAgenda: 'Clean water' }]);
  expect(await one.app.stored.unsentRows(serverOnly(), worker)).toEqual([]);
});

test.each(['save', 'decision'])(
  'a photo that failed and was replaced with a %s never arrives after the new one',
  async (by) => {
    await goesWrong('saveOtherMeetingUpload', 'refuse');
    const { record } = await save(stored(), { ...meeting, photo: { ...photo, type: 'image/jpeg' } });
    const opened = { ...record, rowKey: Number(record?.id), sync_status: 1 };
    const again = { ...record, photo };
    if (by === 'save') await save(stored(), again, opened);
    else {
      const rules = { saveFirst: () => true, send: async () => ({ status: 'OK' }) };
      await one.app.road.decide(stored(), again, { choice: 'approve', reason: '' }, rules);
    }
    await upload();
    expect(await arrived()).toMatchObject([{ fileDetails: [{ fileTypeId: 3 }] }]);
  },
);

test('a photo that failed outlives a correction that she takes back, whatever was decided meanwhile', async () => {
  const kind = { ...stored(), files: [slot(), { ...slot(), field: 'list', title: 'List' }] };
  await goesWrong('saveOtherMeetingUpload', 'refuse', { times: 9 });
  const { record } = await save(kind, meeting);
  const opened = { ...record, rowKey: Number(record?.id), sync_status: 1 };
  await offline(() => save(kind, { ...record, meetingAgenda: 'Water', photo }, opened));
  const rules = { saveFirst: () => true, send: async () => ({ status: 'OK' }) };
  await one.app.road.decide(kind, { ...record, list: photo }, { choice: 'approve', reason: '' }, rules);
  await one.app.road.discardRecord(kind, opened.rowKey, worker);
  expect(await one.app.road.waitingFiles([kind], worker)).toHaveLength(2);
});

test('where an "OK" tells no id, the photo gets it from the list or waits: it never goes with 0', async () => {
  const silent: RecordKind['save'] = async (query, body) => ({
    ...((await shared().save!(query, body)) as object),
    data: null,
  });
  const kind = { ...stored(), save: silent };
  expect((await save(kind, meeting)).message).not.toContain('Not sent yet');
  await offline(() => save(kind, { ...meeting, meetingDate: '2020-01-04' }));
  expect(await one.app.upload.uploadAll([kind], worker)).toMatchObject({ files: { sent: 1, left: [] } });

  const send = jest.fn(async () => ({ status: 'OK' }));
  const bare = { ...serverOnly(), save: async () => ({ status: 'OK', data: true }) };
  expect(await save({ ...bare, files: [{ ...slot(), send }] }, meeting)).toMatchObject({
    state: 'sent',
    message: expect.stringContaining('Not sent yet'),
  });
  expect(send).not.toHaveBeenCalled();
  const numbered = {
    ...bare,
    entity: 'urbanProfile' as const,
    save: async () => ({ status: 'OK', data: { id: 7 } }),
  };
  const byUser = { ...slot(), send, fields: ({ userId }: AnyRecord) => ({ userId }) };
  await save({ ...numbered, files: [byUser] }, meeting);
  expect(send).not.toHaveBeenCalled();
  const byTraining = { ...slot(), send, fields: () => ({ trainingId: 4 }) };
  await save({ ...bare, entity: 'trainingAttendance' as const, files: [byTraining] }, meeting);
  expect(send).toHaveBeenCalledTimes(1);
});

test('where the list failed, too, that tells the id, the next upload asks for it once more', async () => {
  const silent: RecordKind['save'] = async (query, body) => ({
    ...((await shared().save!(query, body)) as object),
    data: null,
  });
  const kind = { ...stored(), save: silent };
  await goesWrong('getOtherMeetingListByUserCode', 'fail');
  expect((await save(kind, meeting)).message).toContain('Not sent yet');
  expect(await one.app.upload.uploadAll([kind], worker)).toMatchObject({
    sent: 0,
    files: { sent: 1, left: [] },
  });
  expect(await arrived()).toMatchObject([{ fileDetails: [{ fileTypeId: 3 }] }]);
});

test('a file that gets no answer holds up no other', async () => {
  await offline(() => save(stored(), meeting));
  await offline(() => save(stored(), { ...meeting, meetingDate: '2020-01-04' }));
  const send = jest.fn().mockResolvedValueOnce({ silent: true }).mockResolvedValue({ status: 'OK' });
  const { files } = await one.app.upload.uploadAll([{ ...stored(), files: [{ ...slot(), send }] }], worker);
  expect(files).toMatchObject({ sent: 1, left: [{ field: 'photo' }] });
});

test.each([
  ['the line breaks', () => Promise.reject(new TypeError('Network request failed'))],
  ['a gateway answers', gaveUp],
])('a photo goes, also where %s for the list that two corrections wait for', async (_, end) => {
  for (const day of [4, 5]) await save(stored(), { ...meeting, meetingDate: `2020-01-0${day}`, photo: null });
  await goesWrong('saveOtherMeetingUpload', 'refuse');
  await save(stored(), meeting);
  await one.app.road.refreshList(stored());
  const listed = (await one.app.road.listRecords<AnyRecord>(stored())).filter(({ meetingDate }) =>
    /2020-01-0[45]/.test(String(meetingDate)),
  );
  for (const each of listed) await offline(() => save(stored(), { ...each, meetingAgenda: 'Water' }, each));
  globalThis.fetch = async (address, options) => {
    if (!String(address).includes('getOtherMeetingList')) return reachServer(address, options);
    // No line breaks within the millisecond in which the upload begins.
    await new Promise((resolve) => setTimeout(resolve, 5));
    return end();
  };
  const { left, files } = await upload();
  expect([left.length, files?.sent]).toEqual([2, 1]);
});

test('a photo waits where the server answers nothing at all, and not for one record that it never answers', async () => {
  await goesWrong('saveOtherMeetingUpload', 'refuse');
  await save(stored(), meeting);
  await one.whenListed(stored());
  await offline(() => save(stored(), { ...meeting, meetingDate: '2020-01-04' }));
  let isDead = true;
  globalThis.fetch = (address, options) =>
    (isDead || isSave(address) ? staySilent : reachServer)(address, options);
  const next = async () => {
    const { files, stopped } = await upload();
    one.later();
    return [files?.sent, stopped?.message];
  };
  const noAnswer = [undefined, expect.stringContaining('The server does not answer')];
  expect([await next(), await next()]).toEqual([noAnswer, noAnswer]);
  isDead = false;
  expect(await next()).toEqual([1, undefined]);
});

test('two photos that never get through do not hold up those behind them at every run', async () => {
  for (const day of [3, 4, 5])
    await offline(() => save(stored(), { ...meeting, meetingDate: `2020-01-0${day}` }));
  const send = jest.fn().mockResolvedValueOnce({ silent: true }).mockResolvedValueOnce({ silent: true });
  send.mockResolvedValue({ status: 'OK' });
  const kind = { ...stored(), files: [{ ...slot(), send }] };
  expect(await one.app.upload.uploadAll([kind], worker)).toMatchObject({ sent: 3, files: { sent: 0 } });
  one.later(601_000);
  await one.app.road.sendFiles([kind], worker);
  const sentFor = send.mock.calls.map(([, form]) => (form as FormData).get('sdowId'));
  expect(sentFor).toEqual([...new Set(sentFor.slice(0, 3)), ...sentFor.slice(0, 2)]);
});

describe('her word that a record has arrived deletes neither it nor its photo', () => {
  const { goesWrong: breaks } = one;
  async function confirm(kind: RecordKind) {
    await breaks('saveOtherMeetingReg', 'drop');
    await breaks('getOtherMeetingListByUserCode', 'refuse', { times: 2 });
    await save(kind, meeting);
    const { listRecords, confirmArrived, waitingFiles } = one.app.road;
    await confirmArrived(kind, (await listRecords(kind))[0].rowKey, worker);
    expect((await listRecords(kind))[0]).toMatchObject({ sync_status: 0, refusal: expect.any(String) });
    expect(await waitingFiles([kind], worker)).toMatchObject([{ record: null }]);
    one.later();
    return upload();
  }

  test('both are settled by the next list that comes', async () => {
    expect(await confirm(stored())).toMatchObject({ left: [], files: { sent: 1, left: [] } });
    expect(await arrived()).toMatchObject([{ fileDetails: [{ fileTypeId: 3 }] }]);
  });

  test('where that list lacks it, the app says so and offers to send it again', async () => {
    const { fetch } = globalThis;
    globalThis.fetch = async (address, options) =>
      String(address).includes('getOtherMeetingListByUserCode')
        ? new Response('{"status":"EXPECTATION_FAILED","message":"No Records Found"}')
        : fetch(address, options);
    const { left } = await confirm(stored());
    expect(left).toMatchObject([
      { reason: { asks: 'arrived', message: expect.stringContaining('does not hold it') } },
    ]);
  });
});

test('a start deletes the files that nothing needs, and none that waits, stands in a draft or was just picked', async () => {
  const [replaced, waiting, drafted, left] = [1, 2, 3, 4].map((time) => `file:///kept/100${time}_photo.png`);
  mockKept.push(replaced!, waiting!, drafted!, left!, `file:///kept/${Date.now()}_photo.png`);
  await offline(() => save(stored(), { ...meeting, photo: { ...photo, uri: replaced } }));
  const [opened] = await one.app.road.listRecords(stored());
  await offline(() => save(stored(), { ...meeting, photo: { ...photo, uri: waiting } }, opened));
  await one.app.drafts.set('@draft/meeting', JSON.stringify({ photo: { ...photo, uri: drafted } }));

  await one.signIn('61000001');
  await one.app.road.dropUnusedFiles();
  expect(mockForgotten).toEqual([replaced, left]);
});
