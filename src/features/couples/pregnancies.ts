import { DateHelper } from '@/base/dates';
import { sideBySide } from '@/base/sideBySide';
import { isRejected, type ChainFields } from '@/records/chain';
import type { AnyRecord } from '@/records/kinds';
import { signedInCode } from '@/records/lists';
import { readRecord, recordIn } from '@/records/rows';
import { api, dataOf } from '@/server/api';
import {
  ANCRepository,
  CommonPregnantRepository,
  DeliveryRepository,
  EcRepository,
  EcTrackRepository,
} from '@/store';
import { COMMON_PREGNANT_TABLE } from '@/store/names';
import {
  countRows,
  isPhoneKey,
  keysOfRecord,
  replaceServerCopies,
  serverIdsOf,
  visibleRows,
  type Whose,
} from '@/store/road';

const filled = (fields: AnyRecord): AnyRecord =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  );

const person = ({ dob, aadharNo, encrAadharNo }: AnyRecord) =>
  filled({ dob, aadharNo, encryptedaadharNo: encrAadharNo });

/**
 * The women of a worker who can be registered as pregnant: those whom the record of their couple or one of its
 * visits calls so. They are worked out from what the phone holds whenever one of these changes, so a visit that
 * is not sent yet counts, and one that is discarded does not. The newest visit wins; blanks never take a value away.
 * A visit counts only until her delivery or abortion; the mark of a couple is the server's to clear.
 * After a change of `one` couple, visit, delivery or abortion, only that woman is looked at.
 */
export async function findPregnancies(whose: Whose, one?: AnyRecord): Promise<void> {
  const { worker, user } = whose;
  const readAt = Date.now();
  const hers = one && (await keysOfRecord(EcRepository, Number(one.ecId || one.rowKey)));
  const covers = { userCode: worker, ...(hers && { id: hers }) };
  const [couples, visits, known] = await Promise.all([
    visibleRows(EcRepository, { ...covers, isPregnant: true }, user),
    visibleRows(EcTrackRepository, { userCode: worker, isPregnant: true, ...(hers && { ecId: hers }) }, user),
    visibleRows(CommonPregnantRepository, covers, user),
  ]);
  const byVisit = visits.map(({ json }) => ({ json, record: readRecord(json) ?? {} }));
  byVisit.sort(
    (first, other) => Number(first.record.visitNo ?? Infinity) - Number(other.record.visitNo ?? Infinity),
  );
  // A visit may name its couple by the key that the couple had before it was sent.
  const named = byVisit.map(({ record }) => Number(record.ecId));
  const ends = visits.length > 0 ? await endsOf(whose) : [];
  const numbered = await serverIdsOf(EcRepository, [...named, ...ends.map(({ ecId }) => ecId)]);
  const idOf = (key: number) => numbered.get(key) ?? key;
  const isOver = ({ ecId, visitDate }: AnyRecord) =>
    ends.some((ended) => idOf(ended.ecId) === idOf(Number(ecId)) && ended.on >= sortableDay(visitDate));
  const held = new Map(couples.map((row) => [row.rowKey, recordIn(row) ?? {}]));
  const unread = named.map(idOf).filter((id) => !held.has(id));

  const women = new Map<number, AnyRecord>();
  const add = (ecId: number, record: AnyRecord, visitNo: number, json: string) => {
    const { familyMbrId, regNo, caseNo, visitDate } = record;
    const told = filled({ familyId: familyMbrId, regNo, caseNo, visitNo, initialDate: visitDate });
    women.set(ecId, { initialDate: '', ...women.get(ecId), ...told, json });
  };
  for (const [ecId, record] of held) add(ecId, record, 0, JSON.stringify({ ...record, ecId }));
  for (const { json, record } of byVisit) {
    if (isOver(record)) continue;
    add(idOf(Number(record.ecId)), record, Number(record.visitNo) || 0, json);
  }
  for (const row of unread.length ? await visibleRows(EcRepository, { id: unread }, user) : []) {
    held.set(row.rowKey, recordIn(row) ?? {});
  }

  const before = new Map(known.map((row) => [row.rowKey, row]));
  const rows = [...women].map(([ecId, woman]): AnyRecord => {
    const { dob, aadharNo, encryptedaadharNo } = before.get(ecId) ?? ({} as AnyRecord);
    return {
      ...filled({ dob, aadharNo, encryptedaadharNo }),
      ...woman,
      ...person(held.get(ecId) ?? {}),
      id: ecId,
      ecId,
      name: COMMON_PREGNANT_TABLE,
      userCode: worker,
    };
  });
  // After the change of one record nothing is requested: a save does not wait for the server.
  if (!one) await loadMissing(rows, whose);
  // The sign-out has cleared her records, and none may come after it.
  if ((await signedInCode()) !== user) return;
  await replaceServerCopies(CommonPregnantRepository, covers, rows, readAt);
}

/** Whether a visit reports an abortion that stands: nobody has rejected it, or she has corrected it since. */
export const endsInAbortion = (
  visit: ChainFields & { isAborted?: unknown; sync_status?: number | null },
): boolean => visit.isAborted === true && (visit.sync_status === 0 || !isRejected(visit));

/** As "YYYY-MM-DD", days compare as their texts do. */
const sortableDay = (date: unknown) => DateHelper.formatToDateYYYYMMDD(date as string);

/** The women whose delivery or abortion the phone holds, sent or not, each with its day. */
async function endsOf({ worker, user }: Whose) {
  const [deliveries, visits] = await Promise.all([
    visibleRows(DeliveryRepository, { userCode: worker }, user),
    visibleRows(ANCRepository, { userCode: worker }, user),
  ]);
  const ends = [
    ...deliveries.map((row) => recordIn(row) ?? {}).map(({ ecId, deliveryDate: on }) => ({ ecId, on })),
    ...visits
      .map((row): AnyRecord => ({ ...recordIn(row), sync_status: row.sync_status }))
      .filter(endsInAbortion)
      .map(({ ecId, abortionDate, visitDate }) => ({ ecId, on: abortionDate || visitDate })),
  ];
  return ends.flatMap(({ ecId, on }) => (ecId && on ? [{ ecId: Number(ecId), on: sortableDay(on) }] : []));
}

/** Loads the women of whom the list of couples told nothing. */
async function loadMissing(women: AnyRecord[], whose: Whose): Promise<void> {
  const missing = women.filter(({ id, dob }) => !dob && !isPhoneKey(id));
  if (missing.length === 0) return;
  // While the list of couples is still to come, nothing is requested: it brings them all at once.
  const [couples] = await countRows([EcRepository], whose);
  if (!couples?.copies) return;
  await sideBySide(4, missing, async (woman) =>
    Object.assign(woman, person(dataOf(await api.user.getEcDetailsById(Number(woman.id))) ?? {})),
  );
}
