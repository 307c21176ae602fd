import { useIsFocused } from '@react-navigation/native';
import { useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { serverFile } from '@/base/fileTypes';
import { openWebLink } from '@/base/links';
import { t, text, useLanguage } from '@/base/texts';
import { eachOnce } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { Sheet } from '@/components/frames/Sheet';
import { DataShowNew } from '@/components/headers/Datashow';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';
import { space, tone } from '@/components/theme/look';
import { monthItem } from '@/forms/options';
import { CardRows } from '@/lists/CardRows';
import { useListSituation } from '@/lists/RecordList';
import type { Column } from '@/lists/declaration';
import { useWaitingRows, type OnItsWay } from '@/lists/useWaitingRows';
import { ofUser } from '@/records/acting';
import type { AnyRecord } from '@/records/kinds';
import { defineQuery, listFrom } from '@/records/queries';
import { problemAmong } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { goToStart, openScreen, returnTo, type ScreenProps } from '@/routes';
import { api } from '@/server/api';
import { useOnline } from '@/server/useOnline';
import { usePickList } from '@/state/pickLists';

import { isAhead, isSameDay, isSameMonth } from '../plans/days';
import { MonthList, SideBySide, useMonths } from '../plans/monthList';
import { monthItems, own, yearItems } from '../plans/pickLists';
import { isApproved, type Plan } from '../plans/plan';

import { notYet, planMonths, plannedTask, reportedTask, reportMonths, workCards } from './cards';
import { approvedPlans, mpr, reportsSoFar } from './kinds';
import { withReported } from './merging';
import { waitingOf, withWorkOfDay, type Report, type Task, type Work } from './report';

const none: readonly never[] = [];

const waitsFor = (report: AnyRecord, of: { task?: Task; work?: Work }) =>
  !!waitingOf([report as unknown as Report], of);

/** A day whose report waits is marked. Its row opens as ever: the form shows what waits. */
const daysThatWait: OnItsWay<Task> = {
  kind: mpr,
  isOf: (report, task) => waitsFor(report, { task }),
  opensRow: true,
};
const worksThatWait = (works: readonly Work[]): OnItsWay<Work> => ({
  kind: mpr,
  isOf: (report, work) => waitsFor(report, { work }),
  keep: (report) => works.some((work) => waitsFor(report, { work })),
  opensRow: true,
});

interface PopUpProps {
  tasks: readonly Task[];
  columns: readonly Column<Task>[];
  /** After a tap on a card's arrow the pop-up is still there when she comes back. */
  onOpen: (task: Task, byArrow: boolean) => void;
  onClose: () => void;
  button?: ReactNode;
  children?: ReactNode;
}

function ViewModelPopUp({ tasks, columns, onOpen, onClose, button, children }: PopUpProps) {
  const at = useListSituation(false);
  const shown = useMemo(() => columns.filter(({ show }) => show?.(at) ?? true), [columns, at]);
  const { rows, heldIn } = useWaitingRows(daysThatWait, tasks);
  const asItCame = (task: Task) => heldIn(task)?.row ?? task;
  if (!useIsFocused()) return null;
  return (
    <Sheet ownScroll tall title={t('MPR Tasks List')} onClose={onClose}>
      {children}
      <View style={styles.cards}>
        <CardRows
          records={rows}
          columns={shown}
          at={at}
          onPress={(task) => onOpen(asItCame(task), false)}
          onArrow={(task) => onOpen(asItCame(task), true)}
        />
      </View>
      <View style={styles.buttons}>
        {button}
        <AppButton title={t('Cancel')} kind="quiet" onPress={onClose} style={styles.button} />
      </View>
    </Sheet>
  );
}

// The server also lists plans of which only some tasks are decided: their days are counted here.
const listedPlans = { ...approvedPlans, keep: undefined };

const getMonthsListByyearNew = defineQuery(
  async (year: number) => monthItems(await listFrom(api.user.getMonthsByUserCode(year, ofUser()))),
  own,
);

const plansOfMonth = defineQuery(
  (year: number, monthId: number) =>
    listFrom<Plan>(api.user.getAprListByIdMonth({}, ofUser(), { monthId, year, isApproved: true })),
  own,
);

const tasksToReport = (tasks: readonly Task[], reports: readonly Report[]) => {
  const planned = tasks.map((task) => {
    const twins = tasks.filter((one) => isSameDay(one.date, task.date));
    return { ...task, isValidDate: isAhead(task.date), ...(twins.length > 1 && { twins }) };
  });
  return withReported(planned, reports);
};

/** The months of her plans, whose tasks are reported from here. */
export function MPRFormsListPage({ route }: ScreenProps<'MPRFormsListPage'>) {
  const { approval } = route.params ?? {};
  const { language } = useLanguage();
  const isOnline = useOnline();
  const held = useMonths(listedPlans);
  const years = yearItems(usePickList('monthsDetailsList'));
  const [{ year, monthId }, choose] = useState({ year: 0, monthId: 0 });
  const months = useServerQuery(year && getMonthsListByyearNew(year));
  const chosen = useServerQuery(monthId && plansOfMonth(year, monthId));
  const [openId, setOpen] = useState<Plan['id']>();
  // What the phone holds of her reports, until the newest have come.
  const [known, newest] = [useServerQuery(reportsSoFar(false)), useServerQuery(reportsSoFar(true))];
  const reports = (newest.answer ?? known.answer)?.reports ?? none;

  // Where the server does not answer, the phone's copies are narrowed to the chosen month.
  const ofYear = held.records.filter((plan) => sameId(plan.year, year));
  const records: readonly Plan[] = monthId
    ? (chosen.answer ?? ofYear.filter((plan) => isSameMonth(plan, { year, monthId })))
    : held.records;
  const choices = (items: readonly PickItem[]) =>
    items.map((item) => ({ id: Number(item.id), label: labelOf(item, language) }));
  const refresh = () => [held, months, chosen, newest].forEach((one) => one.refresh());
  const problem = problemAmong(held, ...(isOnline ? [chosen, months] : []));

  const plan = records.find(({ id }) => id === openId);
  const tasks = useMemo(() => plan && tasksToReport(plan.aprTaskList ?? [], reports), [plan, reports]);
  const report = (task: Task, byArrow: boolean) => {
    if (task.isValidDate) return AppOkAlert(t(notYet));
    if (!byArrow) setOpen(undefined);
    openScreen('MPRSCreenPage', { formData: task, approval, create: byArrow, history: false });
  };

  return (
    <>
      <MonthList
        list={planMonths}
        source={{ records, loading: held.loading || chosen.loading, ...problem, refresh }}
        onOpen={({ id }) => setOpen(id)}
        onAdd={approval ? undefined : () => openScreen('MPRSCreenPageNew')}
        addText={text('MPR Registration New Form')}
        onBack={goToStart}
        refreshes
        button={<AppButton title={t('MPR History')} onPress={() => openScreen('MPRFormListHistoryPage')} />}
      >
        <SideBySide
          left={
            <ChoiceField
              title={t('Year')}
              items={choices(years)}
              value={year || null}
              onChange={(id) => choose({ year: id, monthId: 0 })}
            />
          }
          right={
            <ChoiceField
              title={t('Month')}
              items={choices(months.answer ?? eachOnce(ofYear.map((one) => monthItem(one.monthId))))}
              value={monthId || null}
              onChange={(id) => choose({ year, monthId: id })}
            />
          }
        />
      </MonthList>
      {tasks ? (
        <ViewModelPopUp
          tasks={tasks}
          columns={plannedTask}
          onOpen={report}
          onClose={() => setOpen(undefined)}
        >
          <DataShowNew />
        </ViewModelPopUp>
      ) : null}
    </>
  );
}

async function openCaseStudy({ caseStudyURL }: Report) {
  const link = serverFile(caseStudyURL)?.uri;
  if (!link || !(await openWebLink(link))) AppOkAlert(t('The report could not be opened.'));
}

export function MPRFormListHistoryPage() {
  useLanguage();
  const source = useMonths(mpr);
  const [openId, setOpen] = useState<Report['id']>();
  const close = () => setOpen(undefined);
  const report = source.records.find(({ id }) => id === openId);

  const open = (one: Report) =>
    one.sync_status === 0 ? openScreen('MPRSCreenPageNew', { formData: one }) : setOpen(one.id);

  const correct = (of: Report) => (task: Task, byArrow: boolean) => {
    if (!byArrow) close();
    const how = byArrow ? { history: false, sId: of.statusId } : { history: true, stId: of.statusId };
    openScreen('MPRSCreenPage', { formData: withWorkOfDay(task, of), approval: false, ...how });
  };

  const showWork = (of: Report) => () => {
    close();
    openScreen('MPRFormListHistoryAdditionalPage', { formData: [of], history: false, sId: of.statusId });
  };

  return (
    <>
      <MonthList<Report>
        list={reportMonths}
        source={source}
        onOpen={open}
        download={{ isReady: isApproved, link: api.user.getMprReportData }}
        actions={[
          {
            icon: 'download',
            name: text('Download Case Study'),
            show: ({ caseStudyURL }) => !!caseStudyURL,
            press: (one) => void openCaseStudy(one),
          },
        ]}
      />
      {report ? (
        <ViewModelPopUp
          tasks={report.mprTaskModelList ?? []}
          columns={reportedTask}
          onOpen={correct(report)}
          onClose={close}
          button={
            <AppButton title={t('All Additional tasks')} onPress={showWork(report)} style={styles.wide} />
          }
        />
      ) : null}
    </>
  );
}

export function MPRFormListHistoryAdditionalPage({ route }: ScreenProps<'MPRFormListHistoryAdditionalPage'>) {
  const [handed] = route.params?.formData ?? [];
  const source = useMonths(mpr);
  // After a correction the phone's copy is newer than the one that was handed over.
  const report = source.records.find(({ id }) => id === handed?.id) ?? handed;
  const works = report?.mprAdditionalWorkModelList ?? none;
  const onItsWay = useMemo(() => worksThatWait(works), [works]);
  return (
    <MonthList
      list={workCards}
      source={{ ...source, records: works }}
      onItsWay={onItsWay}
      onOpen={(selectedItem) =>
        openScreen('MPRSCreenAdditionalPage', {
          formData: report && [report],
          approval: false,
          history: true,
          selectedItem,
        })
      }
      onBack={() => returnTo('MPRFormListHistoryPage')}
    />
  );
}

const styles = StyleSheet.create({
  cards: { flex: 1, backgroundColor: tone.ground },
  buttons: { flexDirection: 'row', gap: space.s, marginHorizontal: space.s, marginTop: space.s },
  button: { flex: 1 },
  wide: { flex: 2 },
});
