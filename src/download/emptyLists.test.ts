// A worker on her first day. Her lists are empty, and the server leaves empty lists out of its answers.
import { mendLine, reachServer } from '../../testing/line';
import { desk, Handset, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
afterEach(mendLine);

/** An "OK" without `data` in place of one with an empty list. */
const withoutEmptyLists: typeof fetch = async (address, options) => {
  const reply = await reachServer(address, options);
  if (!reply.headers.get('content-type')?.includes('json')) return reply;
  const { data, ...rest } = (await reply.json()) as { data?: unknown };
  const isEmpty = Array.isArray(data) && data.length === 0;
  return new Response(JSON.stringify(isEmpty ? rest : { ...rest, data }), { status: reply.status });
};

test('her first download ends well, each list says that it is empty, and she can report the first day of a month', async () => {
  const user = '51000001';
  const phone = new Handset(user);
  for (const name of ['mpr', 'apr', 'vhsnc', 'pla', 'maa']) {
    const rows = (await there(name)).filter(({ userCode }) => userCode !== user);
    await desk().demo('records', { kind: name, rows });
  }
  globalThis.fetch = withoutEmptyLists;
  await phone.start();
  expect(await phone.app.downloads.firstDownload().run()).toBe(true);
  for (const name of ['mpr', 'apr', 'vhsnc']) await phone.refresh(name);
  expect(phone.log).toEqual([]);
  const { kind, start, typed, mark, corrected } = phone.app.samples['progress report']!;
  const begun = { ...(await start()), ...(await typed({} as never)) } as Any;
  expect(await phone.app.saveRecord(kind as Any, { ...begun, ...corrected(mark(1), begun) })).toMatchObject({
    state: 'sent',
  });
});

test('a supervisor without workers signs in again after she has read her own profile', async () => {
  const user = '51000001';
  const phone = new Handset(user);
  globalThis.fetch = async (address, options) =>
    /getKorvelList/.test(String(address))
      ? new Response('{"status":"OK"}', { headers: { 'content-type': 'application/json' } })
      : reachServer(address, options);
  await phone.start();
  await phone.app.own.profileOf(phone.app.samples["worker's profile"]!.kind, user);
  const { loginData } = phone.app.state.store.getState().auth;
  expect(await phone.app.downloads.dataDownload(loginData!).run()).toBe(true);
});
