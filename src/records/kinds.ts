import type { ScreenName } from '@/base/screens';
import { t } from '@/base/texts';
import { isBlank } from '@/base/values';
import type { ApiReply, ServerReply } from '@/server/api';
import type { ApprovalRequest } from '@/server/requests';
import type { UploadFields } from '@/server/uploadForm';
import type { EntityName } from '@/store/entities';
import type { Whose } from '@/store/road';

import type { RecordModeEntry } from './chain';

/** The `keptMessage` of kinds that do not say "Offline". */
export const insertedOrUpdated = (isEdit: boolean): string =>
  isEdit ? t('Record updated successfully') : t('Record inserted successfully');

/** A headline that names a number of the server's; nothing where it has not told one. */
export const numberLine = (title: string, number: unknown): string | undefined =>
  isBlank(number) || Number(number) === 0 ? undefined : `${title} ${number}`;

/** Any record, where its kind does not matter. */
export type AnyRecord = Record<string, unknown>;

/** Fields that name another record: whose it is. */
export const links = ['familyMbrId', 'familyId', 'ecId', 'pwId', 'childId', 'memberId'];

/** One value for all records of a kind, or a function that tells it of each. */
type ByRecord<Rec, Value> = Value | ((record: Rec) => Value);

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
  /**
   * The server adds none of these numbers itself: it gets all of them, and the other's list is read where one lacks.
   */
  takesAll?: true;
  /**
   * What a form copies from the other record when it is chosen, as the village of a family: each field with the one
   * that it comes from, or with the function by which the form reads it. A correction of the other is followed by what
   * waits, but for the values that she has changed.
   */
  copies?: Partial<Record<keyof Rec & string, string | ((owner: AnyRecord) => unknown)>>;
}

/** Records of another kind that would undo this one on the server if they came after it. */
export interface Ahead {
  kind: RecordKind;
  /** Whether that unsent record is one; `before` is the copy that it was made from, where it is an edit. */
  when(other: AnyRecord, before?: AnyRecord): boolean;
}

/** Records of another kind for which this one was entered. */
type Cause = Pick<Ahead, 'kind'> & { when(other: AnyRecord): boolean };

/** A kind that is listed once for every record of another, as the members of each family. */
export interface Each {
  kind: RecordKind;
  /** The id by which a parent's rows are requested; nothing where they need not be. */
  item(parent: AnyRecord): number | undefined;
  /** The column that holds this id in the rows. */
  column: string;
  /**
   * Makes the record of a parent for which the server gave no answer, from the row that the phone holds of it, if any:
   * for a kind in which every parent has a row. Where the parent's kind `changes` this one, all the worker's rows are
   * fetched.
   */
  unanswered?(parent: AnyRecord, held?: AnyRecord): AnyRecord;
}

/** What a worker reads on her phone of a decision. Unless told: the level that her record has reached. */
export interface Notice {
  title?: string;
  body?: string;
}

/** A file of a record. It is kept with the record and sent once the server has accepted that. */
export interface FileSlot<Rec> {
  /** The field of the form that holds the file. It is no part of the request. */
  field: keyof Rec & string;
  /** Names the file when it could not be sent: an English wording, marked with `text()`. */
  title: string;
  send(query: Query, form: FormData): Promise<ApiReply>;
  /** The fields of the upload, from the request and the server's reply to it. The file's type is added. */
  fields(saved: AnyRecord, userCode: string, mimeType: string): UploadFields;
  /** Ends the name of the file; "profile" unless told. */
  purpose?: string;
}

/** What an approver has read of a record, and how it stands by now. */
export interface Shown {
  /** The record as she has read it; nothing until her own save of it has been read. */
  record?: AnyRecord;
  isReadAnew: boolean;
  /** As she has saved it since, where it could not be read after that. */
  saved?: AnyRecord;
  /**
   * The record by now: it is requested, unless that was done `since` then. Fails where it does not tell, and gives
   * nothing where it has no such record any more. What `mayBeOlder` will do as it came within ten minutes, where
   * nothing newer comes.
   */
  now: (since?: number, mayBeOlder?: boolean) => Promise<AnyRecord | undefined>;
  /** Has the lists show it as it is by `now`: that is what she reads from then on. */
  renew: (now: AnyRecord) => void;
}

/** What differs in the approval of a kind, or on one screen that decides on it. */
export interface DecisionRules<Rec> {
  /**
   * The keys of the request beside `id`, `modeId`, `aprRemarks`, `aprStatusId` and `approverRoleId`, or in their
   * place. Unless told: `regNo`, `hashCode` and the member.
   */
  keys?(record: Rec): object;
  /** The server's method, where it is not `sendFormApproval`. */
  send?(query: Query, body: ApprovalRequest): Promise<ApiReply>;
  /** A rejection carries a fixed `remark`: no reason is asked for. */
  withoutReason?: boolean;
  /** What the approver reads after "OK", translated. */
  success?(approved: boolean, reply: ApiReply): string;
  /** Runs when she has read that the server did not take the decision: for a screen that then closes. */
  afterRefusal?(reply: ApiReply, approved: boolean): void;
  /** The record is saved first, and the decision is about what the server then has. */
  saveFirst?(roleId: number): boolean;
  /**
   * With `saveFirst`: the approver is told of the save, too, and the form closes even where the decision then fails.
   */
  tellsSave?: boolean;
  /** What the approver has read, where that is no whole record, as one day of a plan; null where nobody knows. */
  shown?: Shown | null;
  /** The roles that may decide, where not all approvers do. The others only read. */
  roles?: readonly number[];
  /** Which field names the member or family in the request; `familyMbrId` unless told. */
  member?: 'memberId';
  /** The code that approves, where it is not 14. */
  approveCode?: number;
  /** The remark that goes with a decision. Unless told: who approved, or the typed reason. */
  remark?(approved: boolean, reason: string, roleId: number): string;
  /** What the worker is told of the decision; null where she is told nothing. */
  notice?(record: Rec, approved: boolean): Notice | null;
}

/**
 * Everything that is a kind's own on the road that all records travel: from a form, over the phone, to the
 * server, and back into the lists. Forms, rules and lists stand beside it in the feature's folder.
 *
 * Most kinds say `title`, `called`, `entity`, `mode`, `form`, `save`, `list` and `identity`. The rest is for those
 * whose server or form differs; the headings say for what.
 */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- lists of kinds hold records of all types
export interface RecordKind<Rec extends object = any> {
  // ---- What it is ----

  /** What the Sync Data screen calls the kind: an English wording, marked with `text()`. */
  title: string;
  /** What one record is called in place of `title`, where the kind has several forms. */
  titleOf?: (record: Rec) => string | undefined;
  /** Names one record among others that wait: a woman, a month, a village. */
  called?: (record: Rec) => unknown;
  /** Its table on the phone: a line in `store/entities.ts`. */
  entity: EntityName;
  /** The list name that the rows of the older kinds carry in their column `name`. A new kind needs none. */
  listName?: string;
  /** The columns by which rows are looked up, beside those that every row has. */
  rowColumns?: (record: Rec) => AnyRecord;
  /** How the server and the approval hub know the kind: declared in the feature's `modes.ts`. */
  mode?: RecordModeEntry;
  /** Set by `defineServerKind`: the phone does not hold its list. */
  serverOnly?: true;

  // ---- Its form ----

  /** The screen with its form, which opens a record as `formData`: there a refused one is corrected. */
  form?: ByRecord<Rec, ScreenName>;
  /** What that screen is opened with to correct a request that waits, where `formData` alone is not enough. */
  reopened?: (request: Rec) => object;
  /** Why a request that waits cannot be corrected today, as after a month's last day for it. It goes as it stands. */
  closedToday?: () => string | undefined;

  // ---- The request of a save ----

  /** The method that saves one record: `api.user.saveFamilyReg`. */
  save?: (query: Query, body: Rec) => Promise<ApiReply>;
  /** In place of `save` for Sync Data and the background task, where their request is another. */
  upload?: (query: Query, body: Rec) => Promise<ApiReply>;
  /** In place of `save` and `upload` after `earlier` requests, answered or not, where it must know what they held. */
  saveAgain?: (query: Query, body: Rec, earlier: readonly Rec[]) => Promise<ApiReply>;
  /** The request, from the values of the form. It is made once, when the record is saved, and kept as it is. */
  body?: (values: Rec) => object;
  /** Fields with an Aadhaar number. Typed offline, it is encrypted just before the record is sent. */
  aadhaar?: readonly (keyof Rec & string)[];
  /** Tells an "OK" that saved nothing, as one that says "Record Already Exists". */
  refuses?: (reply: ServerReply) => boolean;
  /** Whether a save needs the network. Such a record waits on the phone only once its request went unanswered. */
  needsNetwork?: (values: Rec) => boolean;

  // ---- Its files ----

  files?: readonly FileSlot<Rec>[];

  // ---- What she reads after a save ----

  /** Replaces "Record inserted successfully", translated; `messageOf(reply)` gives the server's words. */
  success?: (record: Rec, reply: ApiReply) => string;
  /** A line above "Record inserted successfully", as the number that the server gave. */
  headline?: (record: Rec) => string | undefined;
  /** What she reads after a save without a network, translated, where that is not the usual text. */
  keptMessage?: (isEdit: boolean) => string | undefined;

  // ---- The server's list ----

  /** The method that lists the records of one worker, or of one record of another kind: see `each`. */
  list?: (query: Query, item: number) => Promise<ApiReply>;
  each?: Each;
  /** The method that lists all of a worker's records at once, for a supervisor who picks her: beside `each`. */
  listAll?: (query: Query) => Promise<ApiReply>;
  /** The list is requested with the signed-in user's code; its rows are the worker's all the same. */
  requestedAs?: 'user' | 'worker';
  /** The records of a reply, where they are not simply its list. */
  read?: (reply: ApiReply, parent: AnyRecord) => Rec[];
  /** The list counts whatever status comes with it, unless the server refuses. */
  anyStatus?: true;
  /** The server refuses the list where there are no records. */
  refusedIsEmpty?: true;
  /**
   * For a kind whose list names no worker: a record is hers whose other record it belongs to, the one of this kind that
   * has the value of `field` under the name `as`.
   */
  hersBy?: { kind: RecordKind; field: keyof Rec & string; as: string };
  /** Which records of the list are kept. */
  keep?: (record: Rec) => boolean;
  /**
   * For a kind whose records the server plans, to be filled in under the id that they have there: whether that has been
   * done with a listed one, by whomever.
   */
  isFilledIn?: (listed: Rec) => boolean;
  /** What she is asked, as an English wording, where somebody did so before hers was sent. */
  filledInMeanwhile?: (listed: Rec) => string;
  /** The list holds only some of the records: what is missing in it stays on the phone. */
  partial?: true;
  /** Names the part of the records that this list holds, as a quarter, where the kind has a list for each. */
  part?: string;
  /** Gives what the list leaves out of a record, where others copy that. */
  details?: (record: Rec) => Promise<ApiReply>;
  /** Its list tells only those whole that wait on this phone: what it lacks of the others is no blank. */
  wholeWhereWaiting?: true;
  /** Gives one record as the server has it, for a kind that is decided on and whose list is `partial`. */
  one?: (record: AnyRecord) => Promise<ApiReply>;

  // ---- Downloading that list, and its line on Sync Data ----

  /** Roles that fetch the list after sign-in, where not all do. */
  roles?: readonly number[];
  /** The records are about the signed-in user, not about each of her workers. */
  own?: true;
  /** Home does not wait for this list. That of a worker whom a supervisor picks comes when it is opened. */
  behindHome?: true;
  /** The kind's rank among those that are downloaded after all others, whichever feature they belong to. */
  late?: number;
  /** Roles whose Sync Data screen has a line for the kind even when nothing waits, where not all have one. */
  countedFor?: readonly number[];

  // ---- Other records: which are sent before it, and what changes with it ----

  needs?: readonly Need<Rec>[];
  /**
   * What a new record works out from that which it has copied of those, as the husband's name from that of the head.
   */
  fromCopied?: (record: Rec) => Partial<Rec>;
  /** Records that are sent before this one, which waits as long as one of them does. */
  after?: (record: Rec) => readonly Ahead[];
  /**
   * Records without which nobody would have entered this one, as the visit that found a pregnancy. It is sent without
   * them, too, so whoever deletes one of them is told of it.
   */
  dueTo?: (record: Rec) => readonly Cause[];
  /**
   * Names the woman, child or member whose records the server numbers in the order in which they come: those that were
   * entered first are sent first.
   */
  numberedBy?: keyof Rec & string;
  /**
   * Has the last word on a request, right before it goes: what follows from the worker's other records, as the number
   * of a visit. `look` gives these as the server has them by now, and nothing where that does not tell; `began` is the
   * request that her form would have made as it began.
   */
  amongOthers?: (
    request: Rec,
    look: () => Promise<readonly Rec[] | undefined>,
    began?: Partial<Rec>,
  ) => Promise<Rec>;
  /** Other kinds whose records the server changes when it takes this one: their lists are fetched afterwards. */
  changes?: (record: Rec) => readonly RecordKind[];
  /**
   * Brings up to date what else is kept of a worker's records, as the women who can be registered as
   * pregnant. It runs after records of this kind were kept, sent, listed or discarded, and reads them from
   * the phone as the signed-in user sees them. Where only `one` record changed, it comes with its `rowKey`: a save
   * waits for this, so look at that one alone.
   */
  also?: (whose: Whose, one?: AnyRecord) => Promise<void>;

  // ---- Two people at one record: an edit is laid over the server's newest copy ----

  /** Gives what the server lists under a key of its own, under the key that the request has for it. */
  echo?: (listed: Rec) => Partial<Rec>;
  /** Keys whose value the request sets itself: an edit that waited never takes them from the server's newest copy. */
  fixed?: readonly string[];
  /** Lists inside a record, each with the field that tells its rows apart: an edit is laid over them row by row. */
  rows?: Partial<Record<keyof Rec & string, string>>;
  /**
   * What each request works out anew, as an age or a total, also in rows: it tells nothing of what she has changed,
   * unless she has changed nothing else from which it could follow.
   */
  workedOut?: readonly string[];
  /**
   * The kind by which a request was made, where a record has several: what tells in one may tell nothing in another.
   */
  savedAs?: (request: Rec) => RecordKind<Rec>;
  /** Those of the `rows` in which the server keeps what a request leaves out: a row taken out goes as `isDeleted`. */
  keepsRows?: readonly (keyof Rec & string)[];
  /**
   * Answers that stand or fall together: one rules another in or out, or is worked out from it. Where two people have
   * each changed some of them, she is asked. The name of a list stands for which rows it has, "list.field" for a field
   * of them, and "list/key" for one row.
   */
  together?: readonly (readonly string[])[];
  /** Has the last word on an edit that was laid over the `newest` copy; `earlier` may have arrived before it. */
  overNewest?: (body: Rec, newest: Rec, earlier: readonly Rec[]) => Rec;

  /**
   * Fields that tell whose record it is, as a profile's: a post can get somebody else. Where one of them names another
   * by then, she is asked before a change that waited goes.
   */
  person?: readonly (keyof Rec & string)[];

  // ---- After a lost answer: how a record is found in the list, and whether it is sent again ----

  /**
   * Fields that tell a record from the worker's others, and that the server hands back as they were sent.
   * When a reply was lost, the record is looked for by them before it is sent again.
   */
  identity?: ByRecord<Rec, readonly (keyof Rec & string)[]>;
  /**
   * What no correction changes, as the sort where a list holds several: after a lost answer, a listed record in which
   * it is another is never taken for this one, however alike the rest.
   */
  sortOf?: (record: Rec) => unknown;
  /**
   * What a record is about, where a child or a member has several, as its vaccines: a listed one that has none of them
   * is not taken for this one, though it may be this one, corrected since.
   */
  parts?: (record: Rec) => readonly unknown[] | undefined;
  /** No correction takes a part out: without any of them, a listed record is another one for certain. */
  partsStay?: true;
  /** The server takes one record for each `identity`: a listed one that has it, and says the same, is the one sent. */
  single?: true;
  /** After a lost answer the record is sent again only when she says so, whatever the list shows. */
  asksFirst?: true;
  /** The server keeps one record, however often it is sent, as a month's report. */
  harmlessTwice?: true;

  // ---- Approval ----

  decision?: DecisionRules<Rec>;
  /** Keys that are filled in after the approval: a change of them alone takes none back. */
  afterApproval?: readonly string[];
  /**
   * A record of this kind that was rejected stays so, as a month's plan in whose place another is made. What she reads,
   * as an English wording, where a change was still waiting for it: that can only be deleted.
   */
  overOnceRejected?: string;
}

/** Declares a kind: `export const family = defineKind<Family>({ … })`, named in its feature's `index.ts`. */
export const defineKind = <Rec extends object>(kind: RecordKind<Rec>): RecordKind<Rec> => kind;

/**
 * Declares a kind whose list the screens load from the server. It is saved with a network; its table holds what is on
 * its way, and a `list` serves to find that again after a lost answer. Its `entity` names that table.
 */
export const defineServerKind = <Rec extends object>(kind: RecordKind<Rec>): RecordKind<Rec> => ({
  needsNetwork: () => true,
  serverOnly: true,
  roles: [],
  countedFor: [],
  ...kind,
});

/** Whether the server can give the rows of a kind again. Those of a kind without a list are never cleared. */
export const isListed = ({ list, serverOnly }: RecordKind): boolean => !!list || !!serverOnly;

/** The kind as it is requested where all of one worker's records are wanted in one request. */
export const asWhole = (kind: RecordKind): RecordKind =>
  kind.listAll ? { ...kind, list: kind.listAll, each: undefined, requestedAs: 'worker' } : kind;

/** The screen that opens a record; for a new one the kind is asked with an empty record. */
export const formOf = ({ form }: Pick<RecordKind, 'form'>, record: object = {}): ScreenName | undefined =>
  typeof form === 'function' ? form(record) : form;

export const identityOf = ({ identity = [] }: RecordKind, record: object): readonly string[] =>
  typeof identity === 'function' ? identity(record) : identity;
