import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { RecordsScreen } from '@/lists/RecordsScreen';
import { acting } from '@/records/acting';
import { goHome, resetTo, type ScreenProps } from '@/routes';

import { useFamilyGiven } from '../families/familyForm';

import { visitCards } from './cards';
import { HbycHomeVisitFormInitialValues, homeVisit } from './visit';
import { visitForm } from './visitForm';

const toFamilies = () =>
  resetTo('FamilyFormsModuleListScreen', { formId: 1, isNotKorvel: !!acting().worker });

/** A visit to a young child, kept as its household. Nothing is approved or rejected here: it is only saved. */
export function HbycHomeVisitScreen({ navigation, route: { params } }: ScreenProps<'HbycHomeVisitScreen'>) {
  // A supervisor's list of workers hands over a profile, not a household.
  const formData = params?.isNotKorvel ? undefined : params?.formData;
  const isForApproval = !!params?.approval;
  const given = useFamilyGiven(formData);
  return (
    <RecordForm
      kind={homeVisit}
      title={text('Home Visit - HBYC')}
      form={visitForm}
      params={{ ...params, formData, approval: false }}
      start={(opened) => HbycHomeVisitFormInitialValues(opened, given.places, isForApproval)}
      given={{ ...given, isForApproval, lacksStatuses: !!formData && !formData.familyRegistrationStatus }}
      button={text('Save')}
      onSaved={isForApproval ? () => navigation.goBack() : toFamilies}
      onBackKey={goHome}
    />
  );
}

export const HbycHomeVisitListScreen = ({ route }: ScreenProps<'HbycHomeVisitListScreen'>) => (
  <RecordsScreen kind={homeVisit} list={visitCards} params={route.params} onBack={goHome} />
);
