import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { backToList, goHome, type ScreenProps } from '@/routes';

import { eligibleCouple, startOfCouple } from './couple';
import { coupleForm, useCoupleGiven } from './coupleForm';
import { isHandedOver } from './pregnancyQuestion';

/** A couple, as its worker registers it and her supervisors decide on it. */
export function EligibleCoupleScreen({ route: { params } }: ScreenProps<'EligibleCoupleScreen'>) {
  const given = useCoupleGiven(params?.formData);
  return (
    <RecordForm
      kind={eligibleCouple}
      title={text('Eligible Couple Registration')}
      form={coupleForm}
      params={params}
      start={startOfCouple}
      given={given}
      button={params?.formData?.id ? undefined : text('Save')}
      isFinal={isHandedOver}
      onBack={() => backToList(eligibleCouple)}
      onBackKey={goHome}
    />
  );
}
