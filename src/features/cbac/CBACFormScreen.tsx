import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { usePlaces } from '@/records/places';
import { resetTo, type ScreenProps } from '@/routes';
import { useOnline } from '@/server/useOnline';

import { useFamilies } from '../families/familyChoice';

import { fixedForm } from './fixedForm';
import { cbacFixedForm, CBACFormInitialValues } from './fixedRecord';

export function CBACFormScreen({ route: { params } }: ScreenProps<'CBACFormScreen'>) {
  const given = { families: useFamilies(), places: usePlaces(), online: useOnline() };
  return (
    <RecordForm
      kind={cbacFixedForm}
      title={text('CBAC Form')}
      form={fixedForm}
      params={params}
      start={CBACFormInitialValues}
      given={given}
      button={text('Save')}
      ofMonth
      onSaved={() => resetTo('FamilyFormsListPage', { formId: 1, isNotKorvel: params?.isNotKorvel })}
    />
  );
}
