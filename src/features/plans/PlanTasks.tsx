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
import { backWhenTurnedDown, useLateDecision } from '@/forms/deciding';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { isAt } from '@/lists/chain';
import { acting } from '@/records/acting';
import { isOfBlock } from '@/records/chain';
import { decide } from '@/records/decide';
import type { RecordKind } from '@/records/kinds';
import type { Outcome } from '@/records/save';
import { backToApproval } from '@/routes';
import { useStillHere } from '@/routes/useStillHere';

import { SupportDialog } from './SupportDialog';
import { TaskCard } from './TaskCard';
import { calculateNumberOfDaysSubmitted, comingMonth, isOver, isSameMonth, type Month } from './days';
import { decidedByBlock } from './decisions';
import { apr } from './kinds';
import type { WorkLists } from './pickLists';
import { taskDecision, type AprTask, type Plan, type TaskValues } from './plan';
import {
  asShown,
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

/** Whether each open month has its plan. The server names no year for them: they are the next ones. */
export const isAllPlanned = ({ months, planned }: PlanGiven): boolean =>
  months.every(({ id }) => planned.some((one) => isSameMonth(one, comingMonth(id))));

/** Why no plan can be made for this month. */
export function whyNotFor(month: Month, { months, planned, opened }: PlanGiven): string | undefined {
  if (!month.year) return text('Please select year');
  // A new plan begins in the current month, which may not be offered.
  if (!months.some(({ id }) => Number(id) === Number(month.monthId))) return text('Please select month');
  const isTooEarly = (monthId: unknown) => Number(month.year) > Number(comingMonth(monthId).year);
  if (!opened && months.every(({ id }) => isTooEarly(id)))
    return text('No month of the chosen year can be planned yet. Please choose another year.');
  // In December she picks next year for January's plan, and the month is still to be changed.
  if (!opened && isTooEarly(month.monthId)) return text('Please select month');
  return planned.some((one) => isSameMonth(one, month)) ? hasPlan : undefined;
}

const usePlan = () => useFormHand<Plan, PlanGiven>();

const taken: Outcome = { state: 'kept', message: '' };

/**
 * Puts the drafts of the chosen month into a new plan, without counting them as typed just now. Until she picks the
 * year they are those of the coming month: she would take them for lost.
 */
function useDrafts() {
  const { form } = useOpenForm();
  const { values, mode } = usePlan();
  const { monthId, aprTaskList: tasks } = values;
  const year = values.year || comingMonth(monthId).year;
  useEffect(() => {
    if (mode !== 'new' || !monthId) return undefined;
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

interface TaskDialogProps {
  /** The place of the task that is changed; left out, a new task is added. */
  place?: number;
  onClose: () => void;
}

function TaskDialog({ place, onClose }: TaskDialogProps) {
  const { values, given, mode, set } = usePlan();
  const { year, monthId, aprTaskList: tasks } = values;
  const { lists } = given;
  const edited = place === undefined ? undefined : tasks[place];

  // Only a new plan's tasks are kept one by one: those of an opened plan would turn up in the next new one.
  const keep = async (task: AprTask) => (mode === 'new' ? insertIntoLocalDb(task) : task);

  const start = edited ? valuesOfTask(edited) : startOfTask(values);

  const add = async (typed: TaskValues) => {
    const kept = await keep(newTask(typed, lists));
    set({ ...typed, aprTaskList: [...tasks, kept] });
    return taken;
  };

  const update = async (task: AprTask, typed: TaskValues) => {
    // A copied task becomes her own once she has changed it, and is kept like those that she added.
    const changed = await keep(editedTask(task, typed, lists));
    set({ ...selectedOf(typed), aprTaskList: tasks.map((one, at) => (at === place ? changed : one)) });
    return taken;
  };

  const remove = (task: AprTask) =>
    AppOkCancelAlert(t('Do you want to take this task out of the plan?'), () => {
      void dropDraft(task);
      set({ aprTaskList: tasks.filter((_, at) => at !== place) });
      onClose();
    });

  return (
    <FormDialog
      title={edited ? text('Edit Task') : text('Add Task')}
      form={taskForm}
      mode={edited ? 'edit' : 'new'}
      start={start}
      given={{ ...lists, year, monthId, edited }}
      button={edited ? text('Update') : text('Add')}
      // A task that the server has cannot be taken out of its plan.
      below={
        edited && !edited.id ? (
          <AppButton title={t('Remove Task')} kind="quiet" icon="trash-2" onPress={() => remove(edited)} />
        ) : null
      }
      onSubmit={(typed) => {
        const shown = asShown(typed, start, edited);
        return edited ? update(edited, shown) : add(shown);
      }}
      onClose={onClose}
    />
  );
}

/** Copies tasks of a Korvel Sathi into the plan. */
function CopyDialog({ onClose }: { onClose: () => void }) {
  const { values, given, set } = usePlan();
  const { year, monthId, aprTaskList: tasks } = values;
  const month = { year, monthId };
  const copy = (picked: AprTask[], working: Partial<Plan>) => {
    const copied = withinMonth(picked, month).map((task) => copiedTask(task, given.lists));
    set({ ...working, aprTaskList: [...tasks, ...copied] });
  };
  return (
    <SupportDialog month={month} years={given.years} months={given.months} onCopy={copy} onClose={onClose} />
  );
}

/** The tasks as cards that open for a change, with the buttons that add more. */
export function EditableTasks() {
  useLanguage();
  useDrafts();
  const { form } = useOpenForm();
  const { values, given, mode, role } = usePlan();
  const { year, monthId, aprTaskList: tasks } = values;
  const [dialog, setDialog] = useState<'add' | 'support' | number>();
  const close = () => setDialog(undefined);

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
      const plan = form.all();
      if (mode === 'new' && !plan.year) return AppOkAlert(t('Please select year'));
      const closed = whyClosed((plan.aprTaskList as AprTask[])[place]!);
      if (closed) AppOkAlert(t(closed));
      else setDialog(place);
    },
    [form, mode],
  );

  const button = (which: 'add' | 'support', title: string, icon: 'plus' | 'users') => (
    <AppButton title={title} kind="quiet" icon={icon} onPress={() => open(which)} style={styles.half} />
  );

  const isOpen = mode !== 'view';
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
          lists={given.lists}
          place={place}
          onPress={isOpen ? edit : undefined}
        />
      ))}
      {isOpen ? (
        <View style={styles.row}>
          {isOfBlock(role) ? button('support', t('Support Team'), 'users') : null}
          {button('add', t('Add Task'), 'plus')}
        </View>
      ) : null}
      {dialog === 'add' ? <TaskDialog onClose={close} /> : null}
      {typeof dialog === 'number' && tasks[dialog] ? <TaskDialog place={dialog} onClose={close} /> : null}
      {dialog === 'support' ? <CopyDialog onClose={close} /> : null}
    </View>
  );
}

/** The tasks as cards that are only read. With `decides`, the block's supervisors decide under each. */
export function FixedTasks({ decides }: { decides: boolean }) {
  useLanguage();
  const navigation = useNavigation();
  const ifStillHere = useStillHere();
  const { form } = useOpenForm();
  const { values, given, role } = usePlan();
  const { aprTaskList: tasks } = values;
  const isSending = useRef(false);

  const leave = ifStillHere(() => (acting().worker ? backToApproval() : navigation.goBack()));
  useLateDecision(apr, tasks, leave);

  const mark = (place: number, flags: Partial<AprTask>) =>
    form.set({ aprTaskList: tasks.map((one, at) => (at === place ? { ...one, ...flags } : one)) });

  const send = async (task: AprTask, place: number, approves: boolean) => {
    if (isSending.current || !given.opened) return;
    isSending.current = true;
    mark(place, { approvalStatus: approves, rejectStatus: !approves });
    const decision = { choice: approves ? 'approve' : 'reject', reason: '' } as const;
    const whose = { userName: given.opened.userName, ...task };
    const { state, message, afterRead } = await decide<object>(apr as RecordKind, whose, decision, {
      ...taskDecision(given.opened, approves),
      shown: null,
      afterRefusal: backWhenTurnedDown(),
    });
    if (state !== 'refused') {
      return AppOkAlert(message, leave);
    }
    isSending.current = false;
    mark(place, { approvalStatus: false, rejectStatus: false });
    AppOkAlert(message, ifStillHere(afterRead));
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
          <TaskCard task={task} lists={given.lists} place={place} />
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
