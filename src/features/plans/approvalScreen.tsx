// The screen on which the tasks of plans, or of reports, are decided: one by one or all at once.
import { useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { APP_NAME, AppOkAlert, isAlertDue, showAlert } from '@/base/alerts';
import { t, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Sheet } from '@/components/frames/Sheet';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { useLateDecision } from '@/forms/deciding';
import type { FormDeclaration } from '@/forms/declaration';
import { useListSituation } from '@/lists/RecordList';
import { ToolsContext, type RowAction } from '@/lists/RowTools';
import { TabBar } from '@/lists/TabBar';
import { TableRows } from '@/lists/TableRows';
import { isAt } from '@/lists/chain';
import type { Column, ListDeclaration, ListedRecord } from '@/lists/declaration';
import { ApprovalLevel } from '@/records/chain';
import type { RecordKind, Shown } from '@/records/kinds';
import type { Outcome } from '@/records/save';
import { shownOfAll } from '@/records/shown';
import { useServerList } from '@/records/useServerQuery';
import { goHome } from '@/routes';

import { SelectHierarchy } from './SelectHierarchy';
import { asDay } from './days';
import {
  allIn,
  decidedByBlock,
  decideAll,
  entryIn,
  getAprApprovalData,
  rowsIn,
  updateTaskApproval,
  wholeBlock,
} from './decisions';
import { choiceIn, month as monthLine, newestFirst, reasonOf } from './monthCards';
import { MonthList, type Download } from './monthList';
import type { MonthRecord } from './plan';

/** A task, or a piece of additional work. */
export type Entry = ListedRecord & Record<string, unknown>;

interface EntryTable {
  title: string;
  /** The key under which a month holds the rows. */
  key: string;
  columns: (deciding: boolean) => readonly Column<Entry>[];
  /** Why a row that still has its buttons cannot be decided. */
  refuses?: (entry: Entry) => string | undefined;
  /** Decides at once, where no remark is asked for. */
  decide?: (entry: Entry, approves: boolean, shown: Shown) => Promise<Outcome>;
}

export interface Approving {
  kind: RecordKind;
  list: Pick<ListDeclaration<MonthRecord>, 'title' | 'columns' | 'search'>;
  viewTitle: string;
  decideTitle: string;
  /** The first table holds the tasks, which can be decided all at once. */
  tables: readonly [EntryTable, ...EntryTable[]];
  /** Puts the months in order until she refreshes the list. */
  order: (records: readonly MonthRecord[]) => MonthRecord[];
  /** Where the button stands that decides all tasks: under a month's card, or in its pop-up. */
  bulk: 'card' | 'popUp';
  /** Shows the month again after each decision. */
  reopens?: boolean;
  report: Download<MonthRecord>['link'];
}

const orNA = (value: unknown) => (value ? String(value) : t('NA'));

export const cell = (title: string, key: string, width?: number): Column<Entry> => ({
  title,
  width,
  value: (entry, { language }) => orNA((language === 'hi' && entry[`${key}Hn`]) || entry[key]),
});

export const dayCells: readonly Column<Entry>[] = [
  { title: text('Date'), value: ({ date }) => orNA(asDay(date as string)) },
  { title: text('Day'), value: ({ day }) => t(orNA(day)), width: 0.26 },
];

export const taskCells: readonly Column<Entry>[] = [
  ...dayCells,
  {
    title: text('Advance Work'),
    width: 0.34,
    value: ({ advncWorkName }) => orNA(advncWorkName),
  },
  cell(text('Work Details'), 'workDone', 0.45),
  {
    title: text('Place of Visit'),
    value({ placeVisitId, placeName }, { language, urban }) {
      const list = urban ? 'urbanVisitPlaceList' : 'visitPlaceList';
      return orNA((language === 'hi' && choiceIn(list, placeVisitId, language, placeName)) || placeName);
    },
  },
  cell(text('Other visit details'), 'otherVisit'),
];

const rejectedLevels = [
  ApprovalLevel.RejectedByKorvelSathi,
  ApprovalLevel.RejectedByBaf,
  ApprovalLevel.RejectedByUcf,
];

export const levelCell: Column<Entry> = {
  title: text('Approval Status'),
  width: 0.36,
  value: ({ approvedLevelId }, { levelText }) => (approvedLevelId ? levelText(approvedLevelId) : t('NA')),
  mark: (entry, { levelText }) =>
    isAt(rejectedLevels, entry)
      ? [levelText(entry.approvedLevelId), reasonOf(entry)].filter(Boolean).join(': ')
      : undefined,
};

export const monthLines: readonly Column<MonthRecord>[] = [
  { title: text('Id'), value: 'id' },
  { title: text('User Name'), value: 'userName' },
  { ...monthLine, title: text('Month Name') },
  { title: text('Year'), value: 'year' },
  {
    title: text('Approval Status'),
    value: ({ formStatus, formStatusHn, statusId }, { language, statusText }) =>
      (language === 'hi' && (formStatusHn || statusText(statusId))) || formStatus,
  },
];

const entriesOf = (month: object, { key }: EntryTable) => rowsIn(month, key) as readonly Entry[];

/** Says how much the month has beside its tasks that nobody has decided on: it stands under another tab. */
function stillWaiting(month: MonthRecord, [, ...others]: Approving['tables']): string | undefined {
  const waiting = others.map((table) => ({
    title: t(table.title),
    count: entriesOf(month, table).filter((entry) => !isAt(decidedByBlock, entry)).length,
  }));
  const lines = waiting.filter(({ count }) => count > 0);
  return lines.map((line) => t('Still waits for you under "{{title}}": {{count}}', line)).join('\n');
}

const remarksForm = (required?: string): FormDeclaration<{ remarks: string }> => ({
  name: 'remarks',
  fields: [
    {
      kind: 'text',
      name: 'remarks',
      label: text('Enter Remarks'),
      placeholder: text('Enter Remarks'),
      required,
    },
  ],
});
const approval = remarksForm();
const rejection = remarksForm(text('Please Enter Reject Reason'));

interface PopUpProps {
  approving: Approving;
  month: MonthRecord;
  deciding: boolean;
  onDecide: (month: MonthRecord, table: EntryTable, entry: Entry, approves: boolean) => void;
  onBulk: () => void;
  onClose: () => void;
}

function TasksPopUp({ approving, month, deciding, onDecide, onBulk, onClose }: PopUpProps) {
  const { tables, bulk } = approving;
  const at = useListSituation(false);
  const [table, setTable] = useState(tables[0]);
  const columns = useMemo(
    () => table.columns(deciding).filter(({ show }) => show?.(at) ?? true),
    [table, deciding, at],
  );
  const button = (approves: boolean): RowAction<ListedRecord> => ({
    icon: approves ? 'check' : 'x',
    name: approves ? text('Approve') : text('Reject'),
    show: (entry) => !isAt(decidedByBlock, entry),
    press: (entry) => onDecide(month, table, entry as Entry, approves),
  });
  return (
    <Sheet ownScroll tall title={t(deciding ? approving.decideTitle : approving.viewTitle)} onClose={onClose}>
      {tables.length > 1 ? <TabBar tabs={tables} open={table} onOpen={(tab) => setTable(tab)} /> : null}
      <ToolsContext value={{ actions: deciding ? [button(true), button(false)] : [] }}>
        <TableRows key={table.key} records={entriesOf(month, table)} columns={columns} at={at} />
      </ToolsContext>
      <View style={styles.buttons}>
        {deciding && bulk === 'popUp' && table === tables[0] ? (
          <AppButton title={t('Decide all tasks')} onPress={onBulk} style={styles.wide} />
        ) : null}
        <AppButton title={t('Close')} kind="quiet" onPress={onClose} style={styles.button} />
      </View>
    </Sheet>
  );
}

interface RemarkProps {
  kind: RecordKind;
  task: Entry;
  shown: Shown;
  approves: boolean;
  /** What she had typed before she had to read the task again. */
  typed: string;
  onTyped: (remarks: string) => void;
  onRefused: () => void;
  onDone: () => void;
  onClose: () => void;
}

/** Asks for the remark on a task, and decides it. */
function RemarkDialog(props: RemarkProps) {
  const { kind, task, shown, approves, typed, onTyped, onRefused, onDone, onClose } = props;
  useLateDecision(kind, task, () => {
    onTyped('');
    onClose();
    onDone();
  });
  return (
    <FormDialog
      title={approves ? text('Approval remarks') : text('Rejection remarks')}
      form={approves ? approval : rejection}
      start={{ remarks: typed }}
      given={undefined}
      button={text('Submit')}
      onSubmit={async ({ remarks }) => {
        const outcome = await updateTaskApproval(kind, task, approves, remarks, shown);
        onTyped(outcome.staysInDraft ? remarks : '');
        if (outcome.state === 'refused') onRefused();
        return outcome;
      }}
      onDone={onDone}
      onClose={onClose}
    />
  );
}

/** The months of the chosen area. A refreshed list has the newest on top, whatever the screen's own order is. */
function useMonthsOfArea({ kind, order }: Approving) {
  const [area, setArea] = useState(wholeBlock);
  const [isRefreshed, setRefreshed] = useState(false);
  const query = useMemo(() => getAprApprovalData(kind.mode!, area), [kind, area]);
  const source = useServerList(query);
  const shownMonth = useMemo(() => shownOfAll(source.records, query), [source.records, query]);
  const records = useMemo(
    // The server may list a month twice, so a row's key is its place.
    () => (isRefreshed ? newestFirst : order)(source.records).map((one, rowKey) => ({ ...one, rowKey })),
    [source.records, isRefreshed, order],
  );
  return {
    area,
    setArea,
    records,
    source,
    shownMonth,
    refresh() {
      setRefreshed(true);
      source.refresh();
    },
    showWholeBlock() {
      setArea(wholeBlock);
      setRefreshed(false);
    },
  };
}

export function ApprovalScreen({ approving }: { approving: Approving }) {
  const { kind, tables, bulk, reopens, report } = approving;
  useLanguage();
  const { area, setArea, records, source, shownMonth, refresh, showWholeBlock } = useMonthsOfArea(approving);
  const [open, setOpen] = useState<{ id: MonthRecord['id']; deciding: boolean }>();
  const [remarked, setRemarked] = useState<{ entry: Entry; shown: Shown; approves: boolean }>();
  const isSending = useRef(false);
  const [typed, setTyped] = useState<Readonly<Record<string, string>>>({});
  const list = useMemo<ListDeclaration<MonthRecord>>(
    () => ({ ...approving.list, look: 'cards', taps: [], arrowTaps: [{ open: 'edit' }] }),
    [approving],
  );
  const month = open && records.find(({ id }) => id === open.id);
  const show = ({ id }: MonthRecord, deciding = true) => setOpen({ id, deciding });

  const decided = () => {
    showWholeBlock();
    setOpen((before) => (reopens && before ? { id: before.id, deciding: false } : undefined));
  };

  const inSheet = month && [month, ...tables.flatMap((table) => entriesOf(month, table))];
  // What she types of another day meanwhile stays.
  useLateDecision(kind, remarked ? undefined : inSheet, decided);

  const send = async (request: () => Promise<Outcome>) => {
    if (isSending.current) return;
    isSending.current = true;
    const { state, message } = await request().finally(() => (isSending.current = false));
    if (state !== 'refused') decided();
    AppOkAlert(message);
  };

  const askBulk = (one: MonthRecord) => {
    // Her next press may answer a question: first she reads it.
    if (isAlertDue()) return;
    const all = (approves: boolean) => () =>
      void send(async () => {
        const shown = allIn(shownMonth(one as Entry), tables[0].key);
        const outcome = await decideAll(kind, one, entriesOf(one, tables[0]), approves, shown);
        const left = outcome.state === 'refused' ? undefined : stillWaiting(one, tables);
        return { ...outcome, message: [outcome.message, left].filter(Boolean).join('\n') };
      });
    showAlert({
      title: APP_NAME,
      message: t('Are you want to perform bulk Approval/Reject ?'),
      buttons: [
        { label: t('Cancel'), onPress: () => show(one) },
        { label: t('Reject all'), onPress: all(false) },
        { label: t('Approve all'), onPress: all(true) },
      ],
    });
  };

  const onDecide: PopUpProps['onDecide'] = (one, table, entry, approves) => {
    if (isAlertDue()) return;
    const refusal = table.refuses?.(entry);
    const shown = entryIn(shownMonth(one as Entry), table.key, entry);
    const whose = { userName: one.userName, ...entry };
    if (refusal) AppOkAlert(t(refusal));
    else if (table.decide) void send(() => table.decide!(whose, approves, shown));
    else setRemarked({ entry: whose, shown, approves });
  };

  // Why one day comes back is no remark on another.
  const decision = remarked ? `${remarked.entry.id}/${remarked.approves}` : '';
  return (
    <>
      <MonthList<MonthRecord>
        list={list}
        source={{ ...source, records, refresh }}
        onOpen={(one) => show(one)}
        onBack={goHome}
        actions={[
          { icon: 'eye', name: text('View'), press: (one) => show(one, false) },
          {
            icon: 'check-square',
            name: text('Approve/Reject'),
            press: bulk === 'card' ? askBulk : (one) => show(one),
          },
        ]}
        download={{ isReady: ({ formStatus }) => formStatus === 'Approved', link: report }}
      >
        <SelectHierarchy area={area} onChange={setArea} />
      </MonthList>
      {month ? (
        <TasksPopUp
          approving={approving}
          month={month}
          deciding={open.deciding}
          onDecide={onDecide}
          onBulk={() => askBulk(month)}
          onClose={() => setOpen(undefined)}
        />
      ) : null}
      {remarked ? (
        <RemarkDialog
          kind={kind}
          task={remarked.entry}
          shown={remarked.shown}
          typed={typed[decision] ?? ''}
          onTyped={(remarks) => setTyped({ [decision]: remarks })}
          approves={remarked.approves}
          // Somebody else may have decided the task meanwhile.
          onRefused={source.refresh}
          onDone={decided}
          onClose={() => setRemarked(undefined)}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: space.s, marginHorizontal: space.s, marginTop: space.s },
  button: { flex: 1 },
  wide: { flex: 2 },
});
