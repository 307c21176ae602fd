import type { ComponentType } from 'react';
import type { ImageSourcePropType } from 'react-native';

import type { FieldIcon } from '@/components/fields/FieldFrame';
import type { PickItem } from '@/components/pickers/items';
import type { PickerName } from '@/components/pickers/openPicker';
import type { NoQuery, ServerQuery } from '@/records/queries';
import type { ReferenceName } from '@/state/pickLists';

/** How a form was opened. In `view` and `approve` every field is locked. */
export type FormMode = 'new' | 'edit' | 'view' | 'approve';

/**
 * What a field may look at to decide how it stands. A field follows exactly the values that it reads:
 * `({ values }) => values.isMarried` is asked again when `isMarried` changes, and at no other key press.
 */
export interface Situation<Values, Given> {
  readonly values: Readonly<Values>;
  readonly mode: FormMode;
  /** Role id of the signed-in user. */
  readonly role: number;
  /** Whether she works in a town, where places are wards, not villages. */
  readonly urban: boolean;
  /** What the screen hands to its form beside the record: families to choose from, the opened record, … */
  readonly given: Given;
  /** The place of a repeated row, from 0. `values` are then the row's own. */
  readonly index: number;
  /** The record in which a repeated row stands. Read it with `around`. */
  readonly record?: unknown;
}

/** A situation that can be changed: what ordinary code beside a field works with. */
export interface Hand<Values, Given> extends Situation<Values, Given> {
  set(changes: Partial<Values>): void;
  /** Presses the form's button, for an answer that ends the form. Only `onChange` has it. */
  submit?(): void;
}

export type When<Result, Values, Given> = Result | ((at: Situation<Values, Given>) => Result);

/** Gives the message when the value is wrong. Empty values never reach a rule: `required` speaks for them. */
export type Rule<Values, Given> = (value: unknown, at: Situation<Values, Given>) => string | undefined;

export interface CommonOptions<Values, Given> {
  name: keyof Values & string;
  label: When<string, Values, Given>;
  show?: (at: Situation<Values, Given>) => boolean;
  lock?: (at: Situation<Values, Given>) => boolean;
  /** The message while the field is empty. It also puts the red star behind the label. */
  required?: When<string | undefined, Values, Given>;
  /** The star without the rule: for what should be there, and stops no save. False: the rule without the star. */
  star?: When<boolean | undefined, Values, Given>;
  /** The first rule that fails gives the message. */
  rules?: readonly Rule<Values, Given>[];
  /** What else changes when the user changes this field. */
  onChange?: (hand: Hand<Values, Given>) => void;
  /** The fields that are emptied when the user changes this one, as the village below a block. */
  clears?: readonly (keyof Values & string)[];
  /**
   * Asks the server about what she has typed, unless the opened record has it already. A message is shown, and the
   * field emptied. A save waits for the answer.
   */
  verify?: (value: unknown, at: Situation<Values, Given>) => Promise<string | undefined>;
  /** Never written to the draft that outlives the app. Aadhaar fields are secret without being told. */
  secret?: true;
  /** Takes half the width; two of them stand side by side. */
  half?: true;
}

interface TypedField {
  /** The picture ahead of the label. */
  iconType?: FieldIcon;
  placeholder?: string;
  maxLength?: number;
}

export interface TextField extends TypedField {
  /**
   * A box that she types into. `digits` keeps a text of digits, `number` a number: one to count up and down is a
   * `count`. `signed` keeps a minus too, and has no bounds.
   */
  kind: 'text' | 'name' | 'digits' | 'number' | 'decimal' | 'signed' | 'mobile';
  /** `digits` that are a phone number: a country's code ahead of them is left out, as in a `mobile`. */
  isPhone?: true;
  lines?: number;
  /** A line of help, which a press on the info icon in the box shows and hides. */
  info?: string;
  /** What she types into in a grid, where that is not the usual box. */
  box?: ComponentType<CellBoxProps>;
}

export interface CellBoxProps {
  /** "row, column", for a screen reader. */
  name: string;
  value: string;
  placeholder?: string;
  onChange: (typed: string) => void;
}

export interface AadhaarField extends TypedField {
  kind: 'aadhaar';
}

interface AbhaButton<Values, Given> {
  text: string;
  /** Asks the server. The form is covered until the answer is there. */
  press: (hand: Hand<Values, Given>) => Promise<void>;
  /** Makes a new number; otherwise the button verifies the typed one. */
  creates?: boolean;
}

export interface AbhaField<Values, Given> extends TypedField {
  kind: 'abha';
  /** The button in the field: what it reads, and what it does. */
  button: When<AbhaButton<Values, Given>, Values, Given>;
}

export interface CountField<Values, Given> extends Bounds<Values, Given> {
  /** A stepper with plus and minus. One that starts as "" shows no number until she has counted. */
  kind: 'count';
  /** The stepper also counts in tens: for a number as large as a height. */
  tens?: true;
}

/** The least and the most of a `count`, a `number` or a `decimal`. They are checked at the save. */
interface Bounds<Values, Given> {
  min?: When<number, Values, Given>;
  max?: When<number, Values, Given>;
}

export interface DateField<Values, Given> {
  kind: 'date';
  iconType?: FieldIcon;
  /** Earliest and latest day, as "YYYY-MM-DD" or a date. */
  from?: When<DateLike, Values, Given>;
  to?: When<DateLike, Values, Given>;
  /** Where the calendar opens while there is no date; today unless told. */
  opensOn?: When<DateLike, Values, Given>;
  /** The form in which the record keeps the date, where it is not "YYYY-MM-DD". */
  keptAs?: 'DD-MM-YYYY';
}
type DateLike = string | Date | null | undefined;

export interface TimeField {
  /** The record keeps a time as "HH:mm". */
  kind: 'time';
}

export interface YesNoField {
  kind: 'yesNo';
  /** What is marked until she answers. The record holds no value then. */
  presumed?: boolean;
}

/** A reference list by its name, or the items themselves. */
export type Items<Values, Given> = When<readonly PickItem[], Values, Given> | ReferenceName;

interface Offer<Values, Given> {
  items?: Items<Values, Given>;
  /** Items that the server gives; no query while the field above is empty. `items` stand in until they come. */
  query?: (at: Situation<Values, Given>) => ServerQuery<readonly PickItem[]> | NoQuery;
}

export interface ChoiceField<Values, Given> extends Offer<Values, Given> {
  /** `options` shows all items as buttons, `choice` opens a list with a search field. The record keeps the id. */
  kind: 'options' | 'choice';
  placeholder?: When<string, Values, Given>;
  /** What the chosen item writes into other fields, as a stored family gives its religion and caste. */
  fill?(item: PickItem): Partial<Values>;
}

export interface ChoicesField<Values, Given> extends Offer<Values, Given> {
  /** Several items, picked on a screen of their own and listed under its button. */
  kind: 'choices';
  /** The button's text, and the title of the picker. */
  button: string;
  /** The title of the picker, where it is not the button's text. */
  pickerTitle?: When<string, Values, Given>;
  /** Which picker; one without dates and codes unless told. */
  picker?: PickerName;
  /** The record keeps a list of objects that hold the id under this key, as [{ symptomId: 3 }]. */
  idKey: string;
  /** What else stands in an object that is new in the list. */
  entry?: object | ((item: PickItem) => object);
  /** The id of the item that never stands with another, as "None". */
  alone?: When<PickItem['id'] | undefined, Values, Given>;
  /** Each item has a date, kept under this key. */
  dateKey?: string;
  /** An entry that the server knows is marked under this key instead of taken out. */
  removedKey?: string;
  /** The record names the items in the order in which they were ticked, not in that of the list. */
  asTicked?: true;
}

export interface RowsField<Values, Given> {
  kind: 'rows';
  /** Heads each row, followed by its number; not needed where `count` rows say themselves which they are. */
  rowTitle?: string;
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- a row has values of its own type
  fields: readonly Field<any, Given>[];
  newRow?: () => object;
  /** A fixed number of rows, as one per surviving child. Without it the user adds and removes rows. */
  count?: (at: Situation<Values, Given>) => number;
  most?: number;
  /** Rows that cannot be taken out. */
  stays?: (row: Readonly<Record<string, unknown>>) => boolean;
  /** The text of the button that adds a row, where it is not "Add" and the row's title. */
  addButton?: When<string | undefined, Values, Given>;
  /** The text of the button that takes a row out; "Remove" unless told. */
  removeButton?: string;
  /** The question before a row is taken out, where much else would go with it. */
  removeQuestion?: string;
  /** A row that the server knows is marked under this key instead of taken out. */
  removedKey?: string;
}

export interface FileField {
  /** A picture, or a picture or PDF. Kept as a `FileValue`; the kind names the field among its `files`. */
  kind: 'photo' | 'file';
  /** The MIME types that the field takes, where they are not the usual ones: `[PDF]`, `everyFileType`. */
  types?: readonly string[];
  /** A chooser of its own: its heading, the MIME types that it offers, and what must be allowed first. */
  chooser?: { heading: string; offers: readonly string[]; mayPick: () => Promise<boolean> };
  /** The button opens the camera at once. */
  cameraOnly?: boolean;
  /** What she reads when the camera fails, where that is not the usual text. */
  cameraFailure?: string;
  /** Shows the file in a way of its own, as a portrait. */
  shownBy?: ComponentType<{ uri?: string }>;
  button: string;
}

export interface ShownField<Values, Given> {
  /** A value that nobody types. With `value` it is worked out from others and written into the record. */
  kind: 'shown';
  value?: (at: Situation<Values, Given>) => unknown;
  /** How it reads, where that is not the value itself. */
  reads?: (at: Situation<Values, Given>) => string;
  items?: Items<Values, Given>;
}

interface Heading<Values, Given> {
  kind: 'heading';
  label: When<string, Values, Given>;
  show?: (at: Situation<Values, Given>) => boolean;
}

interface OwnPart<Values, Given> {
  /** Ordinary code where a form does what no other does. Inside, `useFormHand` reads and writes values. */
  kind: 'own';
  part: ComponentType;
  show?: (at: Situation<Values, Given>) => boolean;
}

/** Begins a page: the fields up to the next one stand on it. Those ahead of the first stand above every page. */
export interface Page<Values, Given> {
  kind: 'page';
  label: When<string, Values, Given>;
  /** The picture in the heading of a section. */
  icon?: ImageSourcePropType;
  /** The fields of a hidden page are not checked. */
  show?: (at: Situation<Values, Given>) => boolean;
  /** Checks that run when she goes on from this step, and at the save ahead of the form's own. */
  checks?: readonly Check<Values, Given>[];
  /** On this step Next is greyed while a required field is empty. */
  holdsNext?: true;
  /** The form's button does not stand on this tab. */
  withoutButton?: true;
}

/** One row of a grid. Its cells are ordinary fields, each labelled with its column; null leaves a gap. */
export interface GridRow<Values, Given> {
  kind: 'gridRow';
  label: When<string, Values, Given>;
  show?: (at: Situation<Values, Given>) => boolean;
  /** The red star behind the row's title. */
  star?: true;
  cells: readonly (ValueField<Values, Given> | null)[];
}

export type ValueField<Values, Given> = CommonOptions<Values, Given> &
  (
    | (TextField & Bounds<Values, Given>)
    | AadhaarField
    | AbhaField<Values, Given>
    | CountField<Values, Given>
    | DateField<Values, Given>
    | TimeField
    | YesNoField
    | ChoiceField<Values, Given>
    | ChoicesField<Values, Given>
    | RowsField<Values, Given>
    | FileField
    | ShownField<Values, Given>
  );

export type Field<Values, Given> =
  | ValueField<Values, Given>
  | Heading<Values, Given>
  | OwnPart<Values, Given>
  | Page<Values, Given>
  | GridRow<Values, Given>;

/** What a check of the whole form has to say. Several texts of a toast follow one another. */
export interface Complaint {
  /** After `ask` the save goes on when she agrees. */
  how: 'alert' | 'toast' | 'ask';
  /** The button with which she agrees; "OK" unless told. */
  agree?: string;
  texts: readonly string[];
  /** The field to bring into view. */
  field?: string;
}

/** A check that no single field can make. `messages` are those that stand under the fields now. */
export type Check<Values, Given> = (
  at: Situation<Values, Given> & {
    readonly messages: Readonly<Partial<Record<keyof Values, string>>>;
    /** The form has this field, but does not show it now. */
    readonly isHidden: (name: string) => boolean;
  },
) => Complaint | false | null | undefined | '' | 0;

export interface FormDeclaration<Values extends object, Given = undefined> {
  /** Names the draft of a half-filled form on the phone. */
  name: string;
  /** The fields in the order of the screen. */
  fields: readonly Field<Values, Given>[];
  /** Pages are tabs unless told. She leaves a step only when its fields and checks are right. Sections fold. */
  pagesAs?: 'tabs' | 'steps' | 'sections';
  /** Many tabs scroll sideways: one under the other, they would fill the screen. */
  tabsInOneLine?: true;
  /** The button that saves is there only while this holds. */
  showButton?: (at: Situation<Values, Given>) => boolean;
  /** The checks in the order in which they run: the first complaint ends the press. */
  checks?: readonly Check<Values, Given>[];
}
