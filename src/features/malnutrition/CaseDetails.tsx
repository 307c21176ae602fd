import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { Facts } from '@/components/frames/Facts';
import { WideTable } from '@/components/frames/WideTable';
import { labelOf } from '@/components/pickers/items';
import { asItems } from '@/records/queries';

import { VisitTable } from './FollowUp';
import { genderOf } from './lists';
import { symptomsOf, type Case } from './treatment';
import { measures } from './vitals';

const shown = DateHelper.formatToOnlyDate;

const whose = ({ childId, childName, caseNo }: Case) =>
  [
    [text('Child Id'), childId],
    [text('Child Name'), childName],
    [text('Case No'), caseNo],
  ] as const;

/** A case in short: whose it is, and its visits. */
export const CaseSummary = ({ record }: { record: Case }) => (
  <>
    <Facts lines={whose(record)} />
    <VisitTable visits={record.mtcFollowup ?? []} />
  </>
);

const stays = [
  [text('Details'), 112],
  [text('Admission'), 100],
  [text('Discharge'), 100],
] as const;

export function CaseDetails({ record }: { record: Case }) {
  const { t, language } = useLanguage();
  const vital = record.mtcVital ?? {};
  const symptoms = asItems(symptomsOf(record), 'mtcSymptoms').map((one) => labelOf(one, language));
  return (
    <>
      <Facts
        lines={[
          ...whose(record),
          [text('Family Id'), record.familyMbrId],
          [text('Date of Birth'), shown(record.dob)],
          [text('Age(In months)'), record.childAge],
          [text('Gender'), genderOf(record)],
          [text('Mother Name'), record.motherName],
          [text('Father Name'), record.fatherName],
          [text('Mobile Number'), record.phoneNo],
          [text('Center Name'), record.centerName],
          [text('Reffered Name'), record.referredBy],
          [text('Reffered To MTC Date'), shown(record.referralDate)],
          [text('SAM No.'), record.samNo],
          [text('Register No.'), record.registerNo],
          [text('Symptoms'), symptoms.join(', ')],
        ]}
      />
      <WideTable
        columns={stays}
        rows={[
          [t('Date'), shown(vital.addmDate), shown(vital.dischargeDate)],
          [t(measures.weight.label), vital.addmWeight, vital.dischargeWeight],
          [t(measures.height.label), vital.addmHeight, vital.dischargeHeight],
          [t(measures.whsd.label), vital.addmWhsdScore, vital.dischargeWhsdScore],
          [t(measures.muac.label), vital.addmMuac, vital.dischargeMuac],
          [t(measures.hb.label), vital.addmHb, vital.dischargeHb],
          [t(measures.sugar.label), vital.addmSugar, vital.dischargeSugar],
        ]}
      />
      <Facts
        lines={[
          [text('Diagnosis'), vital.diagonsis],
          [text('Food Recommendations'), vital.diet],
          [text('Quantity & Frequency'), vital.dietPlan],
        ]}
      />
      <Facts
        title={text('Iron Syrup')}
        lines={[
          [measures.syrup.label, vital.ironSyrupQty],
          [text('Days'), vital.ironSyrupDay],
          [text('Remarks'), vital.otherRemarks],
        ]}
      />
      <VisitTable visits={record.mtcFollowup ?? []} />
    </>
  );
}
