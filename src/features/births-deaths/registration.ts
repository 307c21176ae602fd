// What the registrations of a birth and of a death have in common.
import { withOnly, type Id } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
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
  /** See `hiddenBy`. */
  hidden?: Record<string, unknown>;
}

/**
 * A request's `approvedLevelId` is that of the user's own profile. Until it is sent it goes by another name, so that
 * no list takes it for the record's, which has no level while it waits.
 */
export const asKept = <Rec extends ListedRecord>({ approvedLevelId: _, ...record }: Rec) => ({
  ...record,
  levelOfUser: acting().user?.approvedLevelId,
});

/**
 * What she had entered in the place of values that another answer gives. The phone keeps it until the record is sent:
 * she may take that answer back.
 */
export const hiddenBy = (given: object, values: object) => {
  const names = Object.keys(given).filter(
    (name) => !isAlike(Reflect.get(values, name), Reflect.get(given, name)),
  );
  return { hidden: withOnly(values, names) };
};

export function asSent<Body extends object>(
  kept: Body & { levelOfUser?: unknown; hidden?: unknown },
): Partial<Body> {
  const { levelOfUser, hidden: _, ...body } = kept;
  return withoutPlaceNames({ approvedLevelId: levelOfUser, ...body }) as Partial<Body>;
}
