import type { ListedRecord, ListSituation } from '@/lists/declaration';
import type { Worker } from '@/state';

/** Somebody in a supervisor's list. */
export type Person = Worker &
  ListedRecord & { approvalState?: string | null; approvalStateHn?: string | null };

/** The villages or wards that a worker looks after; nothing where she has none. */
export function placesOf({ villageList }: Worker, { urban, language }: ListSituation): string | undefined {
  const field = `${urban ? 'ward' : 'village'}Name`;
  const names = (villageList ?? []).map((place) =>
    language === 'hi' ? (place[`${field}Hn`] ?? place[field]) : place[field],
  );
  return names.filter(Boolean).join(', ') || undefined;
}

/** The cell of a place in the shown language. A missing Hindi name leaves it empty. */
export const placeName =
  (level: 'district' | 'block' | 'cluster', missing = '') =>
  (person: Person, { language }: ListSituation): string =>
    String(language === 'hi' ? (person[`${level}NameHn`] ?? '') : person[`${level}Name`] || missing);
