import type { Language } from '@/base/texts';
import type { IconName } from '@/components/theme/Icon';
import type { ChainFields, Remarks } from '@/records/chain';

/** What any record of a list may tell, beside the fields of its kind. */
export interface ListedRecord extends ChainFields, Remarks {
  id?: number | string | null;
  /** Names the record on this phone, also while the server has no id for it. */
  rowKey?: number;
  /** 0 while the phone alone holds it. */
  sync_status?: number | null;
  /** Why the server refused it. */
  refusal?: string;
  /** Why the server's copy came back that she has corrected here. */
  returnedFor?: string;
  /** It was sent, and no answer came. */
  unanswered?: true;
  /** A supervisor entered it for the worker. */
  isWorkForOther?: boolean | null;
}

/** What columns and taps may look at beside the record. */
export interface ListSituation {
  /** Role id of the signed-in user. */
  readonly role: number;
  /** She works in wards, not in villages. */
  readonly urban: boolean;
  readonly language: Language;
  /** The records were handed in for a decision. */
  readonly approval: boolean;
  /** See the declaration of a list. */
  readonly beginsWithBlock?: true;
  /** The server's words for a `statusId` and for an `approvedLevelId`. */
  readonly statusText: (statusId: ChainFields['statusId']) => string;
  readonly levelText: (approvedLevelId: ChainFields['approvedLevelId']) => string;
}

/** A column of a table, or a line of a card. */
export interface Column<Row> {
  title: string;
  /** A field by its name, or what is made of several. A card leaves out a line that is `undefined`. */
  value:
    (keyof Row & string) | ((record: Row, at: ListSituation) => string | number | boolean | null | undefined);
  show?: (at: ListSituation) => boolean;
  /** In a table: its share of the screen's width, 0.28 unless told. */
  width?: number;
  /**
   * In a table: it names the record, and stays in view when the others scroll away under it. Where no column says
   * so, the first does. Together they take up to half the screen.
   */
  stays?: boolean;
  /** Draws the eye: a rejection, a danger, a count that waits. */
  warns?: boolean | ((record: Row) => boolean);
  /** On a card: a status, which is green once this holds and orange until then. */
  isSettled?(record: Row): boolean;
  /** What stands under the row, in sight wherever this column lies, in place of a rejection and its reason. */
  mark?(record: Row, at: ListSituation): string | undefined;
  /** In a table: drawn in place of the text, and of the row's arrow. */
  icon?(record: Row): IconName;
  /** What the icon is called while it is held or pointed at; the title unless told. */
  tooltip?: string;
  /** Makes the text a button of its own, beside the tap on the record. */
  press?(record: Row): void;
  /** In a table: the records for which it is a button, where not for all. */
  canPress?(record: Row): boolean;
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
  /** In a list that was opened for a decision, `edit` opens for that. `approve` does so from any list. */
  open?: 'edit' | 'view' | 'approve';
}

export interface Tab<Row> {
  title: string;
  /** Which of the loaded records stand under this tab; without it, all. */
  keep?: (record: Row) => boolean;
  /** Columns that this tab does not have. */
  without?: readonly Column<Row>[];
  /** Where taps do something else than in the rest of the list. */
  taps?: readonly Tap<Row>[];
  /** Also there when records were handed in for a decision. */
  forApproval?: boolean;
  /** New records are not started here. */
  closed?: boolean;
  /** Shows the records of a chosen period instead of the loaded ones. */
  period?: boolean;
  /** Tabs within this one. Each narrows its records further; what it does not say is as here. */
  tabs?: readonly Tab<Row>[];
}

export interface ListDeclaration<Row extends ListedRecord> {
  title: string;
  look: 'cards' | 'table';
  /** Which records are its own, where the kind holds others too. */
  keep?(record: Row, at: ListSituation): boolean;
  columns: readonly Column<Row>[];
  /** A role that no line is for opens nothing: its rows are no buttons. */
  taps: readonly Tap<Row>[];
  /** Where the arrow of a card does something else than the card. */
  arrowTaps?: readonly Tap<Row>[];
  /** The location block stands under the title. */
  located?: boolean;
  /** A table without the column "S.No". */
  unnumbered?: boolean;
  tabs?: readonly Tab<Row>[];
  /** Its records wait for the block from the first: there, nobody has approved them yet. */
  beginsWithBlock?: true;
  /** Roles that cannot start a new record, as they have nobody to choose for it. */
  closedTo?: readonly number[];
  /** Names and villages are found in any case, numbers as they are typed. `shown`: whatever a row shows, too. */
  search?: {
    anyCase?: readonly (keyof Row & string)[];
    asTyped?: readonly ((keyof Row & string) | ((record: Row) => string))[];
    shown?: true;
  };
}
