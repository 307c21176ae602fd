import { WebSocket } from 'ws';

import { settings } from '@/base/settings';
import { setLanguage } from '@/base/texts';
import { push } from '@/platform/push';
import { openOnceHome } from '@/routes';
import { api, type ApiReply } from '@/server/api';
import { actions, store, type LoginData } from '@/state';
import { startDataSource } from '@/store';

import { phone } from '../../../demo-server/phone';
import { startDemoServer, type DemoServer } from '../../../demo-server/server';
import { reachServer } from '../../../testing/line';

import { formatTimestamp } from './PushNotification';
import { bodyOf, entriesOf, fetchHistory, keepHistory, notifications, readFrame } from './history';
import { meantBy, verdictOf } from './news';
import { configureFirebaseNotification } from './service';

jest.mock('@/base/log');
jest.mock('@/platform/push', () => jest.requireActual('@/platform/push.web'));
jest.mock('@/routes', () => ({ ...jest.requireActual('@/routes'), openOnceHome: jest.fn() }));

const item = { id: 1, message: '{"body":"Come"}' };

test.each([
  ['pong', undefined],
  ['', undefined],
  ['null', undefined],
  ['[1]', undefined],
  ['{"count":3}', undefined],
  ['{"pushNotificationHistory":[]}', undefined],
  ['{"pushNotificationHistory":{"count":3}}', { count: 3 }],
])('the frame %s', (frame, expected) => expect(readFrame(frame)).toEqual(expected));

test('a message that cannot be read leaves the others as they are', () => {
  const history = {
    count: 3,
    approvals: [item, { id: 2, message: '{"body"' }],
    none: [],
    messages: [{ id: 3 }],
  };
  expect(entriesOf(history).map((one) => [one.id, bodyOf(one)])).toEqual([
    [1, 'Come'],
    [2, ''],
    [3, ''],
  ]);
});

test.each([
  [-5, '0 seconds ago'],
  [59, '59 seconds ago'],
  [90, '1 minutes ago'],
  [3599, '59 minutes ago'],
  [86_399, '23 hours ago'],
  [86_400 * 400, expect.stringMatching(/^[A-Z][a-z]+ \d+, \d{4}, \d\d:\d\d [AP]M$/)],
])('%d seconds after it came', async (seconds, expected) => {
  await setLanguage('en');
  expect(formatTimestamp(Date.now() - seconds * 1000, 'en')).toEqual(expected);
});

const levels = [
  { id: 2, approvalState: 'Approved by Korvel Sathi', approvalStateHn: 'कोरवेल साथी ने मंज़ूर किया' },
  { id: 9, approvalState: 'Rejected by Korvel Sathi', approvalStateHn: 'कोरवेल साथी ने नामंज़ूर किया' },
];
const told = (id: number, title: string, body = 'Notification Sent Successfully...!', createdOn = 0) => ({
  id,
  modeId: 3,
  createdOn,
  message: JSON.stringify({ title, body }),
});
const held = (name: string, approvedLevelId: number, more: object = {}) => ({
  name,
  key: name,
  record: { approvedLevelId, ...more },
});
/** Nobody stood there before these came, or only some did. */
const noted = (some: readonly { id: number }[], stood: readonly string[] = []) =>
  Object.fromEntries(some.map(({ id }) => [`3/${id}`, { stood }]));
const day = Date.parse('2026-01-05T10:00:00');

test.each<[string, ReturnType<typeof told>, ReturnType<typeof held>[], string[], string[]]>([
  [
    'the only one that came back',
    told(1, 'Rejected by Korvel Sathi'),
    [held('Sita', 9), held('Gita', 2)],
    ['Sita'],
    [],
  ],
  [
    'one of two',
    told(1, 'Rejected by Korvel Sathi'),
    [held('Sita', 9), held('Gita', 9)],
    ['Sita', 'Gita'],
    [],
  ],
  [
    'the one that did not stand there before',
    told(1, 'Rejected by Korvel Sathi'),
    [held('Sita', 9), held('Gita', 9)],
    ['Gita'],
    ['Sita'],
  ],
  ['nobody who stood there before', told(1, 'Rejected by Korvel Sathi'), [held('Sita', 9)], [], ['Sita']],
  [
    'the one of two that was changed then',
    told(1, 'Rejected by Korvel Sathi', undefined, day),
    [held('Sita', 9, { modifiedOn: '2026-01-05T09:59:00' }), held('Gita', 9, { modifiedOn: '2026-01-03' })],
    ['Sita'],
    ['Sita', 'Gita'],
  ],
  [
    'the one that is named, wherever it stands',
    told(1, 'Korvel Sathi Rejeted', 'Family details of Gita \n Family Id 2001 \n '),
    [held('Sita', 9, { familyMbrId: 20012 }), held('Gita', 2, { familyMbrId: 2001 })],
    ['Gita'],
    [],
  ],
  [
    'the one that is named, though the phone tells more of her',
    told(1, 'x', 'Couple of Gita'),
    [held('Sita · Mohan', 9), held('Gita · Ramesh', 2)],
    ['Gita · Ramesh'],
    [],
  ],
  [
    'somebody whom the phone does not hold',
    told(1, 'x', 'Family details of Rita'),
    [held('Sita', 9)],
    [],
    [],
  ],
])('a notification means %s', (_, one, records, names, stood) => {
  const found = meantBy(one, [one], records, levels, noted([one], stood));
  expect(found.map(({ name }) => name)).toEqual(names);
});

test('of two notifications that say the same, neither gets the name of the one record that stands there', () => {
  const both = [told(1, 'Approved by Korvel Sathi'), told(2, 'Approved by Korvel Sathi')];
  expect(both.map((one) => meantBy(one, both, [held('Sita', 2)], levels, noted(both)))).toEqual([[], []]);
  expect(both.map((one) => [verdictOf(one, levels, 'hi'), bodyOf(one)])[0]).toEqual([
    'कोरवेल साथी ने मंज़ूर किया',
    '',
  ]);
});

test.each([
  ['Your CBAC record was rejected', ['नामंज़ूर', '']],
  ['PW Notification Sent Successfully ', ['PW Notification Sent Successfully', '']],
  ['Come on Monday', ['', 'Come on Monday']],
])('without a title, "%s" is not left out', async (body, lines) => {
  await setLanguage('hi');
  const one = { id: 1, modeId: 3, message: JSON.stringify({ body }) };
  expect([verdictOf(one, levels, 'hi'), bodyOf(one)]).toEqual(lines);
});

test('rejections that follow one another name each person once, also after one of them was corrected', () => {
  const minute = 60_000;
  const came = [2, 1].map((id) => told(id, 'Rejected by Korvel Sathi', undefined, day + id * minute));
  const records = [
    held('Gita', 9, { modifiedOn: '2026-01-05T10:02:00' }),
    held('Sita', 9, { modifiedOn: '2026-01-05T10:01:00' }),
    held('Rita', 9, { modifiedOn: '2026-01-03' }),
  ];
  const named = (some: typeof records) =>
    came.map((one) => meantBy(one, came, some, levels, noted(came, ['Rita'])).map(({ name }) => name));
  expect(named(records)).toEqual([['Gita'], ['Sita']]);
  expect(named(records.slice(1))).toEqual([[], ['Sita']]);
  expect(named(records.filter(({ name }) => name !== 'Sita'))).toEqual([['Gita'], []]);
});

describe('the service of the signed-in user', () => {
  let server: DemoServer;
  let end = () => {};
  const until = async (count: number | undefined) => {
    while (notifications.get()?.count !== count) await new Promise((resolve) => setTimeout(resolve, 20));
  };
  const signIn = async (userCode: string) => {
    const user: LoginData = await phone(server.url).signIn(userCode);
    store.dispatch({ type: 'DO_LOGIN', payload: user });
    const { setJwtToken } = jest.requireActual<typeof import('@/server/session')>('@/server/session');
    await setJwtToken(JSON.stringify(user.jwt));
    end = configureFirebaseNotification(user);
  };

  beforeAll(async () => {
    server = await startDemoServer({ port: 0 });
    settings.API_URL = `${server.url}/api`;
    settings.WEBSOCKET_URL = server.url.replace('http', 'ws');
    Object.assign(globalThis, { fetch: reachServer, WebSocket });
    await startDataSource();
  });
  afterAll(() => server.close());

  test('a history that does not come is told, and none is no failure', async () => {
    const user = { id: 7, userCode: '7' } as LoginData;
    store.dispatch({ type: 'DO_LOGIN', payload: user });
    const request = jest.spyOn(api.master, 'getPushNotificationData');
    request.mockResolvedValueOnce({ status: 'OK', data: { count: 1, messages: [item] } });
    expect([await fetchHistory(user), entriesOf(notifications.get())]).toEqual([undefined, [item]]);
    request.mockResolvedValueOnce({ status: 'SERVER_ERROR', message: 'Busy' });
    expect([await fetchHistory(user), entriesOf(notifications.get())]).toEqual(['Busy', [item]]);
    for (const none of [
      { status: 404, message: 'Not Found' },
      { status: 'CODE_ERROR', httpStatus: 404 },
    ]) {
      request.mockResolvedValueOnce(none);
      expect([await fetchHistory(user), entriesOf(notifications.get())]).toEqual([undefined, []]);
    }
    request.mockRestore();
    store.dispatch(actions.doLogoutActions());
    notifications.set(undefined);
  });

  test('an answer that was asked for before the newest notification does not take it away', async () => {
    const user = { id: 7, userCode: '7' } as LoginData;
    store.dispatch({ type: 'DO_LOGIN', payload: user });
    let come = (_: ApiReply) => {};
    const request = jest.spyOn(api.master, 'getPushNotificationData');
    request.mockReturnValueOnce(new Promise((resolve) => (come = resolve)));
    const requested = fetchHistory(user);
    await keepHistory(user, { count: 1, messages: [item] });
    come({ status: 404, message: 'Not Found' });
    expect([await requested, entriesOf(notifications.get())]).toEqual([undefined, [item]]);
    request.mockRestore();
    store.dispatch(actions.doLogoutActions());
    notifications.set(undefined);
  });

  test('two taps are one wish, and a sign-out leaves none of them to the next user', () => {
    const wishes = new Set<object>();
    jest.mocked(openOnceHome).mockImplementation(() => {
      const wish = {};
      wishes.add(wish);
      return () => void wishes.delete(wish);
    });
    const watch = jest.spyOn(push, 'watchTaps').mockImplementationOnce((tap) => {
      tap();
      tap();
      return () => {};
    });
    const leave = configureFirebaseNotification({ id: 7, userCode: '7' } as LoginData);
    expect([watch.mock.calls.length, wishes.size]).toEqual([1, 1]);
    leave(true);
    expect(wishes.size).toBe(0);
  });

  test('tells what comes, and nothing of it to the next user of the phone', async () => {
    await signIn('61000001');
    await until(1);
    const other = phone(server.url);
    await other.signIn('51000001');
    await other.call('user.sendNotification', { body: { title: 'Meeting', tokenList: ['demo-phone-1'] } });
    await until(2);
    end();
    store.dispatch(actions.doLogoutActions());
    expect(notifications.get()).toBeUndefined();

    const seen: unknown[] = [];
    const { set } = notifications;
    notifications.set = (history) => {
      seen.push(history?.count);
      set(history);
    };
    await signIn('61000004');
    await until(0);
    end();
    expect(seen).toEqual([0, undefined]);
  });
});
