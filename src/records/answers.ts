// Each answer of a record, as its three copies have it, and whose it is. What becomes of them, `corrections.ts` says.
import { withOnly } from '@/base/values';
import { isAadhaarNumber } from '@/server/aadhaar';
import { SENT } from '@/store/road';

import {
  isAlike,
  isAsItWas,
  isGroup,
  isLeft,
  isLeftAsWas,
  isNameOfId,
  isNothing,
  isNumberedThere,
  isOpen,
} from './alike';
import { isDecided } from './chain';
import { echoOf } from './compare';
import type { AnyRecord, RecordKind } from './kinds';
import { ofDecision, withoutDecision } from './rows';
import { rowsIn, sameRows, telling, type SameRow } from './sameRows';

/** Keys that describe the request, not the record. */
const fixedForAll = [
  ...['id', 'modeId', 'modeName', 'statusId', 'requestTypeId', 'priority', 'rejectReason'],
  ...['entryDate', 'createdBy', 'isWorkForOther', 'workForUserCode'],
];

export const isFixed = (kind: RecordKind, name: string) =>
  fixedForAll.includes(name) || !!kind.fixed?.includes(name);

/** When the server changed a record, and what it calls its status: an opened record takes them along as they were. */
export const ofServer = { test: (name: string) => name === 'modifiedOn' || ofDecision.test(name) };

/** The links of files. */
export const ofFiles = /(Url|Path|FileList|FileDetails)$/i;

/** What a server may write anew at each reading: a cipher, the link of a file, the days that have passed. */
export const writtenAnew = new RegExp(`aadha?ar|breached|${ofFiles.source}|^modifiedOn$`, 'i');

/**
 * In a record that she has opened: the request that her form would have made as it began. What still reads so is not
 * hers, though the server may write it otherwise, or her form has filled it in where nothing stood.
 */
export const BEGAN = '@began';

/** A record under the keys of its request. */
export const asRequest = (kind: RecordKind, record: AnyRecord): AnyRecord =>
  SENT in record ? record : echoOf(kind, record);

/** A record in its three copies, as each answer and each row of it has them, too. */
export interface Copies {
  /** As her form was opened with it, or as an earlier request of hers has left it since. */
  opened: AnyRecord;
  /** Her request. */
  hers: AnyRecord;
  /** As the server has it by now. */
  newest: AnyRecord;
}

/** Whether the newest copy is what waits on this phone, from another form of hers: of that nobody is asked. */
export const isOwn = ({ newest }: Copies): boolean => SENT in newest;

/** Whether a key tells the rows of these lists apart. Else a list is one answer, as one of plain numbers. */
const areApart = (key: string | undefined, lists: readonly unknown[]): key is string =>
  !!key &&
  lists.every((list) => {
    if (isNothing(list)) return true;
    if (!Array.isArray(list) || !list.every(isGroup)) return false;
    // A word can be corrected, and two rows may have the same.
    const numbers = list.flatMap((row) => (isNothing(row[key]) ? [] : Number(row[key])));
    return !numbers.some(Number.isNaN) && new Set(numbers).size === numbers.length;
  });

/** The rows of a list in all copies. */
export function rowsOfAll(kind: RecordKind, name: string, { opened, hers, newest }: Copies): SameRow[] {
  // What waits may tell of rows that were taken out.
  const there = (copy: AnyRecord) =>
    rowsIn(asRequest(kind, copy), name).filter((row) => row.isDeleted !== true);
  const began = rowsIn((opened[BEGAN] ?? {}) as AnyRecord, name);
  const lists = { hers: rowsIn(hers, name), opened: there(opened), began, newest: there(newest) };
  return sameRows(kind, kind.rows![name]!, lists);
}

/** A value without what was decided on the rows of a list: that is nobody's correction. */
export const bare = (value: unknown): unknown =>
  Array.isArray(value) ? value.map((row) => (isGroup(row) ? withoutDecision(row) : row)) : value;

/** One answer as each copy has it. A row of a list is one, too, where only some of them have it. */
export interface Answer {
  /** "mobNo"; in a list or a group "aprTaskList.workDone". A row itself has the name of its list. */
  name: string;
  /** The place of its row in the list, and what that is called: "homeVisitDetails/71". */
  row?: number;
  of?: string;
  /** Its row was decided on by itself, as a day of a plan: the server keeps that as it was then. */
  isSettled?: boolean;
  opened: unknown;
  hers: unknown;
  newest: unknown;
  isHers: boolean;
  /** It reads otherwise in her request, but her form may have worked that out. */
  isWritten?: boolean;
  isTheirs: boolean;
  /** The copy that she has opened tells it: what that lacks, nobody has changed for certain. */
  isSure: boolean;
  /** The newest copy tells it, too. */
  isTold: boolean;
}

/** Gives what is to stand, of the two that an answer has. */
type Take = (answer: Answer) => unknown;

/** What is at hand on the way through a record. */
interface Way {
  kind: RecordKind;
  copies: Copies;
  /** The copies under the keys of her request, and that as it was when her form began. */
  whole: Copies & { began?: AnyRecord };
  take: Take;
}

export const isWorkedOut = ({ workedOut = [] }: RecordKind, name: string): boolean =>
  workedOut.includes(name);

/** Whether she has changed a field of the record, or of a row, or may have: her form works some out. */
function changeOf(kind: RecordKind, name: string, { opened = {}, began, hers = {} }: SameRow) {
  const start = began && (name in began || !(name in opened)) ? { value: began[name] } : undefined;
  const isChanged = !isLeft(hers[name], opened[name], start);
  return { isHers: isChanged && !isWorkedOut(kind, name), isWritten: isChanged && isWorkedOut(kind, name) };
}

/** Whether somebody else has changed it. */
const isTheirs = (name: string, { opened = {}, newest = {} }: SameRow): boolean =>
  name in newest && !isNameOfId(name, newest) && !isAsItWas(bare(newest[name]), bare(opened[name]));

/** The fields of a row, or those that stand together under one name. */
function groupOf(
  { kind, copies, take }: Way,
  list: string,
  its: SameRow,
  at: Pick<Answer, 'row' | 'of' | 'isSettled'> = {},
): AnyRecord {
  const { opened = {}, hers = {}, newest = {} } = its;
  const fields = Object.entries(hers).map(([name, value]) => {
    const taken = take({
      ...at,
      name: `${list}.${name}`,
      opened: opened[name],
      hers: value,
      newest: name in newest ? newest[name] : value,
      ...changeOf(kind, name, its),
      isTheirs: isTheirs(name, its) && !writtenAnew.test(name),
      isSure: name in opened && !ofServer.test(name),
      isTold: name in newest,
    });
    return [name, kind.fixed?.includes(name) ? value : taken];
  });
  // A list may leave out what is blank: then only the newest has what somebody else has filled in.
  const filledIn = Object.entries(newest).filter(
    ([name, value]) => name !== 'id' && !(name in hers) && isOpen(opened[name]) && !isOpen(value),
  );
  // What was new has got its numbers there. Else a request that names none gets none.
  const numbers = [kind.rows?.[list], ...(!its.opened || SENT in copies.opened ? ['id'] : [])];
  const given = numbers.filter((one) => one && isNothing(hers[one]) && !isNothing(newest[one])) as string[];
  return { ...Object.fromEntries([...fields, ...filledIn]), ...withOnly(newest, given) };
}

/** Whether somebody has corrected a row. A list may leave out blanks, and a request what only the server tells. */
const isCorrected = ({ kind, copies }: Way, its: SameRow): boolean =>
  Object.keys((SENT in copies.opened ? its.opened : its.newest) ?? {}).some(
    (name) =>
      !isNumberedThere(name, its.opened?.[name]) &&
      !isWorkedOut(kind, name) &&
      !writtenAnew.test(name) &&
      isTheirs(name, its),
  );

/** The rows of a list, which the field `key` tells apart. */
function rowsOf(way: Way, name: string, key: string): AnyRecord[] {
  const { kind, copies, whole, take } = way;
  const rows = rowsOfAll(kind, name, copies);
  const entered = rows.filter((one) => one.hers);
  // A request that only adds rows, as a follow-up, leaves the earlier ones to the server.
  const addsOnly = entered.length > 0 && entered.every((one) => !one.opened && 'id' in one.hers!);
  const laid = rows.map((its, place): AnyRecord | undefined => {
    const { opened, began, hers, newest } = its;
    const row = place + 1;
    const answer = { name, row, opened, hers, newest, isSure: name in whole.opened, isTold: true };
    if (hers && newest) {
      const of = `${name}/${String(hers[key])}`;
      return groupOf(way, name, its, { row, of, isSettled: isDecided(newest) });
    }
    if (hers) {
      if (hers.isDeleted === true && !isNothing(hers[key]) && !isOwn(copies)) return undefined;
      const isLeftRow = [opened, began].some((one) => one && isLeftAsWas(telling(kind, key, hers), one));
      if (!take({ ...answer, isHers: !isLeftRow, isTheirs: !!opened })) return undefined;
      // Somebody has taken it out, and she has corrected it: the server is to have it anew.
      return opened && key === 'id' && !isOwn(copies) ? { ...hers, id: 0 } : hers;
    }
    const isOthers = !opened || !newest || (!addsOnly && isCorrected(way, its));
    const stays = take({ ...answer, isHers: !!opened && !addsOnly, isTheirs: isOthers });
    if (stays || !newest) return newest;
    return kind.keepsRows?.includes(name) ? { ...newest, isDeleted: true } : undefined;
  });
  // The rows stand as the server will list them, with her new ones last.
  const known = rows.findLastIndex((one) => one.hers && (one.opened ?? one.newest)) + 1;
  const added = laid.slice(known, entered.length);
  const inOrder = [...laid.slice(0, known), ...laid.slice(entered.length), ...added];
  return inOrder.flatMap<AnyRecord>((row) => row ?? []);
}

/** An Aadhaar number goes under two keys, as it was typed and as its cipher: who has changed one has changed both. */
const numbersIn = ({ aadhaar }: RecordKind): readonly string[] => (aadhaar ? [...aadhaar, 'aadharNo'] : []);

const hasNewNumber = ({ kind, whole }: Way): boolean =>
  numbersIn(kind).some(
    (name) =>
      name in whole.hers &&
      changeOf(kind, name, whole).isHers &&
      !(isAadhaarNumber(whole.opened.aadharNo) && isAlike(whole.hers[name], whole.opened.aadharNo)),
  );

/** Whether the server takes over what somebody has corrected in the record above. */
const isCopied = ({ needs = [] }: RecordKind, name: string): boolean =>
  needs.some(({ link, copies }) => name !== link && !!copies && name in copies);

/** What stands under one key of the record. */
function valueOf(way: Way, name: string): unknown {
  const { kind, whole, take } = way;
  const { opened, began, newest } = whole;
  const hers = whole.hers[name];
  if (isFixed(kind, name)) return hers;
  // Some lists tell less than the form has asked for.
  const [was, is] = [name in opened ? opened[name] : began?.[name], newest[name]];
  const key = kind.rows?.[name];
  if (name in newest && areApart(key, [hers, was, is])) return rowsOf(way, name, key);
  if (isGroup(hers) && isGroup(is)) {
    const atFirst = began?.[name] as AnyRecord | undefined;
    return groupOf(way, name, { opened: isGroup(was) ? was : {}, began: atFirst, hers, newest: is });
  }
  const isNumber = numbersIn(kind).includes(name);
  const answer = {
    name,
    hers,
    ...changeOf(kind, name, whole),
    ...(isNumber && { isHers: hasNewNumber(way) }),
    isSure: name in opened && !ofServer.test(name) && !isCopied(kind, name),
  };
  // Where the number stands there in the clear, it has no cipher that could tell.
  if (isNumber && isAadhaarNumber(newest.aadharNo)) {
    const [before, now] = [opened.aadharNo, newest.aadharNo];
    return take({ ...answer, opened: before, newest: now, isTheirs: !isAlike(now, before), isTold: true });
  }
  // A list may leave out what is blank: what neither copy tells was blank each time.
  const isLeftOut = !(name in opened) && is === undefined;
  return take({
    ...answer,
    opened: was,
    newest: name in newest ? is : hers,
    isTheirs: !isLeftOut && isTheirs(name, { opened: { [name]: was }, newest }),
    isSure: answer.isSure && !writtenAnew.test(name),
    isTold: name in newest,
  });
}

/** Goes through all answers of her request, and gives the record that is made of what `take` gives for each. */
export function through(kind: RecordKind, copies: Copies, take: Take): AnyRecord {
  const whole = {
    opened: asRequest(kind, copies.opened),
    began: copies.opened[BEGAN] as AnyRecord | undefined,
    hers: copies.hers,
    newest: asRequest(kind, copies.newest),
  };
  const way = { kind, copies, whole, take };
  return Object.fromEntries(Object.keys(copies.hers).map((name) => [name, valueOf(way, name)]));
}

/** All answers of a record, without making another of it. */
export function answersIn(kind: RecordKind, copies: Copies): Answer[] {
  const answers: Answer[] = [];
  through(kind, copies, (one) => (answers.push(one), one.hers ?? one.newest));
  return answers;
}
