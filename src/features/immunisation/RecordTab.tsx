import { useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { storedDay } from '@/base/dates';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { sameId } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { RecordList, useListSituation, type OpenMode } from '@/lists/RecordList';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { ownToCorrect } from '@/lists/chain';
import { tapFor } from '@/lists/taps';
import type { OnItsWay } from '@/lists/useWaitingRows';
import { useAsTheyStand } from '@/records/asTheyStand';
import type { Editor } from '@/records/save';
import { noRecords, useRecords } from '@/records/useRecords';
import { openScreen } from '@/routes';

import { DecisionPopUp, type HeldDecision } from './DecisionPopUp';
import { DateDialog, Heading } from './Dialogs';
import { childVaccination } from './kinds';
import { entryRows, recordTable, type EntryRow } from './lists';
import { datePopUps } from './popups';
import { saveDate } from './saving';
import { redated, type VaccinationRecord, type VaccineEntry } from './vaccination';

interface Props {
  onBack: () => void;
  /** The bar of tabs. */
  children: ReactNode;
}

export function DueListButton() {
  const { t } = useLanguage();
  return (
    <AppButton
      title={t('Vaccines Due List')}
      kind="quiet"
      onPress={() => openScreen('ChildVaccinationDueListScreen')}
      style={styles.due}
    />
  );
}

/** The rows show one vaccine each; the cards lead to the whole record. */
function FullRecordsButton(params: RecordsParams) {
  const { t } = useLanguage();
  return (
    <AppButton
      title={t('Full Records')}
      kind="quiet"
      onPress={() => openScreen('VaccinationsFormsListComponent', { ...params, formId: 5 })}
      style={styles.add}
    />
  );
}

interface DateEditProps {
  row: EntryRow;
  /** In approval: takes the changed record into the list, which is not read anew. The save then shows no message. */
  onChanged?: (record: VaccinationRecord) => void;
  onClose: () => void;
}

function DateEdit({ row: { record, entry }, onChanged, onClose }: DateEditProps) {
  const save = async (vaccine: VaccineEntry, date: string, editor: Editor) => {
    const outcome = await saveDate(record, vaccine, date, editor);
    if (!onChanged || outcome.state === 'refused') return outcome;
    onChanged({ ...redated(record, vaccine, date), ...outcome.record });
    return { ...outcome, message: '' };
  };
  return entry ? (
    <DateDialog
      popUp={datePopUps.listedRecord}
      vaccine={entry}
      isStored
      start={{ vaccinationDate: storedDay(entry.vaccinationDate) }}
      onSubmit={(date, _, editor) => save(entry, date, editor)}
      onClose={onClose}
    >
      <Heading title={record.beneficiaryName ?? ''} />
    </DateDialog>
  ) : null;
}

/** The worker's records, one row for each vaccine. */
export function OwnRecords({ onBack, children }: Props) {
  const { t } = useLanguage();
  const source = useRecords(childVaccination);
  const records = useMemo(() => entryRows(source.records), [source.records]);
  const [editing, edit] = useState<EntryRow>();
  const openForm = (formData?: VaccinationRecord) =>
    openScreen('ChildVaccinationScreen', { formId: 5, formData });
  return (
    <>
      <RecordList
        list={recordTable}
        source={{ ...source, records }}
        // A refused vaccine may have to be taken out of its record, and only the form can do that.
        onOpen={(row) => (row.entry && !row.record.refusal ? edit(row) : openForm(row.record))}
        onBack={onBack}
        footer={
          <View style={styles.buttons}>
            <DueListButton />
            <FullRecordsButton />
            <AppButton title={t('Add')} icon="plus" onPress={() => openForm()} style={styles.add} />
          </View>
        }
      >
        {children}
      </RecordList>
      {editing ? <DateEdit row={editing} onClose={() => edit(undefined)} /> : null}
    </>
  );
}

const withoutNotice = { notice: () => null };

const corrected: OnItsWay<EntryRow> = {
  kind: childVaccination,
  isOf: ({ id }, { record }) => sameId(id, record.id),
};

/** The worker's records that wait for a decision. */
export function PendingRecords(
  props: Props & { pending: readonly VaccinationRecord[]; decision: HeldDecision },
) {
  const at = useListSituation(true);
  const [changed, setChanged] = useState<readonly VaccinationRecord[]>([]);
  const pending = useAsTheyStand(childVaccination.mode, props.pending);
  const records = useMemo(
    () => pending.map((record) => changed.find(({ id }) => id === record.id) ?? record),
    [pending, changed],
  );
  const rows = useMemo(() => entryRows(records), [records]);
  const [opened, setOpened] = useState<{ row: EntryRow; mode: OpenMode }>();
  const close = () => setOpened(undefined);
  const open = (row: EntryRow) =>
    setOpened({ row, mode: row.entry && tapFor([ownToCorrect], row, at) ? 'edit' : 'approve' });
  const record = opened?.mode === 'approve' && opened.row.record;
  return (
    <>
      <RecordList
        list={recordTable}
        source={noRecords}
        handed={rows}
        onItsWay={corrected}
        onOpen={open}
        onBack={props.onBack}
        footer={<FullRecordsButton approval formData={records} />}
      >
        {props.children}
      </RecordList>
      {opened?.mode === 'edit' ? (
        <DateEdit row={opened.row} onChanged={(one) => setChanged([one, ...changed])} onClose={close} />
      ) : null}
      {record ? (
        <DecisionPopUp record={record} rules={withoutNotice} heldDecision={props.decision} onClose={close} />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row' },
  due: { flexGrow: 1, flexShrink: 1, margin: space.xs },
  add: { margin: space.xs },
});
