// The tasks of a plan: to add to and to change, or to decide on.
import { useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { getMonthName } from '@/base/dates';
import { t, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { TickBox } from '@/components/fields/TickBox';
import type { PickItem } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { backWhenTurnedDown } from '@/forms/deciding';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { isAt } from '@/lists/chain';
import { acting } from '@/records/acting';
import { isOfBlock } from '@/records/chain';
import { decide } from '@/records/decide';
import type { RecordKind } from '@/records/kinds';
import type { Outcome } from '@/records/save';
import { backToApproval } from '@/routes';

import { SupportDialog } from './SupportDialog';
import { TaskCard } from './TaskCard';
import { calculateNumberOfDaysSubmitted, comingMonth, isOver, isSameMonth, type Month } from './days';
import { decidedByBlock } from './decisions';
import { apr } from './kinds';
import type { WorkLists } from './pickLists';
import { taskDecision, type AprTask, type Plan, type TaskValues } from './plan';
import {
  copiedTask,
  editedTask,
  newTask,
  selectedOf,
  startOfTask,
  taskForm,
  valuesOfTask,
  whyClosed,
} from './task';
import { draftsOf, dropDraft, insertIntoLocalDb, withDrafts, withinMonth } from './taskDrafts';

export interface PlanGiven {
  lists: WorkLists;
  years: readonly PickItem[];
  months: readonly PickItem[];
  /** The months for which no new plan is begun. */
  planned: readonly Month[];
  opened?: Plan;
}

export const hasPlan = text('This month has a plan already. Please open it from the list of plans.');

/** Whether each month that is open has its plan: the server names those that come next, without their year. */
export const isAllPlanned = ({ months, planned }: PlanGiven): boolean =>
  months.every(({ id }) => planned.some((one) => isSameMonth(one, comingMonth(id))));

/** Why no plan can be made for this month. */
export function whyNotFor(month: Month, { months, planned }: PlanGiven): string | undefined {
  if (!month.year) return text('Please select year');
  // A new plan begins in the current month, which may not be offered.
  if (!months.some(({ id }) => Number(id) === Number(month.monthId))) return text('Please select month');
  return planned.some((one) => isSameMonth(one, month)) ? hasPlan : undefined;
}

const usePlan = () => useFormHand<Plan, PlanGiven>();

const taken: Outcome = { state: 'kept', message: '' };

/** A new plan holds the drafts of the month that is chosen. They are nothing that she typed just now. */
function useDrafts() {
  const { form } = useOpenForm();
  const { values, mode } = usePlan();
  const { year, monthId, aprTaskList: tasks } = values;
  useEffect(() => {
    if (mode !== 'new' || !year || !monthId) return undefined;
    const within = withinMonth(tasks, { year, monthId });
    if (within !== tasks) {
      form.set({ aprTaskList: within });
      return undefined;
    }
    let isCurrent = true;
    draftsOf({ year, monthId }).then((drafts) => {
      const aprTaskList = withDrafts(tasks, drafts);
      if (isCurrent && aprTaskList !== tasks) form.set({ aprTaskList });
    }, console.warn);
    return () => {
      isCurrent = false;
    };
  }, [form, mode, year, monthId, tasks]);
}

export function EditableTasks() {
  useLanguage();
  useDrafts();
  const { form } = useOpenForm();
  const { values, given, mode, role, set } = usePlan();
  const { year, monthId, aprTaskList: tasks } = values;
  const { lists } = given;
  const [dialog, setDialog] = useState<'add' | 'support' | number>();
  const close = () => setDialog(undefined);
  const edited = typeof dialog === 'number' ? tasks[dialog] : undefined;

  const open = (which: 'add' | 'support') => {
    const refusal = whyNotFor({ year, monthId }, given);
    if (refusal) return AppOkAlert(t(refusal));
    if (tasks.length > 0 || !isOver({ year, monthId })) return setDialog(which);
    const month = `${t(getMonthName(String(monthId)))} ${year}`;
    AppOkCancelAlert(t('{{month}} is over. Do you want to plan it all the same?', { month }), () =>
      setDialog(which),
    );
  };

  const edit = useCallback(
    (place: number) => {
      const closed = whyClosed((form.all().aprTaskList as AprTask[])[place]!);
      if (closed) AppOkAlert(t(closed));
      else setDialog(place);
    },
    [form],
  );

  // An opened plan has its own draft: a task left behind here would stand in the next plan of its month.
  const keep = async (task: AprTask) => (mode === 'new' ? insertIntoLocalDb(task) : task);

  const add = async (typed: TaskValues) => {
    const kept = await keep(newTask(typed, lists));
    set({ ...typed, aprTaskList: [...tasks, kept] });
    return taken;
  };

  const update = async (task: AprTask, typed: TaskValues) => {
    // A copied task is hers once she has changed it: another month does not take it away.
    const changed = await keep(editedTask(task, typed, lists));
    set({ ...selectedOf(typed), aprTaskList: tasks.map((one, place) => (place === dialog ? changed : one)) });
    return taken;
  };

  const remove = (task: AprTask) =>
    AppOkCancelAlert(t('Do you want to take this task out of the plan?'), () => {
      void dropDraft(task);
      set({ aprTaskList: tasks.filter((_, place) => place !== dialog) });
      close();
    });

  const isOpen = mode !== 'view';
  const taskGiven = { ...lists, year, monthId, edited };
  return (
    <View style={styles.tasks}>
      <AppText
        color="text"
        preset="PARAGRAPH_2M_14"
        tx={`${t('No of days submitted')} : ${calculateNumberOfDaysSubmitted(tasks)}`}
      />
      {tasks.map((task, place) => (
        <TaskCard
          key={place}
          task={task}
          place={place}
          works={lists.works}
          places={lists.places}
          onPress={isOpen ? edit : undefined}
        />
      ))}
      {isOpen ? (
        <View style={styles.row}>
          {isOfBlock(role) ? (
            <AppButton
              title={t('Support Team')}
              kind="quiet"
              icon="users"
              onPress={() => open('support')}
              style={styles.half}
            />
          ) : null}
          <AppButton
            title={t('Add Task')}
            kind="quiet"
            icon="plus"
            onPress={() => open('add')}
            style={styles.half}
          />
        </View>
      ) : null}
      {dialog === 'add' || edited ? (
        <FormDialog
          title={edited ? text('Edit Task') : text('Add Task')}
          form={taskForm}
          mode={edited ? 'edit' : 'new'}
          start={edited ? valuesOfTask(edited) : startOfTask(values)}
          given={taskGiven}
          button={edited ? text('Update') : text('Add')}
          // What the server has stays in the plan.
          below={
            edited && !edited.id ? (
              <AppButton
                title={t('Remove Task')}
                kind="quiet"
                icon="trash-2"
                onPress={() => remove(edited)}
              />
            ) : null
          }
          onSubmit={(typed) => (edited ? update(edited, typed) : add(typed))}
          onClose={close}
        />
      ) : null}
      {dialog === 'support' ? (
        <SupportDialog
          month={{ year, monthId }}
          years={given.years}
          months={given.months}
          onCopy={(copied, working) =>
            set({
              ...working,
              aprTaskList: [
                ...tasks,
                ...withinMonth(copied, { year, monthId }).map((task) => copiedTask(task, lists)),
              ],
            })
          }
          onClose={close}
        />
      ) : null}
    </View>
  );
}

/** Cards that are only read. With `decides`, the block's supervisors decide under each. */
export function FixedTasks({ decides }: { decides: boolean }) {
  useLanguage();
  const navigation = useNavigation();
  const { form } = useOpenForm();
  const { values, given, role } = usePlan();
  const { aprTaskList: tasks } = values;
  const isSending = useRef(false);

  const mark = (place: number, flags: Partial<AprTask>) =>
    form.set({ aprTaskList: tasks.map((one, at) => (at === place ? { ...one, ...flags } : one)) });

  const send = async (task: AprTask, place: number, approves: boolean) => {
    if (isSending.current || !given.opened) return;
    isSending.current = true;
    mark(place, { approvalStatus: approves, rejectStatus: !approves });
    const decision = { choice: approves ? 'approve' : 'reject', reason: '' } as const;
    const { state, message, afterRead } = await decide<object>(apr as RecordKind, task, decision, {
      ...taskDecision(given.opened, approves),
      afterRefusal: backWhenTurnedDown(),
    });
    if (state !== 'refused') {
      return AppOkAlert(message, () => (acting().worker ? backToApproval() : navigation.goBack()));
    }
    isSending.current = false;
    mark(place, { approvalStatus: false, rejectStatus: false });
    AppOkAlert(message, afterRead);
  };

  const box = (task: AprTask, place: number, approves: boolean) =>
    task[approves ? 'rejectStatus' : 'approvalStatus'] ? null : (
      <TickBox
        label={approves ? t('Approve') : t('Reject')}
        refuses={!approves}
        checked={!!task[approves ? 'approvalStatus' : 'rejectStatus']}
        onChange={(ticked) => ticked && void send(task, place, approves)}
        style={styles.half}
      />
    );

  return (
    <View style={styles.tasks}>
      {tasks.map((task, place) => (
        <View key={place}>
          <TaskCard task={task} place={place} works={given.lists.works} places={given.lists.places} />
          {decides && isOfBlock(role) && !isAt(decidedByBlock, task) ? (
            <View style={styles.row}>
              {box(task, place, true)}
              {box(task, place, false)}
            </View>
          ) : null}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tasks: { width: '100%', marginTop: space.m, gap: space.s },
  row: { flexDirection: 'row', gap: space.s },
  half: { flex: 1 },
});
