import { useNavigation } from '@react-navigation/native';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { t, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { sameId } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { buttonByRole } from '@/forms/deciding';
import { monthItem } from '@/forms/options';
import { useActing } from '@/records/acting';
import { isSupervisor } from '@/records/chain';
import { isUrban } from '@/records/places';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor } from '@/records/save';
import { useHeld } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { resetTo, type FormParams, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useOnline } from '@/server/useOnline';
import { usePickList } from '@/state/pickLists';

import { APRContainer, APRContainerAdd, APRContainerNew } from './PlanForms';
import { hasPlan, isAllPlanned } from './PlanTasks';
import { thisMonth } from './days';
import { apr } from './kinds';
import { openMonths, plannableWorks, useWorkLists, yearItems } from './pickLists';
import { hasSameTasks, isApproved, isOwnPlan, startOfPlan, type Plan } from './plan';
import { plannedMonths } from './planList';
import { withLabels } from './task';
import { dropDrafts } from './taskDrafts';

export interface PlanParams extends FormParams<Plan> {
  /** A month that is not offered, since its plan is approved. */
  removeMonthId?: number | null;
  isNew?: boolean;
}

const title = text('APR Registration Form');
const toList = () => resetTo('APRListFormPage', { formId: 13 });

/** Stands in place of the form where no month is left for a new plan. */
function AllPlanned({ isKnown }: { isKnown: boolean }) {
  const { t } = useLanguage();
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(title)} />
      <View style={styles.notice}>
        <AppText
          preset="PARAGRAPH_1M_16"
          color="text"
          tx={isKnown ? t('Every month that can be planned now has a plan already.') : t(hasPlan)}
        />
        <AppButton title={t('Open the list of plans')} onPress={toList} />
      </View>
    </View>
  );
}

/** The question before she leaves a new plan: tasks that she added are kept on the phone, copied ones are not. */
function whatStays({ aprTaskList: tasks }: Plan): string | undefined {
  if (tasks.length === 0) return undefined;
  return tasks.every(({ draftId }) => draftId)
    ? t('The tasks that you added stay on this phone. Do you want to go back?')
    : t('The tasks that you added stay on this phone, the copied ones do not. Do you want to go back?');
}

function PlanScreen({ params = {}, plain = false }: { params?: PlanParams; plain?: boolean }) {
  const { formData: opened, approval, removeMonthId } = params;
  const navigation = useNavigation();
  const { user } = useActing();
  const role = Number(user?.roleId);
  const isOnline = useOnline();
  const all = useWorkLists();
  const knownYears = usePickList(plain ? 'monthsDetailsList' : 'aprFinancialYears');
  const loadsMonths = !opened && !plain;
  const { answer, problem, refresh } = useServerQuery(loadsMonths && openMonths(), { once: true });
  const { records: held, problem: unreadable } = useHeld(apr);

  const given = useMemo(() => {
    const plans = isSupervisor(role);
    const works = plans ? plannableWorks(all.works, isUrban(user)) : [];
    const lists = plain ? all : { ...all, works, places: plans ? all.places : [] };
    // Until the server has said which months are open, only the current month is offered.
    const month = opened ?? thisMonth();
    const months = (answer ?? [monthItem(month.monthId)]).filter(({ id }) => !sameId(id, removeMonthId));
    const years = yearItems([...(answer || plain ? knownYears : []), { year: month.year }]);
    const planned = opened ? [] : plannedMonths(held ?? [], !!answer);
    return { lists, years, months, planned, opened };
  }, [all, answer, held, knownYears, opened, plain, removeMonthId, role, user]);

  const start = () => {
    const plan = startOfPlan(opened);
    if (!opened) return isOnline ? plan : { ...plan, year: thisMonth().year };
    return plain
      ? plan
      : { ...plan, aprTaskList: plan.aprTaskList.map((one) => withLabels(one, given.lists)) };
  };

  const save = async (plan: Plan, editor: Editor, row?: Listed<Plan>) => {
    // Any save of an approved plan has it wait for approval again.
    if (opened && isApproved(opened) && hasSameTasks(plan, opened)) {
      return { state: 'refused' as const, message: t('You have not changed any task: nothing was saved.') };
    }
    const outcome = await saveRecord(apr, plan, row, editor);
    if (outcome.state !== 'refused') await dropDrafts(plan);
    return outcome;
  };

  // The starting values depend on the network, and a new plan's month on the plans that she has.
  const isReady = isOnline !== undefined && (!!opened || !!held || !!unreadable);
  // Whether every month has its plan is asked once: saving this very plan takes its month, too.
  const [isFull, setFull] = useState<boolean>();
  if (loadsMonths && isFull === undefined && isReady && (answer || problem || !isOnline)) {
    setFull(isAllPlanned(given));
  }
  if (!isReady) return null;
  if (isFull) return <AllPlanned isKnown={!!answer} />;
  const decides = approval && opened;
  return (
    <RecordForm
      kind={apr}
      title={title}
      form={plain ? APRContainerAdd : decides ? APRContainerNew : APRContainer}
      params={{ formData: opened, iSApprovalList: !!opened && !isOwnPlan(opened) }}
      start={start}
      given={given}
      ofMonth
      button={decides ? text('Submit') : buttonByRole(role, !!opened)}
      save={save}
      leaving={opened ? undefined : whatStays}
      onSaved={({ state }) => (state === 'kept' && navigation.canGoBack() ? navigation.goBack() : toList())}
    >
      {loadsMonths && isOnline && !answer ? <AnswerLine problem={problem} onRetry={refresh} /> : null}
    </RecordForm>
  );
}

export const APRScreen = ({ route }: ScreenProps<'APRScreen'>) => <PlanScreen params={route.params} />;

export function APRScreenAdd({ route }: ScreenProps<'APRScreenAdd'>) {
  useBackQuestion();
  return <PlanScreen params={route.params} plain />;
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  notice: { padding: space.m, gap: space.m },
});
