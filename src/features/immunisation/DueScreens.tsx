import { useMemo, useState } from 'react';
import { View } from 'react-native';

import { DateUtils } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { RecordList } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import type { Outcome } from '@/records/save';
import { useServerList } from '@/records/useServerQuery';
import { backToList, openScreen, returnTo, type FormParams, type ScreenProps } from '@/routes';

import { DecisionPopUp, leavingOnRefusal } from './DecisionPopUp';
import { ChildInfoDialog, DateDialog, Heading } from './Dialogs';
import { pair, PeriodFields } from './PeriodFields';
import { isGiven, marked } from './groups';
import { childVaccination } from './kinds';
import { childrenDueList, vaccinesDue, type DueRow } from './lists';
import type { Period } from './periods';
import { datePopUps, type Dated, type DatePopUp } from './popups';
import { childrenDue, dueCountsOf } from './queries';
import { saveChildVaccinationData, useUnsent } from './saving';
import {
  ChildVaccinationDueFormInitialValues,
  sessionRecord,
  type VaccinationRecord,
  type VaccineRow,
} from './vaccination';
import { isAdded } from './wording';

const toRecords = () => backToList(childVaccination);

/** Records one child after the other at a session: each pop-up begins with the name, place and day of the last. */
function useRecording(popUp: DatePopUp, first?: VaccineRow) {
  const [row, open] = useState(first);
  const [last, setLast] = useState<Partial<Dated>>({});
  const [saved, setSaved] = useState<readonly VaccinationRecord[]>([]);

  const save = async (child: VaccineRow, date: string, values: Dated): Promise<Outcome> => {
    setLast(values);
    const record = sessionRecord({ ...ChildVaccinationDueFormInitialValues(), ...values }, child, date);
    const outcome = await saveChildVaccinationData(record);
    if (outcome.state === 'refused') return outcome;
    setSaved((before) => [record, ...before]);
    return { ...outcome, message: `${isAdded(child)}\n${outcome.message}` };
  };

  const dialog = (whenSent: (child: VaccineRow) => void) =>
    row && (
      <DateDialog
        popUp={popUp}
        vaccine={row}
        start={last}
        onSubmit={(date, values) => save(row, date, values)}
        onDone={({ state }) => (state === 'kept' ? toRecords() : whenSent(row))}
        onClose={() => open(undefined)}
      >
        <Heading title={[row.childName, row.motherName].filter(Boolean).join(' · ')} />
      </DateDialog>
    );
  return { open, saved, dialog };
}

/** Opened for approval with a record, a due list begins with the decision on it. */
function HandedDecision({ params }: { params?: FormParams<VaccinationRecord> }) {
  const [record, setRecord] = useState(params?.approval ? params.formData : undefined);
  return record ? (
    <DecisionPopUp record={record} rules={leavingOnRefusal} onClose={() => setRecord(undefined)} />
  ) : null;
}

/** How many children are due for each vaccine between two days. */
export function ChildVaccinationDueListScreen({
  route: { params },
}: ScreenProps<'ChildVaccinationDueListScreen'>) {
  const { t } = useLanguage();
  const today = DateUtils.getTodayDateNew();
  const [period, setPeriod] = useState<Period>({
    fromDate: params?.fromDate ?? today,
    toDate: params?.toDate ?? today,
  });
  const [loadedPeriod, setLoadedPeriod] = useState(period);
  const source = useServerList(dueCountsOf(loadedPeriod));
  const { dialog } = useRecording(datePopUps.vaccinesDue, params?.dueItem);
  const openChildren = (vaccineId: number) =>
    openScreen('ChildVaccinationDueListDetailsScreen', { ...loadedPeriod, vaccineId });
  return (
    <>
      <RecordList
        list={vaccinesDue}
        source={source}
        onOpen={({ vaccineId }) => openChildren(vaccineId)}
        footer={
          <View style={pair.inset}>
            <AppButton
              title={t('Children due for all vaccines')}
              kind="quiet"
              icon="eye"
              onPress={() => openChildren(0)}
              style={pair.button}
            />
          </View>
        }
      >
        <View style={pair.inset}>
          <PeriodFields
            period={period}
            onChange={setPeriod}
            onSubmit={() => (period === loadedPeriod ? source.refresh() : setLoadedPeriod(period))}
          />
        </View>
      </RecordList>
      {dialog(toRecords)}
      <HandedDecision params={params} />
    </>
  );
}

const keyOf = ({ childId, vaccineId }: VaccineRow) => `${childId}/${vaccineId}`;

/** The children who are due for one vaccine, or for any. */
export function ChildVaccinationDueListDetailsScreen({
  route,
}: ScreenProps<'ChildVaccinationDueListDetailsScreen'>) {
  const { fromDate, toDate, vaccineId } = route.params;
  const { t } = useLanguage();
  const source = useServerList(childrenDue({ fromDate, toDate }, vaccineId));
  const { open, saved, dialog } = useRecording(datePopUps.childrenDue);
  const unsent = useUnsent();
  const [shown, show] = useState<DueRow>();
  const records = useMemo(
    () => marked(source.records, [...saved, ...unsent]).map((row): DueRow => ({ ...row, id: keyOf(row) })),
    [source.records, saved, unsent],
  );
  const list = useMemo(() => childrenDueList(show), []);
  const actions = useMemo(
    (): RowAction<DueRow>[] => [
      { icon: 'info', name: text('Vaccine Information'), press: show },
      {
        icon: 'plus',
        name: text('Add vaccine'),
        show: (row) => !isGiven(row) && datePopUps.childrenDue.hasDay(row),
        press: open,
      },
    ],
    [open],
  );
  const afterLast = (child: VaccineRow) => {
    const isLast = records.every((row) => isGiven(row) || row.id === keyOf(child));
    if (isLast) returnTo('ChildVaccinationDueListScreen', { fromDate, toDate });
  };
  return (
    <>
      <RecordList
        list={list}
        source={{ ...source, records }}
        onOpen={show}
        actions={actions}
        emptyText={t('No child is due on these days.')}
      />
      {shown ? <ChildInfoDialog childId={shown.childId} onClose={() => show(undefined)} /> : null}
      {dialog(afterLast)}
      <HandedDecision params={route.params} />
    </>
  );
}
