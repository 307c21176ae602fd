import { isAlike } from '@/records/alike';
import { holds } from '@/records/compare';
import type { AnyRecord } from '@/records/kinds';

import type { phone } from '../../demo-server/phone';

/** What the server has by now in place of what it had. Of each new household it makes a member itself. */
export async function changesIn(desk: () => ReturnType<typeof phone>, table: string) {
  const rows = (): Promise<AnyRecord[]> => desk().demo(`records?kind=${table}`);
  const known = new Set((await rows()).map((row) => JSON.stringify(row)));
  const isMadeThere = ({ isHof }: AnyRecord) => table === 'familyMember' && isHof;
  return async () => (await rows()).filter((row) => !known.has(JSON.stringify(row)) && !isMadeThere(row));
}

/** Whether the server has a value as it was, or as it was sent. The rows of a list may stand there in any order. */
export const isThere = (was: unknown, now: unknown): boolean =>
  isAlike(was, now) ||
  (Array.isArray(was) && Array.isArray(now) && was.length === now.length && holds(now, was));
