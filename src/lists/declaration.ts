import type { Language, t } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import type { IconName } from '@/components/theme/Icon';
import type { ChainFields, Remarks } from '@/records/chain';
import type { ServerQuery } from '@/records/queries';

/** What any record of a list may tell, beside the fields of its kind. */
export interface ListedRecord extends ChainFields, Remarks {
  id?: number | string | null;
  /** Names the record on this phone, also while the server has no id for it. */
  rowKey?: number;
  /** 0 while the phone alone holds what the record shows. */
  sync_status?: number | null;
  /** Why the server refused the record. */
  refusal?: string;
  /** Why a supervisor had rejected the record that she has corrected here. */
  returnedFor?: string;
  /** The record that she has corrected here was rejected. */
  isReturned?: true;
  /** The record was sent, and no answer came. */
  unanswered?: true;
  /** A supervisor entered it for the worker. */
  isWorkForOther?: boolean | null;
}

/** What columns and taps may look at beside the record. */
export interface ListSituation {
  /** Role id of the signed-in user. */
  readonly role: number;
  /** Whether she works in a town, where places are wards, not villages. */
  readonly urban: boolean;
  readonly language: Language;
  /** Whether the list was opened for a decision on its records. */
  readonly approval: boolean;
  /** As the list declares it. */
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
  /** The column's share of the screen's width in a table; 0.28 unless told. */
  width?: number;
  /**
   * Keeps a column that names the record in view while the others of a table scroll away under it. Where no column says
   * so, the first stays. Together, such columns should leave half the screen free.
   */
  stays?: boolean;
  /** Draws the text in red, as a rejection, a danger or a count that waits. */
  warns?: boolean | ((record: Row) => boolean);
  /** The most lines that a table shows of the text, where it stands whole elsewhere. */
  lines?: number;
  /** Makes a card's line a status, which is green once this holds and orange until then. */
  isSettled?(record: Row): boolean;
  /** The mark under the row in place of a rejection and its reason: in sight wherever this column lies. */
  mark?(record: Row, at: ListSituation): string | undefined;
  /** An icon in place of a table's text, and of the row's arrow. */
  icon?(record: Row): IconName;
  /** What the icon is called while it is held or pointed at; the title unless told. */
  tooltip?: string;
  /** Makes the text a button of its own, beside the tap on the record. */
  press?(record: Row): void;
  /** The records whose text in a table is a button, where not all are. */
  canPress?(record: Row): boolean;
}

/** How a form is to open the record that was tapped. */
export type OpenMode = 'edit' | 'view' | 'approve';

/** What a tap does. The first entry of a table that fits the record decides. */
export interface Tap<Row> {
  /** The roles, the levels and the records that the entry fits; all unless told. */
  roles?: readonly number[];
  levels?: readonly number[];
  when?: (record: Row, at: ListSituation) => boolean;
  /** Says why nothing opens. */
  say?: string | ((record: Row, at: ListSituation) => string);
  /** Asks first, and opens after "OK". */
  ask?: string;
  /** In a list that was opened for a decision, `edit` opens for that. `approve` does so from any list. */
  open?: OpenMode;
}

export interface Tab<Row> {
  title: string;
  /** Which of the loaded records stand under this tab; without it, all. */
  keep?: (record: Row) => boolean;
  /** Columns that this tab does not have. */
  without?: readonly Column<Row>[];
  /** What taps do under this tab, where that differs from the rest of the list. */
  taps?: readonly Tap<Row>[];
  /** Whether the tab is also there when the list is opened for a decision. */
  forApproval?: boolean;
  /** No new record is started under this tab. */
  closed?: boolean;
  /** Shows the records of a chosen period instead of the loaded ones. */
  period?: boolean;
  /** Tabs within this one. Each narrows its records further; what it does not say is as here. */
  tabs?: readonly Tab<Row>[];
}

/** What columns show of a chosen id. The server's list names it; of a record that waits it is looked up. */
interface NamedById<Row> {
  id: (record: Row) => unknown;
  query: () => ServerQuery<readonly PickItem[]>;
  /** What the server's row would say of the choice; of none, the item is blank. */
  reads: (item: PickItem, translate: typeof t) => Partial<Row>;
}

export interface ListDeclaration<Row extends ListedRecord> {
  title: string;
  look: 'cards' | 'table';
  /** Which records belong to the list, where the kind holds others too. */
  keep?(record: Row, at: ListSituation): boolean;
  columns: readonly Column<Row>[];
  names?: readonly NamedById<Row>[];
  /** A role that no line is for opens nothing: its rows are no buttons. */
  taps: readonly Tap<Row>[];
  /** What the arrow of a card does, where it is something else than the card. */
  arrowTaps?: readonly Tap<Row>[];
  /** The block with her place of work stands under the title. */
  located?: boolean;
  /** A table without the column "S.No". */
  unnumbered?: boolean;
  tabs?: readonly Tab<Row>[];
  /** The records wait for the block from the first: one at the block's level was approved by nobody yet. */
  beginsWithBlock?: true;
  /** Roles that cannot start a new record, as they have nobody to choose for it. */
  closedTo?: readonly number[];
  /**
   * Names and villages are found in any case, numbers as they are typed. `shown`: whatever a row shows, too, or what it
   * shows under these titles.
   */
  search?: {
    anyCase?: readonly (keyof Row & string)[];
    asTyped?: readonly ((keyof Row & string) | ((record: Row) => string))[];
    shown?: true | readonly string[];
  };
}
