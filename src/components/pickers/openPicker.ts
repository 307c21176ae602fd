import { shownValue } from '@/base/shownValue';

import { sameId, type PickItem } from './items';

/** An item with a date of its own, as the day of an operation. */
export type DatedItem = PickItem & { conMethodDate?: string | null };

/** How one picker differs from the others. */
interface Own {
  /** A number behind the name tells people of one name apart. */
  codeKeys?: readonly string[];
  /** Ticking one of these items asks for its date. */
  dated?: readonly number[];
}

/** The pickers by the names under which screens know them. */
export const pickers = {
  PickerModalContainer: {},
  PickerModalSymptomsContainer: {},
  PickerModalSymptomsContainerNew: {},
  PickerModalSymptomsContainerNewAnc: {},
  PickerModalSymptomsContainerMtc: {},
  PickerModalSymptomsContainerMtcEdit: {},
  PickerModalParticipantsContainer: {},
  PickerModalTrainers: { codeKeys: ['userCode', 'trainerCode'] },
  // Sterilisations, the injection and the two devices.
  PickerModalSymptomsContainerEcTrack: { dated: [1, 2, 6, 12, 13] },
} satisfies Record<string, Own>;
export type PickerName = keyof typeof pickers;

export interface PickerOptions<Item extends PickItem> {
  title: string;
  items: readonly Item[];
  /** Ticked when the picker opens. */
  checked?: readonly PickItem['id'][];
  /** Gives the items in the order in which they were ticked, not in that of the list. */
  asTicked?: boolean;
  /** False: a tap on a row picks it and closes the picker. */
  isCheckable?: boolean;
  /** With it, every row has a calendar. */
  showDate?: boolean;
  /** Learns more about an item when it is ticked, as the anganwadi centre of a village. */
  onTick?: (item: Item) => Promise<Partial<Item> | undefined>;
}

export interface OpenPicker {
  own: Own;
  options: PickerOptions<PickItem>;
  close: (picked: PickItem[] | undefined) => void;
}

export const shownPicker = shownValue<OpenPicker>();

/**
 * Shows a picker over the open screen, which stays as it is. Gives the picked items, or nothing when the user
 * leaves without confirming.
 */
export const openPicker = <Item extends PickItem>(
  name: PickerName,
  options: PickerOptions<Item>,
): Promise<Item[] | undefined> =>
  new Promise((resolve) => {
    shownPicker.set({
      own: pickers[name],
      options: options as unknown as PickerOptions<PickItem>,
      close(picked) {
        shownPicker.set(undefined);
        resolve(picked as Item[] | undefined);
      },
    });
  });

/** The selection after a tap. */
export const ticked = (
  checked: readonly PickItem['id'][],
  tapped: PickItem['id'],
): readonly PickItem['id'][] =>
  isAmong(checked, tapped) ? checked.filter((id) => !sameId(id, tapped)) : [...checked, tapped];

export const isAmong = (ids: readonly PickItem['id'][], id: PickItem['id']): boolean =>
  ids.some((one) => sameId(one, id));
