import { createServer, type IncomingHttpHeaders, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { runInThisContext } from 'node:vm';

import NetInfo from '@react-native-community/netinfo';

import { subscribe } from '@/base/events';
import { settings } from '@/base/settings';

import { methodsOf } from './api';
import { ApiClient, NO_INTERNET_MSG, timeLimit } from './client';
import { methods, type Group } from './methods';
import { fieldsOf, isOk, isSignedOut, isUnreachable, listOf, messageOf } from './replies';
import { clearSession, saveUserId, setJwtToken } from './session';
import { uploadForm } from './uploadForm';

// The browser's.
jest.mock('@/platform/storedNowhere', () => jest.requireActual('@/platform/storedNowhere.web'));
jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));

interface Seen {
  method?: string;
  url?: string;
  headers: IncomingHttpHeaders;
  body: string;
}

let server: Server;
let client: ApiClient;
let seen: Seen[];
let answer: { status: number; body: string; stalls?: true };

beforeAll(async () => {
  // Tests get the phone's fetch without a phone behind it; this one reaches a server.
  globalThis.fetch = runInThisContext('fetch');
  server = createServer((request, response) => {
    const chunks: Buffer[] = [];
    request.on('data', (chunk: Buffer) => chunks.push(chunk));
    request.on('end', () => {
      const { method, url, headers } = request;
      seen.push({ method, url, headers, body: Buffer.concat(chunks).toString() });
      if (answer.status === 0) request.socket.destroy();
      else if (answer.stalls) response.writeHead(answer.status).write(answer.body);
      else response.writeHead(answer.status).end(answer.body);
    });
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  settings.API_URL = `http://127.0.0.1:${(server.address() as AddressInfo).port}/api`;
  client = new ApiClient();
});
afterAll(() => {
  server.close();
  server.closeAllConnections();
});

let written: jest.SpyInstance;
beforeEach(() => {
  seen = [];
  answer = { status: 200, body: '{"status":"OK"}' };
  written = jest.spyOn(console, 'log').mockImplementation(() => {});
});
afterEach(async () => {
  written.mockRestore();
  await clearSession();
});

const unable = 'We are unable to process your request at this moment.Please try again later';
const loggedIn = 'Another User Logged In Another Device';
const badImage = { message: 'Bad response from server', status: 'SERVER_ERROR' };

test.each([
  // HTTP status, body, reply to a JSON call, reply to a form with a file
  [200, '{"status":"OK","data":[1]}', { status: 'OK', data: [1] }, 'same'],
  [417, '{"status":"EXPECTATION_FAILED"}', { status: 'EXPECTATION_FAILED', httpStatus: 417 }, 'same'],
  [500, '{"status":404,"message":"no"}', { status: 404, message: 'no' }, badImage],
  [200, '[1,2]', [1, 2], 'same'],
  [
    200,
    '{"data":[{"trainerList":null,"name":null,"nddDetails":[{"fileDetails":null}]}]}',
    { data: [{ trainerList: [], name: null, nddDetails: [{ fileDetails: [] }] }] },
    'same',
  ],
  [200, 'null', null, 'same'],
  [200, '"words"', 'words', 'same'],
  [200, 'Success', { status: true }, 'same'],
  [502, '<html>Bad gateway</html>', '<html>Bad gateway</html>', badImage],
  [200, '', '', 'same'],
  [200, '7', { message: 7, status: 'OK', data: 7 }, 'same'],
  [200, 'false', { message: false, status: 'OK', data: false }, 'same'],
  [417, '7', { message: 7, status: 'OK', data: 7 }, { message: 7, status: 'BAD_REQUEST', httpStatus: 417 }],
  [404, '0', { message: 'Bad Credentials', status: 'BAD_REQUEST', httpStatus: 404 }, 'same'],
  [422, '7', { message: 7, status: 'BAD_REQUEST', httpStatus: 422 }, 'same'],
  [409, '{"message":"Twice"}', { status: 409, message: 'Twice', httpStatus: 409 }, 'same'],
  [404, '<html>Not found</html>', { status: 'CODE_ERROR', httpStatus: 404 }, 'same'],
  [403, '[]', { status: 'CODE_ERROR', httpStatus: 403 }, 'same'],
  [503, 'false', badImage, badImage],
  [401, '{"status":"OK"}', { message: loggedIn }, { message: 'Another User logged in another device' }],
  [0, '', { message: unable, status: 'CODE_ERROR' }, 'same'],
])('HTTP %i with %p becomes a reply', async (status, body, toCall, toForm) => {
  answer = { status, body };
  expect(await client.get('user/any')).toEqual(toCall);
  expect(await client.postImage('user/any', new FormData())).toEqual(toForm === 'same' ? toCall : toForm);
});

test.each([
  [401, '{"message":"Wrong password"}', { status: 401, message: 'Wrong password' }],
  [429, 'Too many attempts', { status: 429, message: 'Too many attempts' }],
  [403, '', { status: 403, message: '' }],
  [404, '<html>Not found</html>', { status: 404 }],
])("the server's own no stands at the sign-in: HTTP %i with %p", async (httpStatus, body, reply) => {
  answer = { status: httpStatus, body };
  const { signIn, getReSendOtp } = methodsOf('user', client);
  const replies = [
    await signIn({}, {}, { userCode: 'K', otpValidate: false, otp: null }),
    await getReSendOtp({ userCode: 'K' }),
  ];
  expect(replies).toEqual(Array(2).fill({ ...reply, httpStatus }));
  expect(replies.map((one) => isUnreachable(one) || isSignedOut(one))).toEqual([false, false]);
});

test('a bare number with a rare HTTP status hands on the response itself', async () => {
  answer = { status: 201, body: '7' };
  expect(fieldsOf(await client.get('user/any')).status).toBe(201);
});

test.each([null, 'text', '', 7, [], {}, { data: null }, { data: 'no list' }, undefined])(
  'a reply of %p breaks no caller',
  (reply) => {
    const read = reply as never;
    expect([isOk(read), listOf(read), messageOf(read, 'en')]).toEqual([false, [], 'Something went wrong']);
  },
);

test("a message is the server's, in Hindi where it has one, and the client's own is translated", () => {
  const reply = { status: 'CONFLICT', message: 'Already there', messageHn: 'पहले से है' };
  expect([messageOf(reply, 'hi'), messageOf(reply, 'en')]).toEqual(['पहले से है', 'Already there']);
  expect(messageOf({ message: NO_INTERNET_MSG }, 'hi')).toMatch(/इंटरनेट/);
});

test('offline, every method of both groups answers so, and nothing is sent', async () => {
  jest.mocked(NetInfo.fetch).mockResolvedValue({ isConnected: null } as never);
  const groups = (Object.keys(methods) as Group[]).map((group) => Object.values(methodsOf(group, client)));
  const calls = groups.flat() as (() => Promise<unknown>)[];
  const replies = await Promise.all(calls.map((call) => call()));
  expect(replies).toHaveLength(Object.values(methods).flatMap(Object.keys).length);
  expect(new Set(replies.map((reply) => JSON.stringify(reply)))).toEqual(
    new Set([JSON.stringify({ message: NO_INTERNET_MSG, error: NO_INTERNET_MSG, status: 'NO_INTERNET' })]),
  );
  const outcome = jest.fn();
  expect(await client.upload('user/any', {}, {}, outcome)).toEqual({
    message: NO_INTERNET_MSG,
    error: NO_INTERNET_MSG,
  });
  jest.mocked(NetInfo.fetch).mockRejectedValueOnce(new Error('no service'));
  expect(fieldsOf(await client.get('user/any')).status).toBe('NO_INTERNET');
  jest.mocked(NetInfo.fetch).mockResolvedValue({ isConnected: true } as never);
  expect([seen, outcome.mock.calls]).toEqual([[], []]);
});

test('arguments travel where the table says', async () => {
  const user = methodsOf('user', client);
  const master = methodsOf('master', client);
  const record = { id: 0, name: 'सुनीता' };
  await user.saveFamilyMemberReg({}, { userCode: 'KV/1 & 2' }, record);
  await user.saveFamilyMemberReg({ userCode: 'KV/1 & 2' }, record);
  await user.getProfileById('../master?x=#1');
  await user.getTrainingById({ id: 9 }, { userCode: 'K', page: undefined });
  await user.getAdhaarExists('999941057058', { userCode: 'K' });
  await master.getAllLocations({ blockId: 4 }, { userCode: 'K' });
  await master.getCastes();
  // As a browser does, newer versions of Node.js leave a "?" that nothing follows.
  expect(seen.map(({ method, url, body }) => [method, url?.replace(/\?$/, ''), body])).toEqual([
    ['POST', '/api/user/saveFamilyMemberReg?userCode=KV%2F1%20%26%202', JSON.stringify(record)],
    ['POST', '/api/user/saveFamilyMemberReg?userCode=KV%2F1%20%26%202', JSON.stringify(record)],
    ['GET', '/api/user/getProfileById?id=..%2Fmaster%3Fx%3D%231', ''],
    ['GET', '/api/user/getTrainingById?id=9&userCode=K', ''],
    ['POST', '/api/user/getAdhaarExists?userCode=K', '{"number":"999941057058"}'],
    ['POST', '/api/master/getAllLocations?userCode=K', '{"blockId":4}'],
    ['GET', '/api/master/getCastes', ''],
  ]);
});

test('every request carries the bare token of the moment, uploads too, and the log holds none of it', async () => {
  const photo = { uri: 'data:image/png;base64,cGhvdG8=', type: 'image/png' };
  const form = await uploadForm({ modeId: 1, userId: 42 }, photo, 'profile');
  await client.get('user/first');
  await setJwtToken(JSON.stringify('secret.token'));
  await client.post('user/second', 'plain words');
  await methodsOf('user', client).saveProfilePic({ userCode: 'K' }, form);
  await client.upload('user/fourth', {}, { file: new Blob(['photo']) });
  expect(seen.map(({ headers }) => headers.authorization)).toEqual([
    undefined,
    ...Array(3).fill('secret.token'),
  ]);
  expect(seen.map(({ headers }) => headers['content-type']?.split(';')[0])).toEqual([
    'application/json',
    'text/plain',
    'multipart/form-data',
    'multipart/form-data',
  ]);
  expect(seen[2]?.body).toMatch(
    /name="userId"\s+42\s[^]*name="fileTypeId"\s+3\s[^]*filename="\d+_profile.png"[^]*photo/,
  );
  expect(written.mock.calls.flat()).toEqual([
    'GET user/first 200',
    'POST user/second 200',
    'POST user/saveProfilePic 200',
    'POST user/fourth 200',
  ]);
});

test('who signs in brings no token, and who leaves only her own while it lives', async () => {
  const { captchaImg, signIn, getReSendOtp, logout, getProfileById } = methodsOf('user', client);
  await setJwtToken('"token"');
  await saveUserId('"K"');
  await captchaImg();
  await signIn({}, {}, { userCode: 'K', otpValidate: false, otp: null });
  await getReSendOtp({ userCode: 'K' });
  await logout({}, {}, { userCode: 'V' });
  await logout({}, {}, { userCode: 'K' });
  answer = { status: 401, body: '' };
  await getProfileById('K');
  await logout({}, {}, { userCode: 'K' });
  // Without a token, a server may answer her other calls as if it refused her records.
  await getProfileById('K');
  const none = undefined;
  expect(seen.map(({ headers }) => headers.authorization)).toEqual([
    ...[none, none, none, none],
    ...['token', 'token', none, 'token'],
  ]);
});

test.each([
  [413, '', { error: 'File Size too large.' }],
  [417, '{}', { error: 'Exception Occured' }],
  [401, '', { error: loggedIn }],
  [500, '{}', { error: 'Internal server error' }],
  [200, '', { error: 'Unable to upload file. Try Again later.' }],
  [200, '<html>', { error: 'Something went wrong' }],
  [200, 'null', { error: 'Something went wrong' }],
  [
    200,
    '{"status":"OK","response":{"id":3},"httpStatus":200}',
    { status: 'success', response: { id: 3 }, httpStatus: 200 },
  ],
  [200, '{"status":"failed","response":"too dark","httpStatus":422}', { error: 'too dark 422' }],
  [200, '{"status":"failed","message":"too dark","httpStatus":422}', { error: 'too dark 422' }],
  [400, '{"status":"failed","response":"x","message":"no such user"}', { error: 'no such user' }],
  [404, '{}', { error: 'Bad Credentials' }],
  [0, '', { error: unable }],
])('an upload answered HTTP %i with %p tells its caller once', async (status, body, outcome) => {
  answer = { status, body };
  const callback = jest.fn();
  await client.upload('user/any', {}, { file: new Blob(['photo']) }, callback);
  expect(callback.mock.calls).toEqual([[outcome]]);
});

test('an answer that stops halfway on an open connection ends as a silence', async () => {
  answer = { status: 200, body: '{"status":"OK","data":[', stalls: true };
  const limit = jest.replaceProperty(timeLimit, 'plain', 200);
  const reply = await client.postImage('user/any', new FormData());
  limit.restore();
  expect(reply).toEqual({ message: unable, status: 'CODE_ERROR', silent: true });
});

describe('on a slow line', () => {
  const { plain } = timeLimit;
  const whole = { status: 'OK', message: 'सुनीता' };
  const silent = { message: unable, status: 'CODE_ERROR', silent: true };
  let reach: typeof fetch;

  /** The answer begins after one pause, and then comes byte by byte, with another before each. */
  function answersAfter(beforeAnswer: number, beforeByte: (place: number) => number) {
    const bytes = new TextEncoder().encode(JSON.stringify(whole));
    globalThis.fetch = async (_, options) => {
      const pause = (time: number) =>
        new Promise((resolve, reject) => {
          options!.signal!.onabort = () => reject(new Error('aborted'));
          setTimeout(resolve, time);
        });
      let place = 0;
      const read = async () => {
        await pause(beforeByte(place));
        return { done: place === bytes.length, value: bytes.slice(place, (place += 1)) };
      };
      await pause(beforeAnswer);
      return { status: 200, body: { getReader: () => ({ read }) } } as unknown as Response;
    };
  }

  beforeEach(() => {
    reach = globalThis.fetch;
    jest.useFakeTimers();
  });
  afterEach(() => {
    jest.useRealTimers();
    globalThis.fetch = reach;
  });

  test.each([
    ['no answer begins', plain + 1, () => 0, silent, whole],
    ['the answer trickles for half an hour', plain - 1, () => plain - 1, whole, whole],
    ['the answer stands still midway', 0, (place: number) => (place === 9 ? plain + 1 : 0), silent, silent],
  ])('%s', async (_, beforeAnswer, beforeByte, toCall, toForm) => {
    answersAfter(beforeAnswer, beforeByte);
    const replies = Promise.all([client.get('any'), client.postImage('file', {}, {}, true)]);
    await jest.advanceTimersByTimeAsync(60 * plain);
    expect(await replies).toEqual([toCall, toForm]);
  });
});

test('no browser keeps an answer on the disk', async () => {
  const sent = jest.spyOn(globalThis, 'fetch');
  await client.get('any');
  expect(sent).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ cache: 'no-store' }));
  sent.mockRestore();
});

test('a refused session is known as one, also where a file was sent', async () => {
  answer = { status: 401, body: '' };
  const replies = [await client.get('any'), await client.postImage('file', new FormData(), {}, true)];
  expect(replies.map(isSignedOut)).toEqual([true, true]);
});

test('a slow request of the last session does not alarm whoever has signed in since', async () => {
  const alarm = jest.fn();
  const end = subscribe('SESSION_REFUSED', alarm);
  const refusing = (meanwhile: () => Promise<void>) =>
    jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async () => {
      await meanwhile();
      return { status: 401 } as Response;
    });
  await setJwtToken('"old"');
  refusing(() => setJwtToken('"new"'));
  await client.get('any');
  refusing(clearSession);
  await client.get('any');
  expect(alarm).not.toHaveBeenCalled();

  await setJwtToken('"new"');
  refusing(async () => {});
  await client.get('any');
  expect(alarm).toHaveBeenCalledTimes(1);
  end();
});
