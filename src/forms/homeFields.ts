// Where a record belongs: one of the worker's villages, or in a town one of her wards.
import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';

import type { Situation } from './declaration';

interface PlacesGiven {
  /** As a rule `usePlaces(opened)`. */
  places: readonly PickItem[];
}
const places = ({ given }: Situation<unknown, PlacesGiven>) => given.places;

/** The record keeps the village's name, too: its list shows that while the record waits on the phone. */
export const villageField = {
  kind: 'choice',
  name: 'villageId',
  label: text('Village'),
  items: places,
  show: ({ urban }: Situation<unknown, unknown>) => !urban,
  fill: ({ label, labelHindi }: PickItem) => ({ villageName: label, villageNameHn: labelHindi ?? label }),
} as const;

/** A ward in place of the village, for a user who works in a town. */
export const wardField = {
  kind: 'choice',
  name: 'wardId',
  label: text('Ward'),
  items: places,
  show: ({ urban }: Situation<unknown, unknown>) => urban,
  fill: ({ label, labelHindi }: PickItem) => ({ wardName: label, wardNameHn: labelHindi ?? label }),
} as const;
