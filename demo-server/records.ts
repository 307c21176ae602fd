import { fnDecryptLogin } from '@/base/cipher';
import { RecordMode } from '@/features/modes';
import {
  ApprovalLevel,
  approvers,
  isKorvelSathi,
  isPendingFor,
  RecordStatus,
  RoleId,
  type ChainFields,
  type RecordModeKey,
} from '@/records/chain';

import { Refusal, Reply, type Answer, type Call } from './calls';
import { kinds, periodOf, show, type Kind } from './kinds';
import { approvalStates } from './lists';
import { keepNotification } from './notifications';
import { numbers } from './people';
import { answersFor, findUser, maySee, userOf, workersOf, supervises } from './rights';
import { list, type Fields, type Row, type Store, type Value } from './store';

/** The kind under which a record is approved: surveys of the diarrhoea campaign have a row of their own. */
const hubKind = (kind: RecordModeKey, record: Fields): RecordModeKey =>
  kind === 'homeSurvey' && record.isDiarrhoeaCamp === true ? 'orsCampaign' : kind;

const isUrban = (user: Fields) => user.locationTypeId === 2;

/** Records go to the Korvel Sathi first; what she does not approve, or has entered for herself, goes to the block. */
function firstLevel(kind: RecordModeKey, owner: Fields): number {
  const first = approvers[RoleId.KORVEL_SATHI_RURAL];
  const decidesFirst = !isKorvelSathi(owner.roleId) && first?.rows.some((row) => row === kind);
  if (kind === 'apr' || kind === 'mpr' || decidesFirst) return ApprovalLevel.PendingKorvelSathi;
  return isUrban(owner) ? ApprovalLevel.PendingUcf : ApprovalLevel.ApprovedByKorvelSathi;
}

/** For each record, the highest id that an entry inside it ever had: that of a deleted one is not given again. */
const highest = new WeakMap<Store, Map<number, number>>();
/** For a store that is filled anew: otherwise the numbers run on into those of the next record. */
export const forgetHighest = (store: Store) => highest.delete(store);

/** Gives every entry of the lists inside a record an id of its own, and drops what the phone marked as deleted. */
export function numberRows(fields: Fields, id: number, store: Store): Fields {
  const lists = Object.entries(fields).filter(
    ([, value]) => Array.isArray(value) && typeof value[0] === 'object',
  );
  const ids = lists.flatMap(([, value]) => list(value).map((row) => Number(row?.id) || 0));
  const given = highest.get(store) ?? new Map<number, number>();
  let next = Math.max(id * 100, given.get(id) ?? 0, ...ids) + 1;
  const numbered = { ...fields };
  for (const [field, value] of lists) {
    const rows = list(value).filter((row) => row?.isDeleted !== true);
    numbered[field] = rows.map((row) => ({ ...row, id: Number(row?.id) || next++ }));
  }
  highest.set(store, given.set(id, next - 1));
  return numbered;
}

/** An Aadhaar number comes as its cipher. The lists give it in the clear beside that. */
function clearNumber({ encrAadharNo, aadharNo }: Fields, previous?: Row): Fields {
  const isKnown = aadharNo && encrAadharNo === previous?.encrAadharNo;
  const clear = !isKnown && fnDecryptLogin(String(encrAadharNo));
  return clear ? { aadharNo: clear } : {};
}

// A month comes as 5 or as "05".
const plain = (value: Value) => String(value).replace(/^0(?=\d$)/, '');

/** Stores a record for its owner, as new where it has no id yet, and lets it wait for approval. */
export function saveRecord(store: Store, key: RecordModeKey, body: Fields, owner: Row): Row {
  const kind: Kind = kinds[key] ?? { save: '' };
  if (!Number.isInteger(Number(body.id ?? 0))) throw new Refusal('The id is no number.', 'आईडी नंबर नहीं है।');
  if (!Object.values(body).some(Boolean)) throw new Refusal('The record is empty.', 'रिकॉर्ड खाली है।');
  const missing = kind.needs?.find((field) => !body[field]);
  if (missing) throw new Refusal(`"${missing}" is missing.`, `"${missing}" भरना ज़रूरी है।`);
  for (const [field, [other, by = 'id']] of Object.entries(kind.refers ?? {})) {
    const value = body[field];
    const number = Number(value);
    if (!value || store.all(other).some((row) => Number(row[by]) === number)) continue;
    throw new Refusal(
      `The server does not know "${field}" ${value}.`,
      `सर्वर पर "${field}" ${value} नहीं मिला।`,
    );
  }

  const own = store.all(key).filter((row) => row.userCode === owner.userCode);
  const same = own.find(
    (row) => kind.once?.every((field) => plain(row[field]) === plain(body[field])) && !kind.makesRoom?.(row),
  );
  const old = Number(body.id) ? own.find((row) => row.id === Number(body.id)) : undefined;
  if (Number(body.id) && !old) {
    throw new Refusal('This record is not on the server.', 'यह रिकॉर्ड सर्वर पर नहीं है।');
  }
  // A month's report is written bit by bit; of every other kind a second record is a mistake.
  const previous = old ?? (key === 'mpr' || same?.isPlanned ? same : undefined);
  if (same && same.id !== previous?.id) throw new Refusal('Record Already Exists', 'यह रिकॉर्ड पहले से है।');

  const now = new Date().toISOString();
  const id = previous?.id ?? store.nextId();
  const isNew = !previous || previous.isPlanned === true;
  const record: Row = Object.assign(
    numberRows(
      { ...previous, ...body, ...clearNumber(body, previous), ...kind.merge?.(body, previous) },
      id,
      store,
    ),
    {
      id,
      userCode: owner.userCode,
      modifiedOn: now,
      createdOn: previous?.createdOn ?? now,
      // A correction has an `entryDate` of its own.
      enteredOn: previous?.enteredOn ?? (body.entryDate || now),
      statusId: RecordStatus.InChain,
      approvedLevelId: firstLevel(key, owner),
      rejectReason: null,
      hashCode: key === 'family' ? null : `${key}-${id}`,
    },
  );
  // The numbers that the server gave once stay as they are.
  const numbers = kind.complete?.(record, store, isNew) ?? {};
  for (const field of ['regNo', 'familyMbrId', 'caseNo', 'grn']) {
    if (!isNew && previous?.[field] && field in numbers) numbers[field] = previous[field];
  }
  const saved = store.put(key, Object.assign(record, numbers));
  kind.after?.(saved, store, isNew ? undefined : previous);
  return store.get(key, saved.id) ?? saved;
}

export const recordsOf = (store: Store, key: RecordModeKey, user: Row): Row[] =>
  store.all(key).filter((row) => row.userCode === user.userCode && row.isPlanned !== true);

/** Answers a save. `also` does what only a phone's request brings about, and the data of the demo does not have. */
export const saveAnswer =
  (key: RecordModeKey, also?: (saved: Row, owner: Row, call: Call) => void): Answer =>
  (call) => {
    // The query names the user who saves; a supervisor's body names the worker. A record's owner never changes.
    const old = Number(call.body.id) ? call.store.get(key, call.body.id) : undefined;
    const owner = userOf(call, old?.userCode ?? (call.body.workForUserCode || call.query.userCode));
    const record = saveRecord(call.store, key, call.body, owner);
    also?.(record, owner, call);
    const reply = kinds[key]?.reply;
    const data = reply ? reply(record) : show(key, record, call);
    return new Reply({
      status: 'OK',
      message: 'Record saved successfully',
      messageHn: 'रिकॉर्ड सेव हो गया',
      ...(data === null ? {} : { data }),
    });
  };

/** Filters of the report lists; an empty list does not narrow. */
function matches(record: Fields, { query, body }: Call): boolean {
  const { fnYearId, monthId } = periodOf(record);
  const methods = [...list(record.ecRegConMethodList), ...list(record.ecTrackingConMethodList)];
  const isIn = (ids: Value, ...values: Value[]) => {
    const wanted = numbers(ids);
    return wanted.length === 0 || values.some((value) => wanted.includes(Number(value)));
  };
  return (
    isIn(body.approvedLevelIds, record.approvedLevelId) &&
    isIn(body.statusIds, record.statusId) &&
    isIn(body.financialYearIds, fnYearId) &&
    isIn(body.monthIds, monthId) &&
    isIn(body.conMethodIds, ...methods.map((method) => method.conMethodId)) &&
    (query.isPregnant !== 'true' || record.isPregnant === true)
  );
}

const listAnswer =
  (key: RecordModeKey): Answer =>
  (call) =>
    recordsOf(call.store, key, userOf(call, call.query.userCode))
      .filter((record) => matches(record, call))
      .map((record) => show(key, record, call));

/** A record that the caller may see. */
export function recordById(call: Call, key: RecordModeKey, id: Value): Row {
  const record = call.store.get(key, id);
  const owner = record && findUser(call.store, record.userCode);
  if (record && owner && maySee(call.user, owner)) return record;
  throw new Refusal('This record is not on the server.', 'यह रिकॉर्ड सर्वर पर नहीं है।');
}

const oneAnswer =
  (key: RecordModeKey): Answer =>
  (call) =>
    show(key, recordById(call, key, call.id), call);

/** Save, lists and details of every kind of record. */
export const recordAnswers = (): Record<string, Answer> =>
  Object.fromEntries(
    Object.entries(kinds).flatMap(([name, kind]) => {
      const key = name as RecordModeKey;
      const one = kind.one ? [[kind.one, oneAnswer(key)]] : [];
      return [
        [kind.save, saveAnswer(key)],
        ...one,
        ...(kind.lists ?? []).map((method) => [method, listAnswer(key)]),
      ];
    }),
  );

// Where each role's decision leads, and where it leaves its remark.
const steps: Record<number, { approved: (urban: boolean) => number; rejected: number; remark: string }> = {
  [RoleId.KORVEL_SATHI_RURAL]: firstStep(),
  [RoleId.KORVEL_SATHI_URBAN]: firstStep(),
  [RoleId.BAF]: lastStep(ApprovalLevel.RejectedByBaf, 'bttAprRemarks'),
  [RoleId.UCF]: lastStep(ApprovalLevel.RejectedByUcf, 'bttAprRemarks'),
  [RoleId.ANM]: lastStep(15, 'stateAprRemarks'),
};
function firstStep() {
  const approved = (urban: boolean) =>
    urban ? ApprovalLevel.PendingUcf : ApprovalLevel.ApprovedByKorvelSathi;
  return { approved, rejected: ApprovalLevel.RejectedByKorvelSathi, remark: 'ksAprRemarks' };
}
function lastStep(rejected: number, remark: string) {
  return { approved: () => ApprovalLevel.FullyApproved, rejected, remark };
}

/** The fields that a decision changes. */
export function decided(user: Fields, owner: Fields, aprStatusId: Value, aprRemarks: Value): Fields {
  const step = steps[Number(user.roleId)];
  if (!step || !answersFor(user, owner)) {
    throw new Refusal(
      'You may not decide on records of this user.',
      'आप इस कार्यकर्ता के रिकॉर्ड पर फ़ैसला नहीं कर सकतीं।',
    );
  }
  const remark = { [step.remark]: aprRemarks };
  if (Number(aprStatusId) === 13 || Number(aprStatusId) === 14) {
    const approvedLevelId = step.approved(isUrban(owner));
    const isLast = approvedLevelId === ApprovalLevel.FullyApproved;
    return { ...remark, approvedLevelId, statusId: isLast ? RecordStatus.Approved : RecordStatus.InChain };
  }
  if (Number(aprStatusId) !== 5) throw new Refusal('Approve or reject the record.', 'पहले मंज़ूर या नामंज़ूर चुनें।');
  if (!String(aprRemarks ?? '').trim()) {
    throw new Refusal('Give a reason for the rejection.', 'नामंज़ूर करने का कारण लिखें।');
  }
  return {
    ...remark,
    rejectReason: aprRemarks,
    approvedLevelId: step.rejected,
    statusId: RecordStatus.Rejected,
  };
}

const levelOf = ({ approvedLevelId }: Fields) => approvalStates.find(({ id }) => id === approvedLevelId);

/** The owner's bell tells how her record stands after a decision. */
export function tellOwner({ store, notify }: Call, key: RecordModeKey, record: Row): void {
  const owner = findUser(store, record.userCode);
  if (!owner) return;
  const body = key === 'family' ? `Family ${record.familyMbrId} of ${record.name}` : '';
  const { modeId, modeName } = RecordMode[key];
  keepNotification(store, owner, { title: levelOf(record)?.approvalState, body }, { modeId, modeName });
  notify(owner.id);
}

const alreadyDecided = () => new Refusal('Already decided.', 'इस पर पहले ही फ़ैसला हो चुका है।');

/** `user.sendFormApproval`: one decision on one record. */
export const decide: Answer = (call) => {
  const { store, user, body } = call;
  const modeId = Number(body.modeId);
  if (body.approverRoleId !== undefined && Number(body.approverRoleId) !== user.roleId) {
    throw new Refusal('The decision names another role than yours.', 'यह फ़ैसला आपके काम का नहीं है।');
  }
  if (modeId === RecordMode.familyDiseases.modeId) {
    // The checklist is part of the family's record, which waits for a decision of its own.
    const family = recordById(call, 'family', body.id);
    decided(user, findUser(store, family.userCode) ?? user, body.aprStatusId, body.aprRemarks);
    store.put('family', { ...family, diseasesStatusId: body.aprStatusId ?? null });
    return { id: family.id, familyMbrId: family.familyMbrId };
  }
  const key = (Object.keys(kinds) as RecordModeKey[]).find((one) => RecordMode[one].modeId === modeId);
  if (!key) throw new Refusal('This kind of record is not approved here.', 'यह रिकॉर्ड यहाँ से मंज़ूर नहीं होता।');

  let record: Row;
  const own = kinds[key]?.decide;
  if (own) {
    const changed = own(call);
    if (!changed) throw alreadyDecided();
    record = changed;
  } else {
    const old = recordById(call, key, body.id);
    const owner = findUser(store, old.userCode) ?? user;
    const change = decided(user, owner, body.aprStatusId, body.aprRemarks);
    if (!isPendingFor(Number(user.roleId), hubKind(key, old), old as ChainFields)) throw alreadyDecided();
    record = store.put(key, { ...old, ...change, modifiedOn: new Date().toISOString() });
  }
  const owner = findUser(store, record.userCode);
  const state = levelOf(record);
  // A month tells of itself, once all of it is decided.
  if (!own) tellOwner(call, key, record);
  return {
    id: record.id,
    regNo: record.regNo,
    userCode: record.userCode,
    clusterId: owner?.clusterId,
    statusId: record.statusId,
    approvedLevelId: record.approvedLevelId,
    approvalLevelState: state?.approvalState,
    approvalLevelStateHn: state?.approvalStateHn,
  };
};

/** `user.getAllServicesListStatusParams`: how many records there are, and how many wait at each level. */
export const countRecords: Answer = (call) => {
  const { store, query, body } = call;
  const subject = userOf(call, query.userCode);
  const clusters = numbers((body.location as Fields | undefined)?.clusterIds);
  const workers = workersOf(store, subject).filter(
    (worker) => clusters.length === 0 || worker === subject || clusters.includes(Number(worker.clusterId)),
  );
  const wanted = numbers(body.modes);

  // Asked about a Korvel Sathi, the block sees the records that she has entered as her own.
  const owners = supervises(call.user, subject) ? [subject] : workers;

  const counts: Fields = {};
  for (const [name, mode] of Object.entries(RecordMode)) {
    const key = name as RecordModeKey;
    // Visits of the diarrhoea campaign are counted with the home surveys.
    if (!mode.counts || (wanted.length > 0 && !wanted.includes(mode.modeId))) continue;
    const records =
      key === 'profile'
        ? workers.filter(
            (worker) => worker.roleId === RoleId.KORVEL_RURAL || worker.roleId === RoleId.KORVEL_URBAN,
          )
        : owners
            .flatMap((worker) => recordsOf(store, key, worker))
            .filter((row) => kinds[key]?.isCounted?.(row) ?? true);
    const status: Fields = { totalRecords: records.length };
    for (const [roleId, approver] of Object.entries(approvers)) {
      if (!approver) continue;
      const pending = records.filter((record) =>
        isPendingFor(Number(roleId), hubKind(key, record), record as ChainFields),
      ).length;
      status[approver.share] = { pending };
    }
    counts[mode.counts[0]] = { [mode.counts[1]]: status };
  }
  return counts;
};
