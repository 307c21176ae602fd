import { fnDecrypt, fnDecryptLogin, fnEncryption, fnEncryptionLogin } from './cipher';
import { settings } from './settings';

// Made with another program: `openssl enc -aes-128-ecb` over "Ab3dE6gH" and the text.
const encrypted = {
  '': '47112123f32da04eed501424b12ff43a',
  '{"userCode":"KV101"}': 'be4a6e8a5a122e164bbb6ed6226f53489079142fdf4dcb95317587974fd1ddc2',
  'सुनीता देवी':
    '271cfc871dbd8fc80f0915032737808baf32cef6157a98c9082fbcca1a974dc2ed6030d9cb2bd94bc9941981f08bdb9e',
  '12345678': 'de17eb7b3ae4a1889fab67db08b818b73aa653eae44c8e73881c9c91c2934046',
};

beforeEach(() => {
  settings.PASS_PHRASE = 'HEALTHHH#@$!';
});

test.each(Object.entries(encrypted))(
  '%p is read from what others encrypted, and comes back',
  (plain, cipherText) => {
    expect(fnDecrypt(cipherText)).toBe(plain);
    const [first, second] = [fnEncryptionLogin(plain), fnEncryption(plain)];
    expect(first).toMatch(/^[0-9a-f]+$/);
    expect(first).toHaveLength(cipherText.length);
    expect(second).not.toBe(first);
    expect([fnDecrypt(first), fnDecryptLogin(second ?? '')]).toEqual([plain, plain]);
  },
);

test('what was not encrypted under this pass phrase fails, or gives nothing', () => {
  const foreign = fnEncryptionLogin('{"userCode":"KV101"}');
  settings.PASS_PHRASE = 'ANOTHERR#@$!';
  for (const text of [foreign, '', 'zz', 'abc', '00'.repeat(16)]) {
    expect(() => fnDecrypt(text)).toThrow();
    expect(fnDecryptLogin(text)).toBeUndefined();
  }
});
