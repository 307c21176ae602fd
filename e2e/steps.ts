// Small steps that the forms and lists of all features ask for.
import assert from 'node:assert/strict';
import { setTimeout } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';

import type { Phone } from './harness';

export const field = (phone: Phone, label: string) =>
  phone.page.getByLabel(phone.say(label), { exact: true });
export const box = (phone: Phone, label: string) =>
  phone.page.getByRole('combobox', { name: phone.say(label), exact: true });

/** Looks until this is what is there: a busy machine is slow, not wrong. */
export async function becomes<Seen>(look: () => Promise<Seen>, wanted: Seen): Promise<void> {
  const end = Date.now() + 20_000;
  let seen = await look();
  while (!isDeepStrictEqual(seen, wanted) && Date.now() < end) {
    await setTimeout(50);
    seen = await look();
  }
  assert.deepEqual(seen, wanted);
}

export const reads = (phone: Phone, label: string, value: string) =>
  becomes(() => field(phone, label).inputValue(), value);

/** The day so many days ago, by the phone's own clock, which a story may have set. */
export async function daysAgo(phone: Phone, days: number): Promise<Date> {
  const date = new Date(await phone.page.evaluate(() => Date.now()));
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - days);
}

/** Sets the phone to this hour of another day: a day on which the clocks change is not 24 hours long. */
export async function goToDay(phone: Phone, ahead: number): Promise<void> {
  const time = new Date();
  time.setDate(time.getDate() + ahead);
  await phone.page.clock.setSystemTime(time);
}
export const shown = (date: Date) => date.toLocaleDateString('en-GB').replaceAll('/', '-');

const calendarOf = (phone: Phone, label: string) =>
  phone.page.getByRole('combobox', { name: new RegExp(`^${phone.say(label).replace(/[()]/g, '\\$&')}`) });

/** Takes the day or the time that the field's sheet opens with. */
export async function takeOffered(phone: Phone, label: string) {
  await box(phone, label).click();
  await phone.press('OK');
}

/** Picks a day in the calendar of an empty field, which opens on today. */
export async function pickDay(phone: Phone, label: string, ago = 0) {
  const [today, day] = [await daysAgo(phone, 0), await daysAgo(phone, ago)];
  await calendarOf(phone, label).click();
  const months = (today.getFullYear() - day.getFullYear()) * 12 + today.getMonth() - day.getMonth();
  for (let turned = 0; turned < months; turned += 1) await phone.press('Previous month');
  await phone.page.getByRole('button', { name: new RegExp(`^${day.getDate()} \\S+ \\d{4}$`) }).click();
  await phone.press('OK');
}

export async function openPending(phone: Phone, tile?: string) {
  if (tile) await phone.press(tile);
  await phone.page.getByRole('tab', { name: phone.say('Pending') }).click();
}

export async function goHome(phone: Phone) {
  await phone.openMenu();
  await phone.press('Home');
}

export const button = (phone: Phone, name: string) =>
  phone.page.getByRole('button', { name: phone.say(name), exact: true });

/** Opens a tile of home. One far down may be drawn only once she scrolls to it. */
export async function openTile(phone: Phone, title: string) {
  const { mouse } = phone.page;
  const tile = button(phone, title);
  await mouse.move(180, 500);
  for (let turns = 0; turns < 500 && !(await tile.count()); turns++) await mouse.wheel(0, 400);
  await tile.click();
}

export const openTab = (phone: Phone, name: string) =>
  phone.page.getByRole('tab', { name: phone.say(name), exact: true }).click();

export const mark = (phone: Phone, choice: string) =>
  phone.page.getByRole('radio', { name: phone.say(choice), exact: true }).click();

/** Approves, or with a reason rejects. The button is still to be pressed. */
export async function markDecision(phone: Phone, reason?: string) {
  await mark(phone, reason ? 'Reject' : 'Approve');
  if (reason) await phone.type('Reject Reason', reason);
}

/** Closes the alert after a save: in the server's words where it has sent some in her language, or in the app's own. */
export async function saved(phone: Phone): Promise<void> {
  const alert = phone.page.getByRole('alert').filter({
    hasText: new RegExp(`Record saved successfully|${phone.say('Record inserted successfully')}`),
  });
  await phone.close(alert.getByRole('button'));
}

/** Opens the approval hub of the last of these people, from home. */
export async function openHub(phone: Phone, ...people: string[]) {
  await phone.press('Approval');
  for (const name of people) await phone.open(name);
}

export async function atHub(phone: Phone, userCode: string, ...people: string[]) {
  await phone.signIn(userCode);
  await openHub(phone, ...people);
  return phone;
}

/** Presses a table's "»" until its last columns stand beside what names a row. */
export async function toLastColumns(phone: Phone) {
  const more = button(phone, 'More columns');
  await more.click();
  while (await more.count()) {
    // It goes once the table has moved to its end. A click that comes too late would wait for it.
    await more.evaluateAll((found) => found.forEach((one) => (one as HTMLElement).click()));
    await setTimeout(50);
  }
}

/** Changes a record on the server, as if others had worked on it while she was away. */
export async function changeOnServer(
  phone: Phone,
  kind: string,
  wanted: Record<string, unknown>,
  changes: Record<string, unknown>,
) {
  const rows: Record<string, unknown>[] = await phone.other().demo(`records?kind=${kind}`);
  const found = rows.find((row) => Object.entries(wanted).every(([key, value]) => row[key] === value));
  assert.ok(found);
  Object.assign(found, changes);
  await phone.other().demo('records', { kind, rows });
}
