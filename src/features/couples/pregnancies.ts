import type { AnyRecord } from '@/records/kinds';
import { readRecord } from '@/records/rows';
import { api, dataOf } from '@/server/api';
import { CommonPregnantRepository, EcRepository, EcTrackRepository } from '@/store';
import { COMMON_PREGNANT_TABLE } from '@/store/names';
import { firstPhoneKey, replaceServerCopies, visibleRow, visibleRows } from '@/store/road';

const filled = (fields: AnyRecord): AnyRecord =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  );

const person = ({ dob, aadharNo, encrAadharNo }: AnyRecord) =>
  filled({ dob, aadharNo, encryptedaadharNo: encrAadharNo });

/**
 * The women of a worker who can be registered as pregnant: those whom the record of their couple or one of its
 * visits calls so. They are worked out from what the phone holds whenever one of the two changes, so a visit that
 * is not sent yet counts, and one that is discarded does not. The newest visit wins; blanks never take a value away.
 */
export async function findPregnancies(worker: string, user: string): Promise<void> {
  const readAt = Date.now();
  const pregnant = { userCode: worker, isPregnant: true };
  const [couples, visits, known] = await Promise.all([
    visibleRows(EcRepository, pregnant, user),
    visibleRows(EcTrackRepository, pregnant, user),
    CommonPregnantRepository.findRows({ userCode: worker }),
  ]);
  const women = new Map<number, AnyRecord>();
  const add = (ecId: number, record: AnyRecord, visitNo: number, json: string) => {
    const { familyMbrId, regNo, caseNo, visitDate } = record;
    const told = filled({ familyId: familyMbrId, regNo, caseNo, visitNo, initialDate: visitDate });
    women.set(ecId, { initialDate: '', ...women.get(ecId), ...told, json });
  };

  for (const { rowKey, json } of couples) {
    const record = readRecord(json) ?? {};
    add(rowKey, record, 0, JSON.stringify({ ...record, ecId: rowKey }));
    women.set(rowKey, { ...women.get(rowKey), ...person(record) });
  }
  const byVisit = visits.map(({ json }) => ({ json, record: readRecord(json) ?? {} }));
  byVisit.sort(
    (one, other) => Number(one.record.visitNo ?? Infinity) - Number(other.record.visitNo ?? Infinity),
  );
  for (const { json, record } of byVisit) {
    // The couple may have been sent since the visit was entered.
    const couple = await visibleRow(EcRepository, Number(record.ecId), user);
    const ecId = couple?.rowKey ?? Number(record.ecId);
    add(ecId, record, Number(record.visitNo) || 0, json);
    women.set(ecId, { ...women.get(ecId), ...person(readRecord(couple?.json ?? null) ?? {}) });
  }

  const rows = [...women].map(async ([ecId, woman]) => {
    const before = known.find(({ id }) => id === ecId);
    const { dob, aadharNo, encryptedaadharNo } = before ?? {};
    const kept = { ...filled({ dob, aadharNo, encryptedaadharNo }), ...woman };
    const isMissing = !('dob' in kept) && ecId < firstPhoneKey;
    const details = isMissing ? dataOf(await api.user.getEcDetailsById(ecId)) : undefined;
    return {
      ...kept,
      ...person(details ?? {}),
      id: ecId,
      ecId,
      name: COMMON_PREGNANT_TABLE,
      userCode: worker,
    };
  });
  await replaceServerCopies(CommonPregnantRepository, { userCode: worker }, await Promise.all(rows), readAt);
}
