import { sameId, type PickItem } from '@/components/pickers/items';
import type { Follows } from '@/records/kinds';

type Id = PickItem['id'] | undefined;

/**
 * What never stands with another, as "None", gives way where two people's choices come together: what one of them has
 * seen is there. The form's field has the same `idKey` and `alone`. A server that `keeps` what a request leaves out is told.
 */
export function withoutAlone<Row extends object>(
  chosen: readonly Row[],
  isAlone: (row: Row) => boolean,
  keeps = false,
): Row[] {
  const isLive = (row: Row) => !('isDeleted' in row && row.isDeleted === true);
  if (!chosen.some((row) => isLive(row) && !isAlone(row))) return [...chosen];
  return chosen.flatMap((row) => {
    if (!isAlone(row)) return row;
    return keeps ? { ...row, isDeleted: true } : [];
  });
}

export const givesWay = <Rec extends object>(
  name: keyof Rec & string,
  idKey: string,
  alone: () => Id,
  keeps?: boolean,
): Follows<Rec> => ({
  from: [name],
  gives: [name],
  by(record) {
    const chosen = (record[name] ?? []) as readonly Record<string, Id>[];
    return { [name]: withoutAlone(chosen, (one) => sameId(one[idKey], alone()), keeps) } as Partial<Rec>;
  },
});
