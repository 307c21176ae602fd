// What the registrations of a birth and of a death have in common.
import type { Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { withoutPlaceNames } from '@/records/newRecord';

import type { OfFamily } from '../families/familyChoice';

export interface Registration extends ListedRecord, Omit<OfFamily, 'hofName'> {
  regNo?: Id;
  hashCode?: string | null;
  /** 1 male, 2 female, 3 transgender */
  genderId: Id;
  dob: string | null;
  motherName: string | null;
  fatherName: string | null;
  mohalla: string | null;
  workingReasonOnbehalfOthers: string | null;
  // No field shows these; the server expects them.
  year?: number | null;
  districtId?: number | null;
  locationTypeId?: number | null;
  blockTypeId?: number | null;
}

/**
 * A request's `approvedLevelId` is that of the user's own profile. Until it is sent it goes by another name, so that
 * no list takes it for the record's, which has no level while it waits.
 */
export const asKept = <Rec extends ListedRecord>({ approvedLevelId: _, ...record }: Rec) => ({
  ...record,
  levelOfUser: acting().user?.approvedLevelId,
});

export function asSent<Body extends object>(kept: Body & { levelOfUser?: unknown }): Partial<Body> {
  const { levelOfUser, ...body } = kept;
  return withoutPlaceNames({ approvedLevelId: levelOfUser, ...body }) as Partial<Body>;
}
