import { text, useLanguage } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { backWhenTurnedDown } from '@/forms/deciding';
import type { Outcome } from '@/records/save';
import { backToList, returnTo, type ScreenProps } from '@/routes';
import { usePickList } from '@/state/pickLists';

import { startOfBirth } from './birth';
import { birthForm } from './birthForm';
import { useHouseholds } from './fields';
import { birth } from './kinds';
import { useMothers } from './mothers';
import { normalBirth } from './statuses';

export const backToMtc = () => returnTo('MTCListFormPage', { formId: 43 });

/** A birth, as its worker registers it and her supervisors decide on it. */
export function BirthRegistrationScreen({ route }: ScreenProps<'BirthRegistrationScreen'>) {
  const { params } = route;
  const opened = params?.formData;
  const normal = normalBirth(usePickList('birthStatusesList'));
  const given = {
    opened,
    language: useLanguage().language,
    families: useHouseholds(opened).families,
    mothers: useMothers(opened),
    institutes: usePickList('govtInstitutes'),
    centres: usePickList('anganwadisList'),
  };
  // The malnutrition list shows a child only once the server has it.
  const leave = ({ state }: Outcome) => (params?.isMtc && state === 'sent' ? backToMtc() : backToList(birth));
  return (
    <RecordForm
      kind={birth}
      title={text('Birth Registration')}
      form={birthForm}
      params={params}
      start={(record) => startOfBirth(normal, record)}
      given={given}
      onSaved={leave}
      decision={{ afterRefusal: backWhenTurnedDown() }}
    />
  );
}
