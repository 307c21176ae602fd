// What the forms and the list ask about a child.
import { sameId } from '@/components/pickers/items';
import { ofUser } from '@/records/acting';
import { listRecords, refreshList } from '@/records/lists';
import { isPhoneKey } from '@/records/needs';
import { defineQuery, itemsFrom, listFrom } from '@/records/queries';
import { api } from '@/server/api';

import { mtc } from './kinds';
import type { Case } from './treatment';

export const symptomList = defineQuery(
  () => itemsFrom(api.master.getAllMastersMtcSymptoms(), 'mtcSymptoms'),
  { own: true },
);

export const casesOf = defineQuery((childId: number) =>
  listFrom<Case>(api.user.getMtcListByChildId(ofUser(), childId)),
);

/**
 * The child's case, if she has one: what waits on this phone, or else the first or last that the server names.
 * Fails where that cannot be told, since she would be referred twice.
 */
export async function findCase(childId: number, which: 'first' | 'last'): Promise<Case | undefined> {
  const waiting = (await listRecords(mtc)).filter(({ sync_status }) => sync_status === 0);
  const unsent = waiting.find((one) => sameId(one.childId, childId));
  if (unsent || isPhoneKey(childId)) return unsent;
  // A case that waits here under another child is no longer hers, though the server still says so.
  const cases = (await casesOf(childId).load()).filter(
    ({ id }) => !waiting.some((one) => sameId(one.id, id)),
  );
  const found = cases[which === 'first' ? 0 : cases.length - 1];
  if (found) await renewCopies();
  return found;
}

/** Fetches the cases before one is opened: what she leaves alone in its form is saved from the phone's copy. */
export async function renewCopies(): Promise<void> {
  const problem = await refreshList(mtc);
  if (problem) throw new Error(problem);
}
