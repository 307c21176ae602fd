// What a save sends and how its reply is read, whether the record waited on the phone or not.
import { t, text } from '@/base/texts';
import { without } from '@/base/values';
import { encryptAadhaar, isAadhaarNumber } from '@/server/aadhaar';
import { fieldsOf, isOk, isRefused, withWords, type ApiReply } from '@/server/api';
import type { Whose } from '@/store/road';

import { isRejected, RecordStatus, remarkNames } from './chain';
import type { AnyRecord, RecordKind } from './kinds';

/** What the user is to be told. After `refused` the form stays open with what she typed, else it can close. */
export interface Outcome {
  /** Who has the record: the server, the phone until it can be sent, or neither. */
  state: 'sent' | 'kept' | 'refused';
  message: string;
  /** Names the record: who has left its form reads the message over another one. */
  called?: string;
  /** The record as the server gave it back. */
  record?: AnyRecord;
  /** The lines of the message that name files which stay on the phone, where there are any. */
  unsent?: readonly string[];
  /** After `refused`: the phone holds what was typed, and its request may have arrived. It is no draft any more. */
  isKept?: true;
  /** Something else has to be done first, or read. What she typed waits in its draft, also when she leaves. */
  staysInDraft?: true;
  /** Runs where she has left the form before the answer: the list in front of her then is the old one. */
  ifLeft?: () => void;
  /** Runs when she has read a refusal. */
  afterRead?: () => void;
}

/** It has not gone through, and the form stays open. */
export const refused = (message: string): Outcome => ({ state: 'refused', message });

/** The body that saves a worker's record. */
export function requestOf<Rec extends object>(kind: RecordKind<Rec>, values: Rec, { worker, user }: Whose) {
  const isForOther = worker !== user;
  const behalf = { isWorkForOther: isForOther, workForUserCode: isForOther ? worker : null };
  // A listed record may have these two keys without a value.
  const { modeId, modeName } = values as AnyRecord;
  const named = { modeId: modeId ?? kind.mode?.modeId, modeName: modeName ?? kind.mode?.modeName };
  const request = { ...values, ...named, ...behalf } as unknown as Rec;
  return (kind.body?.(request) as Rec | undefined) ?? request;
}

/**
 * The request as the server is to have it: without what approvers have remarked, and without a clear number in the
 * place of its cipher, where the kind sends none. The correction of a rejected record says that it waits again.
 */
export function asItGoes({ aadhaar = [] }: Pick<RecordKind, 'aadhaar'>, body: AnyRecord): AnyRecord {
  const isClear = !aadhaar.includes('encrAadharNo') && isAadhaarNumber(body.encrAadharNo);
  const request = without(body, [...remarkNames, ...(isClear ? ['encrAadharNo'] : [])]);
  if (!isRejected(request)) return request;
  return {
    ...without(request, ['approvedLevelId']),
    ...('statusId' in request && { statusId: RecordStatus.InChain }),
    ...('rejectReason' in request && { rejectReason: null }),
  };
}

export const notEncrypted = text('The Aadhaar number could not be encrypted. Try again later.');

/** Makes the body that is sent, its Aadhaar number encrypted; nothing where that fails, null where no answer came. */
export async function bodyToSend(kind: RecordKind, request: AnyRecord) {
  const body = { ...request };
  for (const field of kind.aadhaar ?? []) {
    if (!isAadhaarNumber(body[field])) continue;
    const cipher = await encryptAadhaar(String(body[field]));
    if (!cipher) return cipher as null | undefined;
    body[field] = cipher;
  }
  return asItGoes(kind, body);
}

/** Names the worker where somebody else saves for her: for a request that writes its keys out. */
export function onBehalf(request: object) {
  const { isWorkForOther, workForUserCode } = request as AnyRecord;
  return isWorkForOther ? { isWorkForOther, workForUserCode } : {};
}

/** The record as the server has it now; nothing unless the reply accepts it. */
export function acceptedRecord(kind: RecordKind, body: AnyRecord, reply: ApiReply): AnyRecord | undefined {
  const { data } = fieldsOf(reply);
  // A record of a downloaded list can be looked for there. Of any other the "OK" is all that may ever be known.
  const isBare = data === false || (!kind.serverOnly && (typeof data === 'number' || data === true));
  if (!isOk(reply) || isBare || kind.refuses?.(fieldsOf(reply))) return undefined;
  // Some replies hold the whole record, some a few of its numbers, in a list or not, some nothing.
  const [given] = Array.isArray(data) ? data : [data];
  // A save begins the approval anew.
  const accepted: AnyRecord = {
    ...without(body, ['approvedLevelId']),
    ...(typeof given === 'object' ? given : undefined),
  };
  accepted.id ||= body.id;
  return accepted;
}

/** Whether the server has said that it does not take the record. Any other failure leaves that open. */
export const isRefusal = (kind: RecordKind, reply: ApiReply): boolean =>
  isRefused(reply) || !!kind.refuses?.(fieldsOf(reply));

/** Stands in for an "OK" that was lost: the record was found on the server. */
const foundThere = (record: object): ApiReply => ({
  status: 'OK',
  message: 'Record inserted successfully',
  data: record,
});

export const savedMessage = <Rec extends object>(
  kind: RecordKind<Rec>,
  record: Rec,
  reply?: ApiReply,
): string => {
  const usual = t('Record inserted successfully');
  const told = kind.success?.(record, withWords(reply ?? foundThere(record), usual)) ?? usual;
  return [kind.headline?.(record), told].filter(Boolean).join('\n');
};
