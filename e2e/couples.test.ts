/*
 * Drives the app as a worker and checks couples from first entry to correction. Records typed
 * without a network are sent, read back from the server, decided on by a second phone, and the
 * couple that was turned down is corrected on the first. Shorter stories resume a half-filled
 * form, narrow the report, and link a visit to the one before it. Steps build on stored state: a
 * couple needs its family, and a visit needs its couple.
 */
import assert from 'node:assert/strict';

import { story } from './harness';
import { decideOn, enterFamilyOffline, sendAll } from './household';
import { beginVisit, enterCouple, findPregnant } from './mother';
import { goToDay } from './steps';

/**
 * The first story expects exactly one family and one couple under this code, so the server must
 * hold none for it beforehand.
 */
const worker = '61000004';

story(
  'a couple and its visits, entered without network, arrive in their order and climb',
  async (phone, another) => {
    await phone.signIn(worker);
    await enterFamilyOffline(phone, 'Ramesh Sahu');
    await phone.press('Back');
    await enterCouple(phone, 'Ramesh Sahu', 'Kamla Bai');
    await phone.press('Back');

    await phone.press('EC Tracking');
    await phone.page.getByRole('tab', { name: phone.say('Pending') }).click();
    await beginVisit(phone, 'Ramesh Sahu', 'Kamla Bai', 1);
    await phone.choose('Is Woman Pregnant', 'No');
    await phone.press('Save');
    await phone.answer('Offline Record inserted successfully');
    await goToDay(phone, 1);
    await beginVisit(phone, 'Ramesh Sahu', 'Kamla Bai', 2);
    await findPregnant(phone);

    await phone.shot('visits');
    await phone.goOnline();
    await phone.press('Back');
    // Four records wait: one family, one couple and two visits.
    await sendAll(phone, 4);
    const onServer = (kind: string) => phone.other().demo(`records?kind=${kind}&userCode=${worker}`);
    // The rest of each list is kept so that it can be compared with an empty one: a record sent
    // twice would land there.
    const [family, ...families] = await onServer('family');
    const [couple, ...couples] = await onServer('eligibleCouple');
    assert.deepEqual([families, couples], [[], []]);
    const { familyMbrId, husbandName, isPregnant, survivingChild, childAgeGroup } = couple;
    // The couple was typed before its family had been sent, yet must carry the family's number
    // from the server. Its pregnancy follows the second visit, not the No of the first.
    assert.deepEqual(
      [familyMbrId, husbandName, isPregnant, survivingChild, childAgeGroup],
      [family.familyMbrId, 'Ramesh Sahu', true, 2, '<=5'],
    );
    const visits = (await onServer('ecTracking')) as Record<string, unknown>[];
    assert.ok(visits.every(({ preVisitDate }) => preVisitDate));
    assert.deepEqual(
      visits.map(({ ecId, visitNo, isPregnant: found }) => [ecId, visitNo, found]),
      [
        [couple.id, 1, false],
        [couple.id, 2, true],
      ],
    );

    const sathi = await another();
    await sathi.signIn('51000002');
    await sathi.press('Approval');
    await sathi.open('Lata Sahu');
    await decideOn(sathi, 'Eligible Couple Registration', 'Kamla Bai', 'पति का नाम गलत है');
    await decideOn(sathi, 'EC Tracking', 'Kamla Bai');

    await phone.openMenu();
    await phone.press('Home');
    await phone.press('Eligible Couple Registration');
    await phone.see('पति का नाम गलत है');
    await phone.type('Search', 'kamla');
    await phone.open('Kamla Bai');
    await phone.choose('Is Head of the Family is the Husband?', 'No');
    await phone.type('Husband Name', 'Suresh Sahu');
    await phone.press('Update');
    await phone.answer('Record inserted successfully');
    // One name in the list shows that the correction replaced the couple and added no second one.
    assert.deepEqual(
      (await onServer('eligibleCouple')).map((one: { husbandName: string }) => one.husbandName),
      ['Suresh Sahu'],
    );
  },
);

story('a half-filled couple finds its family again after that was sent', async (phone) => {
  await phone.signIn(worker);
  await enterFamilyOffline(phone, 'Ramesh Sahu');
  await phone.press('Back');
  await phone.press('Eligible Couple Registration');
  await phone.press('Add');
  await phone.pick('Family ID', 'Ramesh Sahu');
  await phone.type('Name of Female', 'Kamla Bai');
  await phone.goOnline();
  // The draft is written a moment after the last letter.
  await phone.hasDraft('Kamla Bai');
  // Starting again closes the open form, so what returns later can come only from the stored
  // draft.
  await phone.start();
  await phone.isHome();
  await sendAll(phone, 1);
  await phone.openMenu();
  await phone.press('Home');
  await phone.press('Eligible Couple Registration');
  await phone.press('Add');
  await phone.answer(
    'You had not finished this form. Do you want to go on with what you typed?',
    'Go on with it',
  );
  // The draft was begun while the family was unsent. Seven digits after the name show that the
  // field now points at the sent family.
  const family = phone.page.getByRole('combobox', { name: phone.say('Family ID') });
  await family.filter({ hasText: /Ramesh Sahu · \d{7}/ }).waitFor();
});

story('the report of couples is narrowed by pregnancy and method', async (phone) => {
  await phone.signIn('61000001');
  await phone.switchLanguage();
  await phone.press('Eligible Couple Registration');
  await phone.page.getByRole('tab', { name: 'Report' }).click();
  // Matches a row's joined text: in "1Meera SahuNo1234567" the row number comes first, then text
  // without digits, then the answer directly before seven digits. The words are English, hence the
  // switch of language.
  const rows = phone.page.getByRole('button').filter({ hasText: /^\d+\D+(Yes|No)\d{7}/ });
  const found = async () => {
    await phone.press('Submit');
    await rows.first().waitFor();
    return rows.count();
  };
  await phone.shot('couple-report');
  const all = await found();
  await phone.press('Choose again');
  await phone.page.getByRole('checkbox', { name: 'Woman Pregnant' }).click();
  await phone.press('Submit');
  // Counting does not wait, so the rows with No must be gone first. Without any such row this wait
  // would pass at once, and the strict comparison below would fail.
  await rows
    .filter({ hasText: /No\d{7}/ })
    .first()
    .waitFor({ state: 'detached' });
  assert.ok((await rows.count()) < all);
});

story('a later visit names the day of the visit before it', async (phone) => {
  await phone.signIn('61000001');
  await phone.press('EC Tracking');
  await phone.page.getByRole('tab', { name: phone.say('Pending') }).click();
  await beginVisit(phone, 'Suresh Sahu', 'Meera Sahu', 2);
  await phone.choose('Is Woman Pregnant', 'No');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  const visits: Record<string, unknown>[] = await phone.other().demo('records?kind=ecTracking');
  // The newest visit stands last and tells whose visits to keep. There must be two: the one
  // already stored and the one just saved.
  const hers = visits.filter(({ ecId }) => ecId === visits.at(-1)?.ecId);
  assert.deepEqual([hers.length, hers[1]?.preVisitDate], [2, hers[0]?.visitDate]);
});
