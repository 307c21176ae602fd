// The lists that name the running financial year and its quarters are requested anew once that has changed.
import { financialYearOf, firstYearOf } from '@/base/dates';
import { subscribe } from '@/base/events';
import { isConnectedToInternet } from '@/server/network';
import { getYearRequestedAt, saveYearRequestedAt } from '@/server/session';
import { referenceLists, type ReferenceName } from '@/state/referenceLists';

import { renewLists } from './referenceLists';

const namingYears: readonly ReferenceName[] = [
  'currentQuartersList',
  'previousQuartersList',
  'financialYearsList',
  'financialYearsListHbyc',
  'monthsDetailsList',
  'aprFinancialYears',
];

const beginOfQuarter = (now = new Date()) =>
  new Date(now.getFullYear(), now.getMonth() - (now.getMonth() % 3), 1);

/** Whether the phone's running year is over, or its quarters are those from before the running one began. */
async function isOutdated(): Promise<boolean> {
  const { table, id } = referenceLists.currentQuartersList;
  const row = await table.findFirstRow({ id });
  if (!row) return false;
  if (row.createdAt < beginOfQuarter()) return true;
  const quarters = JSON.parse(row.json) as readonly { financialYear?: unknown }[];
  return quarters.every(({ financialYear }) => (firstYearOf(financialYear) ?? Infinity) < financialYearOf());
}

const HOUR = 3_600_000;

/**
 * Whether the server has answered within a day, and in this quarter.
 * Where it has last year's lists itself, it is not asked all the time.
 */
async function wasRequestedToday(): Promise<boolean> {
  const requestedAt = Number(await getYearRequestedAt());
  const age = Date.now() - requestedAt;
  return age >= 0 && age < 24 * HOUR && requestedAt >= beginOfQuarter().getTime();
}

async function renewYear(): Promise<void> {
  if (!(await isOutdated()) || (await wasRequestedToday()) || !(await isConnectedToInternet())) return;
  const unanswered = await renewLists(namingYears);
  if (!unanswered.includes('currentQuartersList')) await saveYearRequestedAt(Date.now());
}

/** Looks at each start, when the network is back, and every hour: an app may stay open for weeks. */
export function followYear(): () => void {
  let looking = false;
  const look = async () => {
    if (looking) return;
    looking = true;
    try {
      await renewYear();
    } finally {
      looking = false;
    }
  };
  const lookQuietly = () => void look().catch(console.warn);
  lookQuietly();
  const timer = setInterval(lookQuietly, HOUR);
  const stop = subscribe('ONLINE_INITIATED', lookQuietly);
  return () => {
    clearInterval(timer);
    stop();
  };
}
