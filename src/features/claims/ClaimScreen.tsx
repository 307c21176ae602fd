import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, text, useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { alertIf, alertIfWrong } from '@/forms/check';
import type { FormDeclaration, Situation } from '@/forms/declaration';
import { monthItem } from '@/forms/options';
import { useFormHand } from '@/forms/useFormHand';
import { waitFor } from '@/forms/waiting';
import { resetTo, type FormParams } from '@/routes';
import { fieldsOf } from '@/server/api';

import { ClaimRows } from './ClaimRows';
import { calculateTotalInput3 } from './amounts';
import {
  alreadyClaimed,
  claim,
  claimedRows,
  getMasterIncentivesFinancialYear,
  getMonthsByYear,
  hasFraction,
  newSheet,
  openedSheet,
  sheetOf,
  startOfClaim,
  type Claim,
  type MonthSheet,
} from './claim';

type At = Situation<Claim, undefined>;

const isOpened = ({ mode }: At) => mode !== 'new';

function sheetQuery(at: At) {
  const { fnYearId, monthId, incentiveDetails } = at.values;
  if (!fnYearId || !monthId) return undefined;
  return isOpened(at)
    ? openedSheet(fnYearId, monthId, incentiveDetails, at.mode === 'edit')
    : newSheet(fnYearId, monthId);
}

const claimForm: FormDeclaration<Claim> = {
  name: 'claim',
  fields: [
    {
      kind: 'choice',
      name: 'fnYearId',
      label: text('Year'),
      half: true,
      lock: isOpened,
      required: text('Please Select Year'),
      items: 'financialYearsList',
      query: (at) => !isOpened(at) && getMasterIncentivesFinancialYear(),
      clears: ['monthId', 'counts', 'sheet'],
    },
    {
      kind: 'choice',
      name: 'monthId',
      label: text('Month'),
      half: true,
      lock: isOpened,
      required: text('Please Select Month'),
      placeholder: ({ values }) => (values.fnYearId ? '' : text('Choose the year first')),
      // An opened claim names its month also where the server does not offer it, or does not answer.
      items: (at) => (isOpened(at) ? [monthItem(at.values.monthId)] : []),
      query: ({ values }) => values.fnYearId && getMonthsByYear(values.fnYearId),
      clears: ['counts', 'sheet'],
    },
    waitFor<Claim, undefined, MonthSheet>(sheetQuery, (sheet, { set }) => {
      set({ sheet });
      if (sheet.isTaken) AppOkAlert(t(alreadyClaimed));
    }),
    // The sheet is kept out of the draft, which would bring back old counts and rates.
    { kind: 'shown', name: 'sheet', label: '', show: () => false, secret: true },
    { kind: 'own', part: ClaimRows },
  ],
  checks: [
    alertIfWrong('fnYearId', 'monthId'),
    alertIf('monthId', ({ values }) => sheetOf(values)?.isTaken, alreadyClaimed),
    alertIf('counts', ({ values }) => hasFraction(values), text('Please enter a whole number')),
  ],
};

/** An approver reads the stored amount, since that is what she approves. */
function Total() {
  const { t } = useLanguage();
  const { values, mode } = useFormHand<Claim>();
  const isStored = mode === 'approve' || mode === 'view' || (mode === 'edit' && !sheetOf(values));
  const total = isStored ? values.incentiveAmount : calculateTotalInput3(claimedRows(values));
  return (
    <AppText preset="HEADING_B_16" color="text" style={styles.total} tx={`${t('Total')}: ₹ ${total ?? 0}`} />
  );
}

/** A month's claim: entered, corrected or decided on. */
export function ClaimScreen({ route: { params } }: { route: { params?: FormParams<Claim> } }) {
  const navigation = useNavigation();
  return (
    <RecordForm
      kind={claim}
      title={text('INCENTIVES')}
      form={claimForm}
      params={params}
      start={startOfClaim}
      given={undefined}
      ofMonth
      footer={<Total />}
      decision={{
        afterRefusal(reply, approved) {
          const { status } = fieldsOf(reply);
          if (status === 'EXPECTATION_FAILED' || (approved && status === 417)) navigation.goBack();
        },
      }}
      onSaved={() => resetTo('IncentivesModuleListPage', { formId: 21, isNotKorvel: params?.isNotKorvel })}
    />
  );
}

const styles = StyleSheet.create({
  total: {
    padding: space.m,
    textAlign: 'center',
    backgroundColor: tone.surface,
    borderTopWidth: 2,
    borderTopColor: tone.mainDark,
  },
});
