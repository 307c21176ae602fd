import { sameId, type PickItem } from '@/components/pickers/items';
import type { Follows } from '@/records/kinds';

type Id = PickItem['id'] | undefined;

/**
 * What never stands with another, as "None", gives way where two people's choices come together: what one of them has
 * seen is there. The form's field has the same `idKey` and `alone`.
 */
export const givesWay = <Rec extends object>(
  name: keyof Rec & string,
  idKey: string,
  alone: () => Id,
): Follows<Rec> => ({
  from: [name],
  gives: [name],
  by(record) {
    const chosen = (record[name] ?? []) as readonly Record<string, Id>[];
    const others = chosen.filter((one) => !sameId(one[idKey], alone()));
    return { [name]: others.length > 0 ? others : chosen } as Partial<Rec>;
  },
});
