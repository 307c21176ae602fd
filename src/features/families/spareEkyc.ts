// The programme's name that nothing in this app calls: take `genderCode`. It stays for code outside, through `ekyc.ts`.
import type { PickItem } from '@/components/pickers/items';
import { genderNames } from '@/forms/options';

/** The entry of a list of genders that a capital letter stands for; the third gender where there is none. */
export function getGander(items: readonly PickItem[], letter: string): PickItem['id'] {
  const word = { M: genderNames[0], F: genderNames[1], T: genderNames[2] }[letter];
  return items.find(({ label }) => label === word)?.id ?? 3;
}
