import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { RecordForm } from '@/forms/RecordForm';
import { goHome, type ScreenProps } from '@/routes';

import { family, startOfFamily } from './family';
import { familyForm, useFamilyGiven } from './familyForm';

/** A household, as its worker registers it and her supervisors decide on it. */
export function FamilyRegistrationScreen({
  navigation,
  route: { params },
}: ScreenProps<'FamilyRegistrationScreen'>) {
  const { t } = useLanguage();
  const given = useFamilyGiven(params?.formData);
  return (
    <RecordForm
      kind={family}
      title={text('Family Registration')}
      form={familyForm}
      params={params}
      start={(opened) => startOfFamily(opened, given.places)}
      given={given}
      onBackKey={goHome}
    >
      {/* Who decides on the family gets no such button: a decision on its diseases would leave the family waiting. */}
      {params?.formData && !params.approval ? (
        <AppButton
          title={t('Diseases Form')}
          kind="quiet"
          icon="clipboard"
          // The checklist replaces this form, since both edit the same record.
          onPress={() => navigation.replace('DiseasesScreen', params)}
        />
      ) : null}
    </RecordForm>
  );
}
