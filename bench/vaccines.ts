// From the press on its tab to the painted vaccine grid of a worker with very many children,
// the server's answer included.
import type { Browser } from 'playwright-core';

import { vaccines } from '../demo-server/features/immunisation';
import { app, type Phone } from '../e2e/phone';

import { beside, countsDrawing, downloaded, drawnDuring, median, ms, newPhone, slowDown } from './measure';

const CHILDREN = 300;

/** Every child has a row for every vaccine: given, due or still to come. */
const rowsOf = (childId: number) =>
  vaccines.map(({ id, vaccineName, vaccineNameHn, vaccineRange }, place) => ({
    childId,
    childName: `बच्चा ${childId}`,
    dob: '2024-01-15',
    genderId: 1 + (childId % 2),
    casteId: 1,
    religionId: 1,
    motherName: `माँ ${childId}`,
    vaccineId: Number(id),
    vaccineName,
    vaccineNameHn,
    vaccineRange,
    vaccEligStart: '2024-01-15',
    vaccEligEnd: '2025-01-15',
    vaccinationDate: place < childId % vaccines.length ? '2024-03-01' : null,
    isEligible: place < (childId % vaccines.length) + 3,
    isVaccinated: String(place < childId % vaccines.length),
  }));

interface Times {
  painted: number;
  answered: number;
}

// Presses the tab, and waits until rows fill the screen down to its lower edge.
const pressAndWait = `async (tab) => {
  const start = performance.now();
  tab.click();
  await new Promise((filled) => {
    const look = () => {
      const last = [...document.querySelectorAll('[role=img][aria-label^="बच्चा"]')].at(-1);
      if (last?.getBoundingClientRect().bottom > innerHeight - 20 && last.checkVisibility({ opacityProperty: true })) filled();
      else requestAnimationFrame(look);
    };
    look();
  });
  await new Promise((painted) => setTimeout(painted));
  const { responseEnd } = performance.getEntriesByType('resource').findLast(({ name }) => name.includes('OverviewDetails'));
  return { painted: performance.now() - start, answered: responseEnd - start };
}`;

/** Leads from a start of the app to the tab, so that nothing of the grid has run before. Gives the press. */
async function beforeGrid(phone: Phone): Promise<() => Promise<Times>> {
  await phone.start();
  await phone.press('Child Vaccination');
  await phone.see('Riya');
  const data = Object.fromEntries(
    Array.from({ length: CHILDREN }, (_, place) => [place + 1, rowsOf(place + 1)]),
  );
  const body = { status: 'OK', data };
  await phone.other().demo('faults', { method: 'getVaccinesOverviewDetails', kind: 'reply', body });
  const tab = await phone.page.getByRole('tab', { name: phone.say('Vaccine Dashboard') }).elementHandle();
  const press = await phone.page.evaluateHandle<(tab: unknown) => Promise<Times>>(`(${pressAndWait})`);
  await phone.page.waitForTimeout(500);
  return () => press.evaluate((run, element) => run(element), tab);
}

export async function measureVaccineGrid(browser: Browser, rounds: number): Promise<string> {
  const { phone, close } = await newPhone(browser, app);
  await countsDrawing(phone.page);
  await phone.start();
  await phone.signIn('61000001');
  await downloaded(phone);
  const times: Times[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const press = await beforeGrid(phone);
    await slowDown(phone.page);
    times.push(await press());
    await slowDown(phone.page, 1);
  }
  const { components } = await drawnDuring(phone.page, await beforeGrid(phone));
  await close();
  const painted = times.map((one) => one.painted);
  const answered = median(times.map((one) => one.answered));
  return beside(
    `vaccine grid, ${CHILDREN} children`,
    `${ms(median(painted))}, slowest ${ms(Math.max(...painted))}; the answer came after ${ms(answered)}; components drawn: ${components}`,
    'below 1000 ms',
  );
}
