// The phone's store fails just as she picks the family for a campaign visit.
import '../../../testing/mocks';

import { t, setLanguage } from '@/base/texts';
import * as road from '@/store/road';

import { press, read } from '../../../testing/hands';
import { open, signIn } from '../../../testing/screens';

test('she reads why in Hindi', async () => {
  await signIn('61000001');
  await setLanguage('hi');
  const isFull = 'The phone has no space left. Delete some photos or videos and try again.';
  jest.spyOn(road, 'rowWith').mockRejectedValue(new Error(isFull));
  open('ORSFamilyListScreen');
  await press(/Markam|Netam|Sahu|Yadav/);
  expect(await read()).toBe(t(isFull));
  expect(t(isFull)).not.toBe(isFull);
});
