import type { Language } from '@/base/texts';
import type { ChainFields } from '@/records/chain';

/** What every record of a list may tell, beside the fields of its kind. */
export interface ListedRecord extends ChainFields {
  id?: number | string | null;
  /** 0 while the phone alone holds it. */
  sync_status?: number | null;
  /** A supervisor entered it for the worker. */
  isWorkForOther?: boolean | null;
  ksAprRemarks?: string | null;
  bttAprRemarks?: string | null;
  dpcAprRemarks?: string | null;
  sttAprRemarks?: string | null;
  stateAprRemarks?: string | null;
}

/** What columns and taps may look at beside the record. */
export interface ListSituation {
  /** Role id of the signed-in user. */
  readonly role: number;
  /** The signed-in user works in wards, not in villages. */
  readonly urban: boolean;
  readonly language: Language;
  /** The records were handed in for a decision. */
  readonly approval: boolean;
}

type Shown = string | number | null | undefined;

/** A column of a table, or a line of a card. */
export interface Column<Row> {
  title: string;
  /** A field by its name, or what is made of several. A card leaves out a line that is `undefined`. */
  value: (keyof Row & string) | ((record: Row, at: ListSituation) => Shown);
  show?: (at: ListSituation) => boolean;
  /** In a table: its share of the screen's width, 0.3 unless told. */
  width?: number;
  /** Draws the eye: a rejection, a danger. */
  warns?: true;
}

/** What a tap does. The first entry of a table that fits the record decides. */
export interface Tap<Row> {
  /** Fits these roles only, these levels only, these records only. */
  roles?: readonly number[];
  levels?: readonly number[];
  when?: (record: Row, at: ListSituation) => boolean;
  /** Says why nothing opens. */
  say?: string | ((record: Row, at: ListSituation) => string);
  /** Asks first, and opens after "OK". */
  ask?: string;
  /** `edit` opens the form for a decision where the records were handed in for one. */
  open?: 'edit' | 'view';
}

export interface Tab<Row> {
  title: string;
  /** Which of the loaded records stand under this tab; without it, all. */
  keep?: (record: Row) => boolean;
  /** Where they differ from those of the list. */
  columns?: readonly Column<Row>[];
  taps?: readonly Tap<Row>[];
  /** Also there when records were handed in for a decision. */
  forApproval?: true;
  /** The button for a new record stands here. */
  add?: true;
  /** Shows the records of a chosen period instead of the loaded ones. */
  period?: true;
}

export interface ListDeclaration<Row extends ListedRecord> {
  title: string;
  look: 'cards' | 'table';
  columns: readonly Column<Row>[];
  taps: readonly Tap<Row>[];
  tabs?: readonly Tab<Row>[];
  /** Names and villages are found in any case, numbers as they are typed. */
  search?: { anyCase?: readonly (keyof Row & string)[]; asTyped?: readonly (keyof Row & string)[] };
  /** Who may start a new record here; without it, everybody. */
  add?: (at: ListSituation) => boolean;
}
