import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { CloseButton } from '@/components/frames/ReadingSheet';
import { SmallTable } from '@/components/frames/SmallTable';
import { Tooltip } from '@/components/frames/Tooltip';
import { Icon } from '@/components/theme/Icon';
import { tone } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { alertIf, alertIfWrong, askFirst } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { FormDeclaration } from '@/forms/declaration';
import { useFormHand } from '@/forms/useFormHand';
import { isKorvelSathi } from '@/records/chain';

import { childColumns } from './Dialogs';
import { marked } from './groups';
import { ABOUT_TO_ADD, confirmation, CONFIRMATION, sessionFields } from './popups';
import { saveAllChildData, useUnsent } from './saving';
import {
  ChildVaccinationDueFormInitialValues,
  sessionRecord,
  YES,
  type Session,
  type VaccinationRecord,
  type Vaccine,
  type VaccineRow,
} from './vaccination';
import { sureAbout } from './wording';

/** What goes into the record of each child of a session. */
export type SessionValues = Session & Pick<VaccinationRecord, 'workingReasonOnbehalfOthers' | 'yearLocal'>;

interface Values extends SessionValues {
  addVaccine: number;
  ticked: readonly string[];
}

interface Given {
  vaccine: Vaccine;
  rows: readonly VaccineRow[];
  hasReason: boolean;
  close: () => void;
}

export const givesReason = (role: number): boolean => isKorvelSathi(role);

/** The rows of the ticked children, one for each child. */
const tickedOf = (rows: readonly VaccineRow[], ticked: Values['ticked']) =>
  ticked.flatMap((id) => rows.find(({ childId }) => String(childId) === id) ?? []);

function ChildTicks() {
  const { t } = useLanguage();
  const { values, given, set } = useFormHand<Values, Given>();
  const { ticked } = values;
  const isChildSelected = ({ childId }: VaccineRow) => ticked.includes(String(childId));
  const toggle = (row: VaccineRow) => () =>
    set({
      ticked: isChildSelected(row)
        ? ticked.filter((id) => id !== String(row.childId))
        : [...ticked, String(row.childId)],
    });
  const box = (row: VaccineRow) => (
    <Tooltip title={t('Add vaccine')} onPress={toggle(row)} style={styles.box}>
      <Icon name={isChildSelected(row) ? 'check-square' : 'square'} color={tone.mainDark} />
    </Tooltip>
  );
  return (
    <SmallTable
      columns={[...childColumns, { title: text('Action'), cell: box }]}
      rows={given.rows}
      pressOf={toggle}
      isTicked={isChildSelected}
    />
  );
}

const formOf = (overGrid: boolean): FormDeclaration<Values, Given> => ({
  name: 'vaccinationSession',
  fields: [
    confirmation(ABOUT_TO_ADD),
    { kind: 'own', part: ChildTicks },
    ...(overGrid ? sessionFields : []),
    // The page has this field, too, but the pop-up covers it.
    { ...reasonOnBehalf, show: ({ role, given }) => givesReason(role) && !given.hasReason },
  ],
  checks: [
    alertIf(
      'ticked',
      ({ values, given }) => tickedOf(given.rows, values.ticked).length === 0,
      text('Please select child to submit'),
    ),
    alertIfWrong('workingReasonOnbehalfOthers'),
    ({ given }) => !overGrid && askFirst(sureAbout(ABOUT_TO_ADD, given.vaccine)),
  ],
});

export const sessionPopUps = {
  overview: { form: formOf(false), eligibleOnly: true, success: text('Record inserted successfully') },
  dashboard: { form: formOf(true), eligibleOnly: false, success: text('Record updated successfully') },
};

interface Props {
  popUp: (typeof sessionPopUps)['overview'];
  vaccine: Vaccine;
  /** All children of the vaccine. */
  rows: readonly VaccineRow[];
  session: SessionValues;
  /** Called once the server has answered for every child, whatever it said. */
  onAnswered: (session: SessionValues) => void;
  onClose: () => void;
}

/** Records one vaccine for many children. Children whom the server refused stay ticked. */
export function SessionDialog({ popUp, vaccine, rows: all, session, onAnswered, onClose }: Props) {
  // The start of all records is made once, so that a second press after a lost reply is known as the same request.
  const [begun] = useState(ChildVaccinationDueFormInitialValues);
  const [hasReason] = useState(!!session.workingReasonOnbehalfOthers?.trim());
  const [saved, setSaved] = useState<readonly VaccinationRecord[]>([]);
  const rows = marked(all, [...saved, ...useUnsent()]).filter(
    ({ isVaccinated, isEligible }) =>
      isVaccinated === 'false' && (isEligible === true || !popUp.eligibleOnly),
  );

  const submit = async ({ ticked, addVaccine: _, ...typed }: Values) => {
    const records = tickedOf(rows, ticked).map((row) =>
      sessionRecord({ ...begun, ...typed }, row, begun.entryDate),
    );
    const outcome = await saveAllChildData(records, popUp.success);
    if (outcome.state === 'refused') setSaved([...saved, ...outcome.saved]);
    onAnswered(typed);
    return outcome;
  };

  return (
    <FormDialog<Values, Given>
      title={CONFIRMATION}
      form={popUp.form}
      start={{ ...session, addVaccine: YES, ticked: [] }}
      given={{ vaccine, rows, hasReason, close: onClose }}
      button={text('Submit')}
      below={<CloseButton onPress={onClose} />}
      onSubmit={submit}
      onClose={onClose}
    />
  );
}

const styles = StyleSheet.create({ box: { alignItems: 'center' } });
