// The two views of the server's overview, and the frame that they share.
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { SmallTable, type SmallColumn } from '@/components/frames/SmallTable';
import { labelOf } from '@/components/pickers/items';
import { space, tone } from '@/components/theme/look';
import { DecisionBlock } from '@/forms/DecisionBlock';
import { useActing } from '@/records/acting';
import { isSupervisor } from '@/records/chain';
import { useServerQuery } from '@/records/useServerQuery';
import { usePickList } from '@/state/pickLists';

import type { HeldDecision } from './DecisionPopUp';
import { ChildInfoDialog, VaccineDetailsDialog } from './Dialogs';
import { pair, PeriodFields } from './PeriodFields';
import { givesReason, SessionDialog, sessionPopUps } from './SessionDialog';
import { LIGHT_GREEN, VaccineGrid } from './VaccineGrid';
import { childrenOfVaccine, groupByVaccineIdNew, type VaccineSummary } from './groups';
import { getMonthsByYear } from './queries';
import type { Overview } from './useOverview';
import type { Vaccine } from './vaccination';
import { nameOfVaccine } from './wording';

interface Frame {
  overview: Overview;
  /** In approval: the decision so far, with which the pop-up of a record opens. */
  decision?: HeldDecision;
}

function Filter({
  overview,
  decision,
  withMonths,
  onSubmit,
}: Frame & { withMonths?: boolean; onSubmit: () => void }) {
  const { t, language } = useLanguage();
  const years = usePickList('financialYearsList');
  const yearId = Number(years.find(({ year }) => Number(year) === overview.year)?.id);
  const months =
    useServerQuery(withMonths && !decision && !!yearId && getMonthsByYear(yearId), { once: true }).answer ??
    [];
  return (
    <>
      <View style={pair.row}>
        <View style={pair.half}>
          <ChoiceField
            title={t('Current Year')}
            placeholder={t('Select Current Year')}
            items={years.map((item) => ({ id: Number(item.year), label: labelOf(item, language) }))}
            value={overview.year}
            onChange={overview.setYear}
            disabled={!!decision}
          />
        </View>
        {withMonths ? (
          <View style={pair.half}>
            <ChoiceField
              title={t('Month')}
              placeholder={t('Select Month')}
              items={months.map((item) => ({ id: Number(item.id), label: labelOf(item, language) }))}
              value={overview.monthId}
              onChange={overview.setMonth}
              disabled={months.length === 0}
            />
          </View>
        ) : null}
      </View>
      <PeriodFields
        period={overview.period}
        year={overview.year}
        onChange={overview.setPeriod}
        onSubmit={onSubmit}
      />
    </>
  );
}

/** Folds the filter into a button with its days: a small screen has no room for both the filter and the table. */
function FoldedFilter(props: Frame & { withMonths?: boolean }) {
  const { loadedPeriod, load } = props.overview;
  const [isChoosing, setChoosing] = useState(false);
  const submit = () => {
    load();
    setChoosing(false);
  };
  return isChoosing ? (
    <Filter {...props} onSubmit={submit} />
  ) : (
    <AppButton
      title={[loadedPeriod.fromDate, loadedPeriod.toDate]
        .map((day) => DateHelper.formatToOnlyDate(day))
        .join(' – ')}
      kind="quiet"
      icon="filter"
      onPress={() => setChoosing(true)}
      style={styles.days}
    />
  );
}

const Progress = ({ overview: { answer, problem, refresh } }: Frame) =>
  problem || !answer ? <AnswerLine problem={problem} onRetry={refresh} /> : null;

/** What a supervisor adds: why she enters for the worker, or what she decides. */
function ForSupervisors({ overview, decision }: Frame) {
  const { t } = useLanguage();
  const role = Number(useActing().user?.roleId);
  const [wasLeft, setLeft] = useState(false);
  if (decision) {
    return isSupervisor(role) ? <DecisionBlock decision={decision[0]} onChange={decision[1]} /> : null;
  }
  const reason = overview.session.workingReasonOnbehalfOthers ?? '';
  return givesReason(role) ? (
    <AppTextField
      title={t('Reason for Uploading instead of Korvel')}
      placeHolder={t('Reason for Uploading instead of Korvel')}
      mandatory="*"
      value={reason}
      onChangeText={(typed) => overview.note({ workingReasonOnbehalfOthers: typed })}
      onBlur={() => setLeft(true)}
      touched
      error={wasLeft && !reason.trim() ? t('Please Enter Uploading instead of Korvel') : undefined}
    />
  ) : null;
}

interface BatchProps extends Frame {
  popUp: keyof typeof sessionPopUps;
  vaccine: Vaccine;
  onClose: () => void;
}

function Batch({ overview, popUp, vaccine, onClose }: BatchProps) {
  const { answer } = overview;
  const rows = useMemo(() => childrenOfVaccine(answer ?? {}, vaccine), [answer, vaccine]);
  return (
    <SessionDialog
      popUp={sessionPopUps[popUp]}
      vaccine={vaccine}
      rows={rows}
      session={overview.session}
      onAnswered={(session) => {
        overview.note(session);
        overview.refresh();
      }}
      onClose={onClose}
    />
  );
}

const countColumns: readonly SmallColumn<VaccineSummary>[] = [
  { title: text('Vaccine List'), cell: nameOfVaccine },
  {
    title: text('Not Vaccinated'),
    cell: (line) => line.notVaccinatedChildCount,
    colour: (line) => (line.isEligible ? { backgroundColor: 'green', color: tone.surface } : undefined),
  },
  {
    title: text('Vaccinated'),
    cell: (line) => line.vaccinatedChildCount,
    colour: (line) => (line.isEligible ? { backgroundColor: LIGHT_GREEN, color: tone.ink } : undefined),
  },
];

const typedFields = [
  ['sessionName', text('Session Name')],
  ['vaccinationPlace', text('Vaccination Place')],
] as const;

/** The counts of each vaccine. A tap opens the vaccine's session, or where she only reads, its children. */
export function CountsTab({ readOnly, ...frame }: Frame & { readOnly?: boolean }) {
  const { t } = useLanguage();
  const { overview } = frame;
  const { answer } = overview;
  const lines = useMemo(() => groupByVaccineIdNew(answer ?? {}), [answer]);
  const [vaccine, choose] = useState<Vaccine>();
  const close = () => choose(undefined);
  const opens = (line: VaccineSummary) => readOnly || (line.notVaccinatedChildCount > 0 && line.isEligible);
  return (
    <>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.card}>
        <FoldedFilter {...frame} withMonths />
        <View style={pair.row}>
          {(readOnly ? [] : typedFields).map(([name, title]) => (
            <View key={name} style={pair.half}>
              <AppTextField
                title={t(title)}
                placeHolder={t(title)}
                value={overview.session[name] ?? ''}
                onChangeText={(typed) => overview.note({ [name]: typed })}
                autoCorrect={false}
                autoComplete="off"
              />
            </View>
          ))}
        </View>
        <Progress {...frame} />
        {answer ? (
          <SmallTable
            columns={countColumns}
            rows={lines}
            pressOf={(line) => (opens(line) ? () => choose(line) : undefined)}
          />
        ) : null}
        <ForSupervisors {...frame} />
      </ScrollView>
      {!vaccine ? null : readOnly ? (
        <VaccineDetailsDialog
          vaccine={vaccine}
          rows={childrenOfVaccine(answer ?? {}, vaccine)}
          onClose={close}
        />
      ) : (
        <Batch {...frame} popUp="overview" vaccine={vaccine} onClose={close} />
      )}
    </>
  );
}

/** The pop-ups with which another screen can open the grid. The grid itself is only read, and opens none. */
export interface GridPopUps {
  vaccine?: Vaccine;
  childId?: number;
}

export function GridTab({ opensWith, ...frame }: Frame & { opensWith?: GridPopUps }) {
  const { overview } = frame;
  const { answer } = overview;
  const [popUps, setPopUps] = useState(opensWith);
  const close = () => setPopUps(undefined);
  return (
    <>
      <View style={pair.inset}>
        <FoldedFilter {...frame} />
        <Progress {...frame} />
      </View>
      <View style={styles.grid}>{answer ? <VaccineGrid overview={answer} /> : null}</View>
      <View style={styles.below}>
        <ForSupervisors {...frame} />
      </View>
      {popUps?.vaccine ? (
        <Batch {...frame} popUp="dashboard" vaccine={popUps.vaccine} onClose={close} />
      ) : null}
      {popUps?.childId ? <ChildInfoDialog childId={popUps.childId} onClose={close} /> : null}
    </>
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1, paddingHorizontal: space.s, paddingBottom: space.xl, backgroundColor: tone.surface },
  days: { marginVertical: space.xs },
  grid: { flex: 1 },
  below: { paddingHorizontal: space.s, paddingBottom: space.xs },
});
