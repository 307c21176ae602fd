import { t } from '@/base/texts';
import { holding, searchedFor } from '@/base/values';
import { placeName } from '@/records/places';

import type { Column, ListDeclaration, ListedRecord, ListSituation, Tab } from './declaration';

export const columnsOf = <Row extends ListedRecord>(
  list: ListDeclaration<Row>,
  tab: Tab<Row> | undefined,
  at: ListSituation,
): Column<Row>[] =>
  list.columns.filter((column) => !tab?.without?.includes(column) && (!column.show || column.show(at)));

/** The text of one cell; nothing where there is none to show. */
function textOf<Row>(column: Column<Row>, record: Row, at: ListSituation): string | undefined {
  const value = typeof column.value === 'function' ? column.value(record, at) : record[column.value];
  if (typeof value === 'boolean') return value ? t('Yes') : t('No');
  return value === undefined ? undefined : String(value ?? '');
}

/** Gives the texts of a record, worked out when it is first drawn and then kept as long as the list stands. */
export function textsOf<Row extends object>(columns: readonly Column<Row>[], at: ListSituation) {
  const known = new WeakMap<Row, readonly (string | undefined)[]>();
  return (record: Row): readonly (string | undefined)[] => {
    const texts = known.get(record) ?? columns.map((column) => textOf(column, record, at));
    known.set(record, texts);
    return texts;
  };
}

/** The texts of a record in which a list also searches. */
export function searchedTexts<Row extends ListedRecord>(
  { search }: ListDeclaration<Row>,
  columns: readonly Column<Row>[],
  at: ListSituation,
) {
  const shown = search?.shown;
  return textsOf(Array.isArray(shown) ? columns.filter(({ title }) => shown.includes(title)) : columns, at);
}

export const isWarning = <Row>({ warns }: Pick<Column<Row>, 'warns'>, record: Row): boolean =>
  typeof warns === 'function' ? warns(record) : !!warns;

/** The records that hold what was typed: names in any case and both languages, numbers as they stand. */
export function find<Row extends ListedRecord>(
  records: readonly Row[],
  { anyCase = [], asTyped = [], shown }: NonNullable<ListDeclaration<Row>['search']>,
  search: string,
  texts?: (record: Row) => readonly (string | undefined)[],
): readonly Row[] {
  const typed = searchedFor(search);
  if (!typed) return records;
  const holds = holding(typed);
  // The list may show "villageNameHn" in place of "villageName".
  const names = anyCase.flatMap((field) => [field, `${field}Hn` as typeof field]);
  const places = (['village', 'ward'] as const).filter((kind) =>
    anyCase.some((one) => one === `${kind}Name`),
  );
  return records.filter(
    (record) =>
      names.some((field) => holds(String(record[field] ?? ''))) ||
      places.some((kind) => holds(placeName(record, kind, 'hi'))) ||
      asTyped.some((field) =>
        String((typeof field === 'function' ? field(record) : record[field]) ?? '').includes(typed),
      ) ||
      (shown && texts?.(record).some((one) => one !== undefined && holds(one))),
  );
}

/** Tells a record from the others of its list. */
export const keyOf = ({ rowKey, id }: ListedRecord, place: number): string =>
  String(rowKey ?? (id || `-${place}`));

/** What stands in place of the rows where a search has found its records under other tabs alone. */
export const lookUnder = <Row>(tabs: readonly Tab<Row>[]): string =>
  t('Nothing found here. Look under "{{tab}}".', { tab: tabs.map(({ title }) => t(title)).join(' / ') });

/** Whether a record stands under a tab, or under one of those within it. */
const holdsUnder =
  <Row>({ keep, tabs }: Tab<Row>) =>
  (record: Row): boolean =>
    (keep?.(record) ?? true) && (!tabs || tabs.some((inner) => !inner.period && holdsUnder(inner)(record)));

interface OpenTabs<Row> {
  tabs: readonly Tab<Row>[];
  /** The open tab, and the one that is open within it. */
  outer?: Tab<Row>;
  inner?: Tab<Row>;
}

/** The tabs other than the open one that hold some of these records, first those beside the inner one. */
export function tabsWith<Row>({ tabs, outer, inner }: OpenTabs<Row>, records: readonly Row[]): Tab<Row>[] {
  const holds = (kept: readonly Row[]) => (tab: Tab<Row>) => !tab.period && kept.some(holdsUnder(tab));
  const within = (outer?.tabs ?? []).filter((tab) => tab !== inner);
  return [
    ...within.filter(holds(outer?.keep ? records.filter(outer.keep) : records)),
    ...tabs.filter((tab) => tab !== outer).filter(holds(records)),
  ];
}

interface Emptiness<Row> extends OpenTabs<Row> {
  records: readonly Row[];
  /** Whether she may begin a record in this list, and whether she can under the open tab. */
  mayAdd: boolean;
  canAdd: boolean;
  addText: string;
}

/** What stands in place of the rows where there are none: how to begin one, or where to look. */
export function nothingYet<Row>({ records, mayAdd, canAdd, addText, ...open }: Emptiness<Row>): string {
  if (canAdd) return t('Nothing here yet. Press "{{button}}" to begin.', { button: addText });
  const [elsewhere] = tabsWith(open, records);
  if (elsewhere) return t('Nothing here yet. Look under "{{tab}}".', { tab: t(elsewhere.title) });
  const openTab = open.tabs.find((tab) => !tab.closed && !tab.period);
  if (mayAdd && openTab)
    return t('Nothing here yet. New records are begun under "{{tab}}".', { tab: t(openTab.title) });
  return t('Nothing here yet.');
}
