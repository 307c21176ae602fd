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
  // Keys that the server expects and no field shows.
  year?: number | null;
  districtId?: number | null;
  locationTypeId?: number | null;
  blockTypeId?: number | null;
  /** Her own entries that another answer replaces: see `hiddenBy`. */
  hidden?: Record<string, unknown>;
}

/**
 * The server expects the level of the user's own profile as `approvedLevelId`. A waiting record keeps it as
 * `levelOfUser`, so that no list takes it for the record's own level.
 */
export const asKept = <Rec extends ListedRecord>({ approvedLevelId: _, ...record }: Rec) => ({
  ...record,
  levelOfUser: acting().user?.approvedLevelId,
});

/**
 * Her own entries under values that another answer gives, as under the tick for one address. The phone keeps them until
 * the record is sent: she may take that answer back.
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
