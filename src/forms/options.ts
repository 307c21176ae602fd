// Choices that are the app's own wordings, not a list of the server.
import { getMonthName } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';

/** A choice in the app's own words. These are translated when they are read, so it can stand in a declaration. */
export function worded<Id extends PickItem['id']>(id: Id, wording: string) {
  // Among choices "Home" is a house, not the first screen.
  const meant = wording === 'Home' && { context: 'place' };
  return {
    id,
    get label() {
      return t(wording, { lng: 'en', ...meant });
    },
    get labelHindi() {
      return t(wording, { lng: 'hi', ...meant });
    },
  };
}

/** A month by its number: its name needs no list of the server. */
export const monthItem = (monthId: unknown) => worded(Number(monthId), getMonthName(String(monthId)));

export const options = (
  ...items: readonly (readonly [id: PickItem['id'], wording: string])[]
): readonly PickItem[] => items.map(([id, wording]) => worded(id, wording));

/** Yes and No where the record keeps these words. A `yesNo` field holds true or false. */
export const yesOrNoOptions = options(['Yes', text('Yes')], ['No', text('No')]);

export const genderNames = [text('Male'), text('Female'), text('Transgender')];
export const genders = genderNames.map((name, place) => worded(place + 1, name));

export const Institution = { Government: 1, Private: 2 } as const;
export const institutions = options(
  [Institution.Government, text('Government')],
  [Institution.Private, text('Private')],
);

/** How a child has grown, as its card shows it. */
export const childColors = options([1, text('Green')], [2, text('Yellow')], [3, text('Red')]);
