import { storedNowhere as inBrowser } from '@/platform/storedNowhere.web';

import { encryptAadhaar } from './aadhaar';
import { setJwtToken } from './session';

const number = '234567890124';
const cipher = 'aZ09.~:$|/+=_-(9f)';
const hex = '9f'.repeat(16);

const answers = (body: string, status = 200) =>
  jest.spyOn(globalThis, 'fetch').mockResolvedValue({ status, text: async () => body } as Response);

test.each([
  [cipher, 200, cipher],
  [`${hex}\r\n`, 200, hex],
  [`"${hex}"`, 200, hex],
  [hex, 500, undefined],
  [hex, 201, undefined],
  ['<h1>Gateway Time-out</h1>', 504, null],
  [`{"cipher":"${hex}"}`, 200, undefined],
  [`["${hex}"]`, 200, undefined],
  ['<html><body>Closed</body></html>', 200, undefined],
  ['The service is closed.', 200, undefined],
  ['123456789012345678', 200, undefined],
  ['"012345678901234567"', 200, undefined],
  [`cipher-of-${number}`, 200, undefined],
  ['', 200, undefined],
])('%p with HTTP %i is the cipher %p', async (body, status, expected) => {
  answers(body, status);
  expect(await encryptAadhaar(number)).toBe(expected);
});

test('a plain service gets the number alone, and neither the phone nor its log keeps it', async () => {
  await setJwtToken('"token"');
  const log = jest.spyOn(console, 'log').mockImplementation(() => {});
  const fetch = answers(hex);
  await encryptAadhaar(number);
  fetch.mockRejectedValueOnce(new Error(`no way to ${number}`));
  expect(await encryptAadhaar(number)).toBeNull();
  const [address, options] = fetch.mock.calls[0]!;
  expect(address).toMatch(/\/korvel-aadharauth\/api\/uidai\/encrypt\?data=234567890124$/);
  expect(options).toEqual({ headers: { 'Cache-Control': 'no-store' }, signal: expect.anything() });
  expect(inBrowser).toEqual({ cache: 'no-store' });
  expect(log).not.toHaveBeenCalled();
});
