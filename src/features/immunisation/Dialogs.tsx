import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { CloseButton, ReadingSheet } from '@/components/frames/ReadingSheet';
import { SmallTable, type SmallColumn } from '@/components/frames/SmallTable';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { useActing } from '@/records/acting';
import type { Editor, Outcome } from '@/records/save';
import { useServerQuery } from '@/records/useServerQuery';
import { getLabelByIdAndMasters } from '@/state/labels';
import { usePickList } from '@/state/pickLists';

import { useFamilyTola } from './FamilyTola';
import { isGiven, marked } from './groups';
import type { Dated, DateGiven, DatePopUp } from './popups';
import { vaccinesDataByChildId, type Schedule } from './queries';
import { useUnsent } from './saving';
import { YES, type Vaccine, type VaccineRow } from './vaccination';
import { nameOfRange, nameOfVaccine } from './wording';

interface DateProps {
  popUp: DatePopUp;
  vaccine: DateGiven['vaccine'];
  /** What she typed in the last pop-up, or the date that she corrects. */
  start: Partial<Dated>;
  opensOn?: DateGiven['opensOn'];
  /** The date is already stored: unchanged, it passes, even where the bounds no longer allow it. */
  isStored?: boolean;
  onPicked?: (date: string) => void;
  onSubmit: (date: string, values: Dated, editor: Editor) => Promise<Outcome> | void;
  onDone?: (outcome: Outcome) => void;
  /** Takes the vaccine out of the record. Given only while the server does not have it. */
  onTakeOut?: () => void;
  button?: string;
  onClose: () => void;
  children?: ReactNode;
}

/** Asks for the day on which one child got one vaccine. */
export function DateDialog(props: DateProps) {
  const {
    popUp,
    vaccine,
    start,
    opensOn,
    isStored,
    onPicked,
    onSubmit,
    onTakeOut,
    button = text('Submit'),
    ...dialog
  } = props;
  return (
    <FormDialog<Dated, DateGiven>
      {...popUp}
      {...dialog}
      mode={isStored ? 'edit' : 'new'}
      start={{ addVaccine: YES, sessionName: null, vaccinationPlace: null, vaccinationDate: null, ...start }}
      given={{ vaccine, opensOn, close: dialog.onClose, picked: onPicked }}
      button={button}
      below={
        <>
          {onTakeOut ? (
            <AppButton title={t('Take the vaccine out')} kind="quiet" onPress={onTakeOut} />
          ) : null}
          <CloseButton onPress={dialog.onClose} />
        </>
      }
      onSubmit={(values, editor) => onSubmit(values.vaccinationDate ?? '', values, editor)}
    />
  );
}

type Fact = readonly [title: string, value: string | number | null | undefined];
const factColumns: readonly SmallColumn<Fact>[] = [
  { title: 'title', cell: ([title]) => t(title) },
  { title: 'value', cell: ([, value]) => value ?? '' },
];

export const FactTable = ({ facts }: { facts: readonly Fact[] }) => (
  <SmallTable headless columns={factColumns} rows={facts} />
);

export const Heading = ({ title }: { title: string }) => (
  <AppText preset="HEADING_B_16" color="text" role="heading" style={styles.heading} tx={title} />
);

const givenColumns: readonly SmallColumn<VaccineRow>[] = [
  { title: text('Vaccine Name'), cell: nameOfVaccine },
  { title: text('Vaccine Range'), cell: (row) => nameOfRange(row.vaccineRange) },
  { title: text('Vaccination Date'), cell: (row) => DateHelper.formatToOnlyDate(row.vaccinationDate) },
];

const genderOf = ({ genderId }: Schedule) =>
  genderId ? ([t('Male'), t('Female')][Number(genderId) - 1] ?? t('Transgender')) : '';

/** A child's particulars, and the vaccines that it has had. */
export function ChildInfoDialog({ childId, onClose }: { childId: number; onClose: () => void }) {
  const { answer: child, problem, refresh } = useServerQuery(vaccinesDataByChildId(childId), { once: true });
  const isRural = Number(useActing().user?.locationTypeId) === 1;
  const religions = usePickList('religionsList');
  const castes = usePickList('castesList');
  const unsent = useUnsent();
  const tola = useFamilyTola(child?.familyMbrId);
  return (
    <ReadingSheet title={t('Child Vaccination Information')} onClose={onClose}>
      {child ? (
        <>
          <FactTable
            facts={[
              [text('Gender'), genderOf(child)],
              [text('Family ID'), child.familyMbrId],
              [text('Name of Mother / Father / Husband'), child.guardianName],
              ...(isRural ? [[text('Age'), child.age] as const] : []),
              [text('Religion'), getLabelByIdAndMasters(religions, child.religionId)],
              [text('Caste'), getLabelByIdAndMasters(castes, child.casteId)],
              ...(tola ? [[text('Tola Name'), tola] as const] : []),
            ]}
          />
          <Heading title={t('Given Vaccines')} />
          <SmallTable columns={givenColumns} rows={marked(child.vaccinList, unsent).filter(isGiven)} />
        </>
      ) : (
        <AnswerLine problem={problem} onRetry={refresh} />
      )}
    </ReadingSheet>
  );
}

export const childColumns: readonly SmallColumn<VaccineRow>[] = [
  { title: text('Child Id'), cell: (row) => row.childId },
  {
    title: text('Child Name'),
    share: 1.5,
    // She knows namesakes by their mothers, not by their ids.
    cell: ({ childName, motherName }) =>
      [childName, motherName && `(${motherName})`].filter(Boolean).join('\n'),
  },
];

const doneColumns: readonly SmallColumn<VaccineRow>[] = [
  ...childColumns,
  {
    title: text('Is Vaccination Done'),
    share: 1.2,
    cell: (row) => (row.isVaccinated === 'true' ? t('Yes') : t('No')),
  },
];

/** All children on the list of one vaccine, and which of them have had it. */
export function VaccineDetailsDialog(props: {
  vaccine: Vaccine;
  rows: readonly VaccineRow[];
  onClose: () => void;
}) {
  return (
    <ReadingSheet
      title={`${nameOfVaccine(props.vaccine)}-${t('Vaccination Details')}`}
      onClose={props.onClose}
    >
      <SmallTable columns={doneColumns} rows={props.rows} />
    </ReadingSheet>
  );
}

const styles = StyleSheet.create({
  heading: { width: '100%', marginTop: space.m },
});
