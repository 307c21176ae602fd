import { useMemo } from 'react';

import { t } from '@/base/texts';
import type { Marks } from '@/records/rows';
import { saveRecord, type Editor, type Outcome } from '@/records/save';
import { useHeldRecords } from '@/records/useRecords';

import { childVaccination } from './kinds';
import { redated, toBeRedated, type VaccinationRecord, type Vaccine } from './vaccination';

/** The save of the form and of the due lists: on the server, or on the phone. */
export const saveChildVaccinationData = (
  values: VaccinationRecord,
  opened?: Marks,
  editor?: Editor,
): Promise<Outcome> => saveRecord(childVaccination, values, opened, editor);

export const marksOf = (record: VaccinationRecord): Marks => ({
  sync_status: 1,
  ...(record as object),
  rowKey: Number(record.rowKey ?? record.id),
});

const withNetwork = { ...childVaccination, needsNetwork: () => true };

/** Gives a vaccine another date. That needs the network, unless the record itself still waits on the phone. */
export function saveDate(
  record: VaccinationRecord,
  vaccine: Vaccine,
  date: string,
  editor?: Editor,
): Promise<Outcome> {
  // Her dialog has begun with a date alone, which the record has under the same name for something else.
  if (editor) editor.begun = toBeRedated(record);
  return saveRecord(withNetwork, redated(record, vaccine, date), marksOf(record), editor);
}

/** Sends the new records of a session side by side, and ends when each has its answer. */
export async function saveAllChildData(
  records: readonly VaccinationRecord[],
  success: string,
): Promise<Outcome & { saved: VaccinationRecord[] }> {
  const answers = await Promise.all(
    records.map(async (child) => ({
      child,
      ...(await saveRecord(withNetwork, child)),
    })),
  );
  // A record without an answer waits on the phone: entered again, it would be there twice.
  const saved = answers.filter(({ state }) => state !== 'refused').map(({ child }) => child);
  const told = answers.filter(({ state }) => state !== 'sent');
  if (told.length === 0) return { state: 'sent', message: t(success), saved };
  const lines = [...new Set(told.map(({ message }) => message))].map((message) => {
    const names = told
      .filter((one) => one.message === message)
      .map(({ child }) => `${child.beneficiaryName} (${child.childId})`);
    return `${names.join(', ')}: ${message}`;
  });
  return { state: saved.length < records.length ? 'refused' : 'kept', message: lines.join('\n'), saved };
}

/** The records that wait on this phone. The server still calls their vaccines due. */
export function useUnsent(): readonly VaccinationRecord[] {
  const held = useHeldRecords(childVaccination);
  return useMemo(() => (held ?? []).filter(({ sync_status }) => sync_status === 0), [held]);
}
