import { View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { t, text, useLanguage } from '@/base/texts';
import { CloseButton } from '@/components/frames/ReadingSheet';
import { SmallTable, type SmallColumn } from '@/components/frames/SmallTable';
import { DecisionDialog } from '@/forms/FormDialog';
import { backWhenTurnedDown } from '@/forms/deciding';
import type { Decision } from '@/records/decide';
import type { DecisionRules } from '@/records/kinds';
import { backToApproval } from '@/routes';

import { FactTable, Heading } from './Dialogs';
import { childVaccination } from './kinds';
import type { VaccinationRecord, VaccineEntry } from './vaccination';
import { nameOfVaccine } from './wording';

export type HeldDecision = readonly [Decision, (decision: Decision) => void];

/** The form and the due lists are left when the server refuses an approval. */
export const leavingOnRefusal: DecisionRules<VaccinationRecord> = { afterRefusal: backWhenTurnedDown() };

const entryColumns: readonly SmallColumn<VaccineEntry>[] = [
  { title: text('Vaccine Name'), cell: nameOfVaccine },
  {
    title: text('Vaccination Date'),
    cell: ({ vaccinationDate }) => DateHelper.formatToOnlyDate(vaccinationDate) || t('NA'),
  },
];

interface Props {
  record: VaccinationRecord;
  rules: DecisionRules<VaccinationRecord>;
  heldDecision?: HeldDecision;
  onClose: () => void;
}

/** Shows a child's record with all its vaccines, and asks for the decision on it. */
export function DecisionPopUp(props: Props) {
  const { t } = useLanguage();
  const { childId, beneficiaryName, age, vaccinList } = props.record;
  return (
    <DecisionDialog
      {...props}
      title={text('Approval Form')}
      kind={childVaccination}
      below={<CloseButton onPress={props.onClose} />}
      onDone={backToApproval}
    >
      <View>
        <Heading title={t('Vaccine Information')} />
        <FactTable
          facts={[
            [text('Child Id'), childId],
            [text('Child Name'), beneficiaryName],
            [text('Age'), age],
          ]}
        />
        <SmallTable columns={entryColumns} rows={vaccinList ?? []} />
      </View>
    </DecisionDialog>
  );
}
