import { useCallback, useDeferredValue, useEffect, useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { subscribe } from '@/base/events';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { SearchInput } from '@/components/fields/SearchInput';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import type { RecordKind } from '@/records/kinds';
import { isUrban } from '@/records/places';
import type { Records } from '@/records/useRecords';
import { useAppSelector } from '@/state';
import { getApprovalStatusById, getServiceStatusById } from '@/state/labels';

import { CardRows } from './CardRows';
import { OnItsWay } from './OnItsWay';
import { PeriodReport, type Report } from './PeriodReport';
import { SelectAll, ToolsContext, useTools, type RowAction, type Selection } from './RowTools';
import { TabBar } from './TabBar';
import { TableRows } from './TableRows';
import { WhileInFront } from './WhileInFront';
import type { ListDeclaration, ListedRecord, ListSituation, Tab, Tap } from './declaration';
import { followTaps } from './taps';
import { columnsOf, find, textsOf } from './texts';

/** How a form is to open the record that was tapped. */
export type OpenMode = 'edit' | 'view' | 'approve';

export interface RecordListProps<Row extends ListedRecord> {
  list: ListDeclaration<Row>;
  /** As a rule `useRecords(kind)`. */
  source: Omit<Records<Row & object>, 'records'> & { records: readonly Row[] };
  /** The records of a worker that wait for a decision: they are shown in place of the source's. */
  handed?: readonly Row[];
  /** The source itself holds what waits for a decision. */
  approval?: boolean;
  onOpen: (record: Row, mode: OpenMode) => void;
  /** Where the arrow of a card opens a record in another way than the card. */
  onOpenByArrow?: (record: Row, mode: OpenMode) => void;
  /** Starts a new record. Without it there is no button for it. */
  onAdd?: () => void;
  /** The text of that button, where it is not "Add". */
  addText?: string;
  /** Buttons under each row. */
  actions?: readonly RowAction<Row>[];
  /** From `useSelection`: gives each row a tick box. */
  selection?: Selection<Row>;
  /** Stays in view under the rows, as the button for the ticked ones. */
  footer?: ReactNode;
  /** The tab that is open at first, where that is not the first one. */
  firstTab?: Tab<Row>;
  /** The first of these rows is in view when the list opens, as the next visit of a schedule. */
  startsAt?: (record: Row) => boolean;
  /** She has opened another tab: for lists that ask the server by it. */
  onTab?: (tab: Tab<Row>) => void;
  /** Finds the records of a period: `api.user.getFamilyListByIdNew`, or on the phone `{ byDate: 'visitDate' }`. */
  report?: Report<Row>;
  /** What else narrows the report, beside its period. */
  reportFilters?: ReactNode;
  onBack?: () => void;
  /** Stands in place of the rows where the screen's own search or filter has left none. */
  emptyText?: string;
  /** The kind whose unanswered records stand on top, where the rows are no records of it, or of another shape. */
  onItsWay?: RecordKind;
  /** Stands between the title and the list. */
  children?: ReactNode;
}

export function useListSituation(approval: boolean): ListSituation {
  const { language } = useLanguage();
  const { user } = useActing();
  const statuses = useAppSelector(({ master }) => master.formApprovalsList);
  const levels = useAppSelector(({ master }) => master.serviceApprovalsList);
  const role = user?.roleId ?? 0;
  const urban = isUrban(user);
  return useMemo(
    () => ({
      role,
      urban,
      language,
      approval,
      statusText: (id) => getApprovalStatusById(id, statuses, language),
      levelText: (id) => getServiceStatusById(id, levels, language),
    }),
    [role, urban, language, approval, statuses, levels],
  );
}

/** A list lower than this has a keyboard under it. */
const LOW = 480;

const within = <Row,>(outer: Tab<Row>, inner: Tab<Row>): Tab<Row> => ({
  ...outer,
  ...inner,
  keep: (record) => (outer.keep?.(record) ?? true) && (inner.keep?.(record) ?? true),
});

/** A list of records. Under a form or another list it keeps its place. */
export const RecordList = <Row extends ListedRecord>(props: RecordListProps<Row>) => (
  <WhileInFront>
    <List {...props} />
  </WhileInFront>
);

function List<Row extends ListedRecord>(props: RecordListProps<Row>) {
  const { list, source, handed, onOpen, onAdd, report, reportFilters, onBack, children } = props;
  const { t } = useLanguage();
  const { beginsWithBlock } = list;
  const anywhere = useListSituation(props.approval ?? handed !== undefined);
  const at = useMemo(() => ({ ...anywhere, beginsWithBlock }), [anywhere, beginsWithBlock]);
  const tabs = list.tabs?.filter((tab) => !at.approval || tab.forApproval) ?? [];
  const [outer, setOuter] = useState(props.firstTab ?? tabs[0]);
  const [chosenInner, setInner] = useState<Tab<Row>>();
  const inner = outer?.tabs?.find((tab) => tab === chosenInner) ?? outer?.tabs?.[0];
  const open = useMemo(() => (outer && inner ? within(outer, inner) : outer), [outer, inner]);
  const { selection, onOpenByArrow } = props;
  const tools = useTools(props.actions, selection);
  const turn = (set: (tab: Tab<Row>) => void) => (tab: Tab<Row>) => {
    set(tab);
    // Nothing is done to rows that she no longer sees.
    selection?.clear();
    props.onTab?.(tab);
  };
  const [typed, setTyped] = useState('');
  const [isLow, setLow] = useState(false);
  // Typing stays quick: the search filters the rows afterwards.
  const search = useDeferredValue(typed);

  const { records: loaded, loading, problem, refresh } = source;
  const all = handed ?? loaded;
  const records = useMemo(
    () => (list.keep ? all.filter((record) => list.keep?.(record, at)) : all),
    [all, list, at],
  );
  const isIncomplete = !!problem && !handed;
  // Loads again when the network returns.
  useEffect(
    () => (isIncomplete ? subscribe('ONLINE_INITIATED', refresh) : undefined),
    [isIncomplete, refresh],
  );
  const columns = useMemo(() => columnsOf(list, open, at), [list, open, at]);
  const texts = useMemo(() => textsOf(columns, at), [columns, at]);
  const shown = useMemo(() => {
    const kept = open?.keep ? records.filter(open.keep) : records;
    return list.search ? find(kept, list.search, search, texts) : kept;
  }, [records, open, list, search, texts]);

  const taps = open?.taps ?? list.taps;
  const follow = useCallback(
    (table: readonly Tap<Row>[], opens = onOpen) =>
      (record: Row) =>
        followTaps(table, record, at, opens),
    [at, onOpen],
  );
  const presses = useMemo(
    () => ({
      onPress: taps.some(({ roles }) => !roles || roles.includes(at.role)) ? follow(taps) : undefined,
      onArrow: list.arrowTaps && follow(list.arrowTaps, onOpenByArrow),
    }),
    [taps, list, at, follow, onOpenByArrow],
  );

  // The keyboard takes half the screen: what she does not need now leaves the rest to what she finds.
  const isSearching = typed !== '' && !open?.period;
  const mayAdd = !at.approval && !list.closedTo?.includes(at.role) && onAdd;
  const canAdd = mayAdd && !open?.closed;
  const addText = props.addText ? t(props.addText) : t('Add');
  const nothingYet = () => {
    const elsewhere = tabs.find((tab) => tab !== outer && !tab.period && records.some(tab.keep ?? Boolean));
    const openTab = tabs.find((tab) => !tab.closed && !tab.period);
    if (canAdd) return t('Nothing here yet. Press "{{button}}" to begin.', { button: addText });
    if (elsewhere) return t('Nothing here yet. Look under "{{tab}}".', { tab: t(elsewhere.title) });
    if (mayAdd && openTab)
      return t('Nothing here yet. New records are begun under "{{tab}}".', { tab: t(openTab.title) });
    return t('Nothing here yet.');
  };
  const hasBar = tabs.length > 1 && !(isSearching && isLow);
  const title = [t(list.title), !hasBar && open && t(open.title)].filter(Boolean).join(' · ');

  const Rows = list.look === 'cards' ? CardRows : TableRows;
  const rows = { columns, at, unnumbered: list.unnumbered, ...presses };
  return (
    <View style={styles.screen} onLayout={({ nativeEvent }) => setLow(nativeEvent.layout.height < LOW)}>
      <ScreenHeader title={title} onBack={onBack} />
      {list.located && !isSearching ? <Datashow /> : null}
      {children}
      {props.onItsWay ? <OnItsWay kind={props.onItsWay} /> : null}
      {hasBar && outer ? <TabBar tabs={tabs} open={outer} onOpen={turn(setOuter)} /> : null}
      {outer?.tabs && inner ? <TabBar tabs={outer.tabs} open={inner} onOpen={turn(setInner)} inner /> : null}
      {list.search && !open?.period ? (
        <SearchInput value={typed} onChangeText={setTyped} style={styles.search} />
      ) : null}
      {isIncomplete ? (
        <View style={styles.problem} role="alert">
          <AppText preset="PARAGRAPH_2M_14" style={styles.problemText} tx={problem} />
          <AppButton title={t('Try again')} kind="quiet" onPress={refresh} />
        </View>
      ) : null}
      {selection && !open?.period ? <SelectAll selection={selection} shown={shown} /> : null}
      <ToolsContext value={tools}>
        {open?.period && report ? (
          <PeriodReport report={report} held={records} filters={reportFilters}>
            {(found) =>
              found ? (
                <Rows {...rows} records={found as Row[]} />
              ) : (
                <AppText
                  preset="PARAGRAPH_2R_14"
                  color="text"
                  style={styles.hint}
                  tx={t('Choose a period to see its records.')}
                />
              )
            }
          </PeriodReport>
        ) : (
          <Rows
            // Another tab begins at its top, where the unsent records stand.
            key={open?.title}
            {...rows}
            records={shown}
            startsAt={props.startsAt}
            emptyText={
              isSearching ? undefined : (props.emptyText ?? (shown.length > 0 ? undefined : nothingYet()))
            }
            loading={loading && !handed}
            failed={isIncomplete && records.length === 0}
            onRefresh={handed ? undefined : refresh}
          />
        )}
      </ToolsContext>
      {props.footer}
      {canAdd && !isSearching ? (
        <AppButton title={addText} icon="plus" onPress={onAdd} style={styles.add} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  search: { margin: space.xs },
  problem: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: space.s,
    gap: space.s,
    backgroundColor: tone.waitingSoft,
  },
  problemText: { flex: 1, color: tone.waiting },
  hint: { flexGrow: 1, paddingHorizontal: space.s, textAlign: 'center' },
  add: { margin: space.xs },
});
