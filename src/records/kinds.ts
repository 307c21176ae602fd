import type { ScreenName } from '@/base/screens';
import type { ApiReply } from '@/server/api';
import type { EntityName } from '@/store/entities';

import type { RecordModeKey } from './chain';

/** Any record, where its kind does not matter. */
export type AnyRecord = Record<string, unknown>;

/** The user whom the server answers: the signed-in user, or the worker whose records are meant. */
interface Query {
  userCode: string;
}

/**
 * Another record that this one belongs to. While the phone alone knows that one, the field `link` holds its
 * `rowKey`: the other record is sent first, and then gives its numbers.
 */
export interface Need<Rec> {
  kind: RecordKind;
  link: keyof Rec & string;
  /** Fields of this record, each with the field of the other that it takes over; `link` itself among them. */
  takes: Partial<Record<keyof Rec & string, string>>;
}

/** A kind that is listed once for every record of another, as the members of each family. */
export interface Each {
  kind: RecordKind;
  /** What the server is asked for; nothing where it need not be asked. */
  item(parent: AnyRecord): number | undefined;
  /** The column that holds it in this kind's rows. */
  column: string;
}

/** What a worker reads on her phone of a decision. Unless told: the level that her record has reached. */
export interface Notice {
  title?: string;
  body?: string;
}

/** What is its own to the approval of a kind. */
export interface DecisionRules<Rec> {
  /** Which field names the member or family in the request; `familyMbrId` unless told. */
  member?: 'memberId';
  /** The code that approves, where it is not 14. */
  approveCode?: number;
  /** The remark that goes with a decision. Unless told: who approved, or the typed reason. */
  remark?(approved: boolean, reason: string, roleId: number): string;
  /** Null where the worker is not told of it. */
  notice?(record: Rec, approved: boolean): Notice | null;
}

/**
 * Everything that is a kind's own on the road that all records travel: from a form, over the phone, to the
 * server, and back into the lists. Forms, rules and lists stand beside it in the feature's folder.
 */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- lists of kinds hold records of all types
export interface RecordKind<Rec extends object = any> {
  /** What the Sync Data screen calls it: an English wording, marked with `text()`. */
  title: string;
  entity: EntityName;
  /** The list-name constant that its rows carry; flat lists have none. */
  listName?: string;
  /** Its line in the table of record modes, where it is approved. */
  mode?: RecordModeKey;

  /** The method that saves one record: `api.user.saveFamilyReg`. */
  save?: (query: Query, body: object) => Promise<ApiReply>;
  /** The method that lists the records of one worker, or of one record of another kind: see `each`. */
  list?: (query: Query, item: number) => Promise<ApiReply>;
  each?: Each;
  /** The records of a reply, where they are not simply its list. */
  read?: (reply: ApiReply, parent: AnyRecord) => Rec[];
  /** Its list counts whatever status comes with it, unless the server refuses. */
  anyStatus?: true;
  /** Which records of the list are kept. */
  keep?: (record: Rec) => boolean;
  /** The list holds only some of its records: what is missing in it stays on the phone. */
  partial?: true;

  /** The columns by which its rows are looked up, beside those that every row has. */
  columns?: (record: Rec) => AnyRecord;
  /** The request, from the values of the form. It is made once, when the record is saved, and kept as it is. */
  body?: (values: Rec) => object;
  /** Fields with an Aadhaar number. Typed offline, it is encrypted just before the record is sent. */
  aadhaar?: readonly (keyof Rec & string)[];
  needs?: readonly Need<Rec>[];
  /**
   * Names the woman or child whose records the server numbers in the order in which they come: those that were
   * entered first are sent first.
   */
  numberedBy?: keyof Rec & string;

  /**
   * Fields that tell a record from the worker's others, and that the server hands back as they were sent.
   * When a reply was lost, the record is looked for by them before it is sent again.
   */
  identity?: readonly (keyof Rec & string)[];
  /** The server keeps one of them, however often it is sent: a month's report. */
  harmlessTwice?: true;
  /** Names one record among others that wait: a woman, a month, a village. */
  called?: (record: Rec) => unknown;
  /** Stands above "Record inserted successfully", as the number that the server gave. */
  headline?: (record: Rec) => string | undefined;

  decision?: DecisionRules<Rec>;
  /** The screen with its form, which opens a record as `formData`: there a refused one is corrected. */
  form?: ScreenName;

  /**
   * Brings up to date what else is kept of a worker's records, as the women who can be registered as
   * pregnant. It runs after records of this kind were kept, sent, listed or discarded, and reads them from
   * the phone as the signed-in user sees them.
   */
  also?: (worker: string, user: string) => Promise<void>;

  /** Roles whose Sync Data screen counts it even when nothing waits, where not all do. */
  countedFor?: readonly number[];
  /** Roles that fetch it after sign-in, where not all do. */
  roles?: readonly number[];
  /** It is about the signed-in user, not about each of her workers. */
  own?: true;
  /** Its rank among the kinds that are downloaded after all others, whichever feature they belong to. */
  late?: number;
}

/** Declares a kind: `export const family = defineKind<Family>({ … })`, named in its feature's `index.ts`. */
export const defineKind = <Rec extends object>(kind: RecordKind<Rec>): RecordKind<Rec> => kind;
