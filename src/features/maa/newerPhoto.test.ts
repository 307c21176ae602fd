// She puts another group photo there, and corrects the meeting again before its list has come.
import '../../../testing/mocks';

import { Handset, later, there } from '../../../testing/twoPhones';

jest.mock('@/base/log');
jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/platform/files', () => ({ forgetFile: async () => undefined, keptFiles: () => [] }));

const photo = (words: string) => ({
  uri: `data:image/png;base64,${Buffer.from(words).toString('base64')}`,
  type: 'image/png',
});

test('the newer photo stays', async () => {
  const phone = await new Handset('61000001').start();
  const { kind, start } = phone.app.samples["mothers' meeting"]!;
  await phone.refresh('maa');
  const [{ id }] = await phone.list('maa');
  const press = async (typed: object) =>
    (await phone.open(kind, start, await phone.find('maa', id))).press(typed);
  const path = async () => (await there('maa')).find((one) => one.id === id)?.documentPath;
  await press({ photo: photo('first') });
  later(61_000);
  await phone.refresh('maa');
  const first = await path();
  await press({ photo: photo('better') });
  const better = await path();
  expect(better).not.toBe(first);
  later(4_000);
  await press({ others: 3 });
  expect(await path()).toBe(better);
});
