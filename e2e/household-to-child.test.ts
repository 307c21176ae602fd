/*
 * Follows one household from its registration to the first vaccine and home visit, through the
 * worker's phone, the server and two supervisors. The worker enters everything up to the birth
 * without network while the clock of her phone is moved forward, then sends it. The records read
 * from the server must point to each other by the server's ids, and both supervisors approve them
 * one by one. The table of records ties this together: it names the hub rows and sets how many
 * records are counted and approved.
 */
import assert from 'node:assert/strict';

import { addVaccine, askedAboutDate, decideOnVisit, fillBirth, fillNewborn, openSchedule } from './child';
import { story, type Phone } from './harness';
import { decideOn, enterFamilyOffline, sendAll } from './household';
import {
  beginVisit,
  enterAncVisit,
  enterCouple,
  enterDelivery,
  fillRegistration,
  findPregnant,
} from './mother';
import { goHome, goToDay, openHub, openPending } from './steps';

type Saved = Record<string, unknown>;

const worker = { code: '61000004', name: 'Lata Sahu', sathi: '51000002', sathiName: 'Savitri Patel' };
const [head, mother, child] = ['Ramesh Sahu', 'Kamla Bai', 'Chintu'];

/** Each kind of the story: its row in the hub, the name by which its list shows it, and how many there are. */
const records = {
  family: ['Family Registration', head, 1],
  eligibleCouple: ['Eligible Couple Registration', mother, 1],
  ecTracking: ['EC Tracking', mother, 1],
  pregnantWoman: ['Pregnant Women Details', mother, 1],
  anc: ['ANC Details', mother, 2],
  delivery: ['Delivery Details', mother, 1],
  birth: ['Child Birth Details', child, 1],
  childVaccination: ['Child Vaccination', child, 1],
  homeVisit: ['HBNC Home Visit', child, 1],
} as const;
type Kind = keyof typeof records;
/**
 * The order of the table is also the order in which approveAll decides.
 */
const kinds = Object.keys(records) as Kind[];

/** The worker has no other household: all that the server has of her is this story's. */
async function onServer(phone: Phone): Promise<Record<Kind, Saved[]>> {
  const lists = kinds.map(async (kind) => {
    const all: Saved[] = await phone.other().demo(`records?kind=${kind}&userCode=${worker.code}`);
    // Planned records are left out, so that homeVisit holds the visit entered here and not the
    // rest of the child's schedule.
    return [kind, all.filter(({ isPlanned }) => !isPlanned)];
  });
  return Object.fromEntries(await Promise.all(lists));
}

/**
 * Each entry brings up the pending row that the next one starts from, so the order is fixed. The
 * days only move forward, from -190 to 0: the ANC visits fall on -150 and -61, delivery and birth
 * on -1. The home visit made later on day 0 is therefore the one for day 1.
 */
async function enterHouseholdToBirth(phone: Phone) {
  await goToDay(phone, -190);
  await enterFamilyOffline(phone, head);
  await phone.press('Back');
  await enterCouple(phone, head, mother);
  await phone.press('Back');
  await openPending(phone, 'EC Tracking');
  await beginVisit(phone, head, mother, 1);
  await findPregnant(phone);
  await phone.press('Back');
  await openPending(phone, 'Pregnant Women Details');
  await fillRegistration(phone, head, mother);
  await phone.press('Save');
  await phone.answer('Offline Record inserted successfully');
  await phone.press('Back');

  await openPending(phone, 'ANC Details');
  await goToDay(phone, -150);
  await enterAncVisit(phone, mother, 1);
  await goToDay(phone, -61);
  await enterAncVisit(phone, mother, 2);
  await phone.shot('anc-visits');
  await phone.press('Back');

  await goToDay(phone, -1);
  await openPending(phone, 'Delivery Details');
  await enterDelivery(phone, mother, 60);
  await phone.press('Back');
  await openPending(phone, 'Child Birth Details');
  await phone.press('Add');
  await fillBirth(phone, head, child, '2800');
  await phone.press('Save');
  // The form asks about the date before it saves, so the message of success comes only after
  // Continue.
  await phone.answer(askedAboutDate, 'Continue');
  await phone.answer('Offline Record inserted successfully');
  await phone.shot('births');
  await goToDay(phone, 0);
}

/**
 * The vaccine is entered with a network and saved directly, the home visit without one. That
 * leaves a single record for sendAll.
 */
async function vaccinateAndVisit(phone: Phone) {
  await phone.press('Child Vaccination');
  await phone.press('Add');
  await phone.pick('Select Child', child);
  await addVaccine(phone, 'बीसीजी', true);
  await phone.shot('vaccine');
  await phone.press('Save');
  await phone.answer('Record inserted successfully');
  await phone.press('Back');
  await phone.see('Vaccines Due List');
  await phone.press('Back');

  // The sync has brought the child's schedule.
  await phone.goOffline();
  await phone.press('HBNC Home Visit');
  await openSchedule(phone, child);
  await phone.shot('schedule');
  await phone.press('Fill');
  await fillNewborn(phone, '2800');
  await phone.press('Submit');
  await phone.answer('Offline Record inserted successfully');
  await phone.shot('visited');
  await phone.press('Back');
  await phone.goOnline();
  await sendAll(phone, 1);
}

/** Waits until each row of the open hub counts so many records, and so many that wait. */
async function hubCounts(phone: Phone, counts: (entered: number) => [total: number, pending: number]) {
  // The text of a row runs title, total and pending together: two ANC records with none waiting
  // read as the title followed by 20. The end of the pattern demands that no further digit
  // follows, so 20 is not found in 205.
  for (const [title, , entered] of Object.values(records)) {
    const row = new RegExp(`${phone.say(title)}${counts(entered).join('')}(\\D|$)`);
    await phone.page.getByRole('button').filter({ hasText: row }).waitFor();
  }
}

async function approveAll(phone: Phone) {
  for (const kind of kinds) {
    const [title, name, entered] = records[kind];
    // Both ANC records bear the mother's name. A decided one no longer waits, so the same call
    // finds the next.
    for (let done = 0; done < entered; done += 1) {
      await (kind === 'homeVisit' ? decideOnVisit(phone, name) : decideOn(phone, title, name));
    }
  }
}

/** The hub counts anew whenever it comes to the front. */
async function reopenHub(phone: Phone) {
  await phone.press('Back');
  await phone.open(worker.name);
}

story(
  'from a household without network to the first vaccine and home visit, all approved',
  async (phone, another) => {
    const [sathi, block] = [await another(), await another()];
    await Promise.all([phone.signIn(worker.code), sathi.signIn(worker.sathi), block.signIn('41000001')]);
    await openHub(sathi, worker.name);
    await openHub(block, worker.sathiName, worker.name);
    // The supervisors open their hubs while there is nothing to count, so the numbers seen later
    // must come from a fresh count.
    for (const supervisor of [sathi, block]) await hubCounts(supervisor, () => [0, 0]);

    await enterHouseholdToBirth(phone);
    // The app is started again before anything is sent: the entries must outlast that, and the
    // server must still have none of them.
    await phone.start();
    await phone.isHome();
    assert.deepEqual(Object.values(await onServer(phone)).flat(), []);
    await phone.goOnline();
    // Family, couple, tracking, pregnancy, delivery and birth make six, and the two ANC visits
    // bring it to 8.
    await sendAll(phone, 8);
    await phone.shot('sent');
    await goHome(phone);
    await vaccinateAndVisit(phone);

    const saved = await onServer(phone);
    const [{ familyMbrId }] = saved.family as [Saved];
    const [{ id: ecId, regNo, aadharNo }] = saved.eligibleCouple as [Saved];
    const [{ id: pwId }] = saved.pregnantWoman as [Saved];
    const [{ id: childId }] = saved.birth as [Saved];
    // A number that the server has not given would be "equal" in all records.
    assert.ok([familyMbrId, ecId, regNo, aadharNo, pwId, childId].every(Boolean));
    // The records of this pregnancy stay with case 1, while the couple has moved on to case 2.
    const ofMother = { familyMbrId, ecId, regNo, caseNo: 1 };
    const expected: Record<Kind, Saved[]> = {
      family: [{ name: head }],
      // Her delivery has ended the case: she can be followed up again.
      eligibleCouple: [{ familyMbrId, aadharNo: '234567890135', isPregnant: false, caseNo: 2 }],
      ecTracking: [{ ...ofMother, visitNo: 1, isPregnant: true }],
      pregnantWoman: [{ ...ofMother, aadharNo }],
      anc: [1, 2].map((ancNo) => ({ ...ofMother, pwId, aadharNo, ancNo })),
      delivery: [{ ...ofMother, pwId, aadharNo }],
      birth: [{ familyMbrId, ecId, motherRegNo: regNo, motherAadhaar: aadharNo, childName: child }],
      childVaccination: [{ familyMbrId, ecId, childId }],
      homeVisit: [{ familyMbrId, childId, visitDays: 1 }],
    };
    // The server takes a number in either spelling.
    const told = (kind: Kind, record: Saved) =>
      Object.keys(expected[kind][0]!).map((key) => `${kind}.${key} ${record[key]}`);
    const allTold = (all: typeof saved) =>
      kinds.flatMap((kind) => all[kind].map((record) => told(kind, record)));
    // One flat list for all kinds also reveals a missing, surplus or misplaced record.
    assert.deepEqual(allTold(saved), allTold(expected));
    // The phone's own keys come from its clock.
    assert.doesNotMatch(JSON.stringify(saved), /[":]1\d{12}[",}]/);

    // The Sathi decides before the block supervisor, and each sees every record waiting before she
    // starts. Approving lowers what waits to 0 but leaves the total as it was.
    for (const [supervisor, name] of [
      [sathi, 'sathi'],
      [block, 'block'],
    ] as const) {
      await reopenHub(supervisor);
      await hubCounts(supervisor, (entered) => [entered, entered]);
      await supervisor.shot(`hub-${name}`);
      await approveAll(supervisor);
      await hubCounts(supervisor, (entered) => [entered, 0]);
    }
    await block.shot('hub-done');
    await reopenHub(sathi);
    await hubCounts(sathi, (entered) => [entered, 0]);
    const approved = await onServer(phone);
    // The approvals must not have altered any of the compared fields.
    assert.deepEqual(allTold(approved), allTold(expected));
    // The set folds equal levels into one, so a single record left at another level would add a
    // second value.
    assert.deepEqual(
      [
        ...new Set(
          Object.values(approved)
            .flat()
            .map(({ approvedLevelId }) => approvedLevelId),
        ),
      ],
      [8],
    );
  },
);
