import assert from 'node:assert/strict';

import { story } from './harness';
import { beginVisit } from './mother';
import { openPending, saved } from './steps';

story('a visit that she opens before the list has come can be saved once it has', async (phone) => {
  const { page } = phone;
  const worker = '61000001';
  const use = async (method: string) => {
    await phone.press('Select Instruments');
    await page.getByRole('checkbox', { name: method }).click();
    await phone.press('Submit_picker');
  };
  await phone.signIn(worker);
  await openPending(phone, 'EC Tracking');
  await beginVisit(phone, '6100000101081', 'Sonbai', 2);
  await phone.choose('Is Woman Pregnant', 'No');
  await use('कंडोम');
  let comes = () => {};
  const requested = new Promise<void>((resolve) => (comes = resolve));
  await page.route('**/getEcTrackingListById?*', async (route) => {
    await requested;
    await route.continue();
  });
  await phone.press('Save');
  await saved(phone);
  const today = new Date().toLocaleDateString('en-GB').replaceAll('/', '-');
  await page.getByRole('button').filter({ hasText: today }).filter({ hasText: 'Sonbai' }).last().click();
  await use('छाया');
  const list = page.waitForResponse('**/getEcTrackingListById?*');
  comes();
  await list;
  await page.waitForTimeout(1000);
  await phone.press('Update');
  await saved(phone);
  const visits = await phone.other().demo(`records?kind=ecTracking&userCode=${worker}`);
  const [visit, ...more] = visits.filter(
    ({ ecId, visitNo }: Record<string, number>) => ecId === 1084 && visitNo === 2,
  );
  assert.deepEqual([visit.ecTrackingConMethodList.length, more], [2, []]);
});
