import { useEffect, useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { subscribe } from '@/base/events';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { SearchInput } from '@/components/fields/SearchInput';
import { Loader } from '@/components/frames/Loader';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import type { RecordKind } from '@/records/kinds';
import { isUrban } from '@/records/places';
import type { Records } from '@/records/useRecords';
import { goToSignIn } from '@/routes';
import { useIsRefused } from '@/server/session';
import { useAppSelector } from '@/state';
import { getApprovalStatusById, getServiceStatusById } from '@/state/labels';

import { CardRows } from './CardRows';
import { PeriodReport, type Report } from './PeriodReport';
import { SelectAll, ToolsContext, useTools } from './RowTools';
import { TabBar } from './TabBar';
import { TableRows } from './TableRows';
import { WaitingAbove } from './WaitingAbove';
import { WhileInFront } from './WhileInFront';
import type { ListDeclaration, ListedRecord, ListSituation, OpenMode } from './declaration';
import { lookUnder, nothingYet } from './texts';
import { useNewestRow } from './useNewestRow';
import { useOpenTab, type Turning } from './useOpenTab';
import { usePresses, type Opening } from './usePresses';
import { useShownRecords } from './useShownRecords';
import { useWaitingRows, type OnItsWay } from './useWaitingRows';

export type { OpenMode };

export interface RecordListProps<Row extends ListedRecord> extends Opening<Row>, Turning<Row> {
  list: ListDeclaration<Row>;
  /** As a rule `useRecords(kind)`. */
  source: Omit<Records<Row & object>, 'records'> & {
    records: readonly Row[];
    /** The kind of the rows, where the phone does not store their list. */
    kind?: RecordKind;
    /** Waits for rows that are newer than her last save; nothing where they are there. */
    renew?: () => Promise<unknown> | undefined;
  };
  /** The records of a worker that wait for a decision: they are shown in place of the source's. */
  handed?: readonly Row[];
  /** Whether the source itself holds what waits for a decision. */
  approval?: boolean;
  /** Starts a new record. Without this, the list has no button for one. */
  onAdd?: () => void;
  /** The text of the button that starts a record, where it is not "Add". */
  addText?: string;
  /** What stays in view under the rows, as the button for the ticked ones. */
  footer?: ReactNode;
  /** The first of these rows is in view when the list opens, as the next visit of a schedule. */
  startsAt?: (record: Row) => boolean;
  /** Finds the records of a period: `api.user.getFamilyListByIdNew`, or on the phone `{ byDate: 'visitDate' }`. */
  report?: Report<Row>;
  /** What else narrows the report, beside its period. */
  reportFilters?: ReactNode;
  onBack?: () => void;
  /** The text in place of the rows where the screen's own search or filter has left none. */
  emptyText?: string;
  /** What she should know above the rows, as which records the list leaves out. */
  hint?: string;
  /** The kind of which records wait on the phone, where the source does not name it. */
  onItsWay?: OnItsWay<Row>;
  /** What stands between the title and the list. */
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

/** A list of records. Under a form or another list it keeps its place. */
export function RecordList<Row extends ListedRecord>(props: RecordListProps<Row>) {
  const { list, source, handed, onAdd, report, selection, children } = props;
  const { t } = useLanguage();
  const { beginsWithBlock } = list;
  const anywhere = useListSituation(props.approval ?? handed !== undefined);
  const at = useMemo(() => ({ ...anywhere, beginsWithBlock }), [anywhere, beginsWithBlock]);
  const turned = useOpenTab(list, props, at);
  const { tabs, outer, inner, open, turnOuter, turnInner } = turned;
  const [typed, setTyped] = useState('');
  const [isLow, setLow] = useState(false);
  const { loading, problem, refresh } = source;
  const onItsWay = props.onItsWay ?? { kind: source.kind, isRow: true };
  const {
    rows: all,
    others,
    heldIn,
  } = useWaitingRows<Row>({ ...onItsWay, names: list.names }, handed ?? source.records, at.approval);
  const { records, columns, shown, elsewhere } = useShownRecords(list, all, turned, typed, at);
  const { isWaiting, stopWaiting, onNewest } = useNewestRow(all, handed ? undefined : source.renew);
  const presses = usePresses(list, props, open, at, { ...onItsWay, heldIn, onNewest });
  const tools = useTools(presses.actions, selection);
  // As a rule the server refuses a list that would be empty: its words stand where the rows would.
  const refusal = source.isRefused && !handed ? problem : undefined;
  const isIncomplete = !!problem && !handed && !refusal;

  // The keyboard takes half the screen: what she does not need now leaves the rest to what she finds.
  const isSearching = typed !== '' && !open?.period;
  const mayAdd = !at.approval && !list.closedTo?.includes(at.role) && !!onAdd;
  const canAdd = mayAdd && !open?.closed;
  const addText = props.addText ? t(props.addText) : t('Add');
  const emptyText = () => {
    if (isSearching) return elsewhere.length > 0 ? lookUnder(elsewhere) : undefined;
    if (props.emptyText !== undefined || shown.length > 0) return props.emptyText;
    const nothing = nothingYet({ tabs, outer, inner, records, mayAdd, canAdd, addText });
    return refusal ? `${refusal}\n\n${nothing}` : nothing;
  };
  const hasBar = tabs.length > 1 && !(isSearching && isLow && elsewhere.length === 0);
  const title = [t(list.title), !hasBar && open && t(open.title)].filter(Boolean).join(' · ');

  const Rows = list.look === 'cards' ? CardRows : TableRows;
  const { onPress, onArrow } = presses;
  const rows = { columns, at, unnumbered: list.unnumbered, onPress, onArrow };
  return (
    <View style={styles.screen} onLayout={({ nativeEvent }) => setLow(nativeEvent.layout.height < LOW)}>
      <ScreenHeader title={title} onBack={props.onBack} />
      {list.located && !isSearching ? <Datashow /> : null}
      {children}
      {onItsWay.kind && !at.approval ? <WaitingAbove kind={onItsWay.kind} records={others} /> : null}
      {hasBar && outer ? <TabBar tabs={tabs} open={outer} onOpen={turnOuter} /> : null}
      {outer?.tabs && inner ? <TabBar tabs={outer.tabs} open={inner} onOpen={turnInner} inner /> : null}
      {list.search && !open?.period ? (
        <SearchInput value={typed} onChangeText={setTyped} style={styles.search} />
      ) : null}
      {isIncomplete ? <Incomplete problem={problem} refresh={refresh} /> : null}
      {props.hint && records.length > 0 ? (
        <AppText preset="PARAGRAPH_2R_14" color="text" style={styles.aboveRows} tx={props.hint} />
      ) : null}
      {selection && !open?.period ? <SelectAll selection={selection} shown={shown} /> : null}
      <ToolsContext value={tools}>
        {open?.period && report ? (
          <PeriodReport report={report} held={records} filters={props.reportFilters}>
            {(found) =>
              found ? (
                <WhileInFront>
                  <Rows {...rows} records={found as Row[]} />
                </WhileInFront>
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
          <WhileInFront>
            <Rows
              // Another tab begins at its top, where the unsent records stand.
              key={open?.title}
              {...rows}
              records={shown}
              startsAt={props.startsAt}
              emptyText={emptyText()}
              loading={loading && !handed}
              failed={isIncomplete && records.length === 0}
              onRefresh={handed ? undefined : refresh}
            />
          </WhileInFront>
        )}
      </ToolsContext>
      {props.footer}
      <Loader loading={isWaiting} onLeave={stopWaiting} />
      {canAdd && !isSearching ? (
        <AppButton title={addText} icon="plus" onPress={onAdd} style={styles.add} />
      ) : null}
    </View>
  );
}

/** Says why a list did not come from the server. It loads again when the network returns, or at a press. */
function Incomplete({ problem, refresh }: { problem: string; refresh: () => void }) {
  const { t } = useLanguage();
  const isRefused = useIsRefused(useActing().user?.jwt);
  useEffect(() => subscribe('ONLINE_INITIATED', refresh), [refresh]);
  return (
    <View style={styles.problem} role="alert">
      <AppText preset="PARAGRAPH_2M_14" style={styles.problemText} tx={problem} />
      {isRefused ? (
        <AppButton title={t('Sign in')} kind="quiet" onPress={goToSignIn} />
      ) : (
        <AppButton title={t('Try again')} kind="quiet" onPress={refresh} />
      )}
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
  aboveRows: { paddingHorizontal: space.s, paddingVertical: space.xs, textAlign: 'center' },
  hint: { flexGrow: 1, paddingHorizontal: space.s, textAlign: 'center' },
  add: { margin: space.xs },
});
