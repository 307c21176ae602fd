import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { useActing } from '@/records/acting';
import { isOfBlock } from '@/records/chain';
import { goHome, resetTo, type ScreenProps } from '@/routes';
import { isTurnedDown } from '@/server/api';

import { vhsnc, VHSNCRegistrationFormInitialValues } from './committee';
import { committeeForm, useCommitteeGiven } from './committeeForm';

/** A committee, as a Korvel Sathi enters it and the block decides on it. */
export function VHSNCRegistartionScreen({
  navigation,
  route: { params },
}: ScreenProps<'VHSNCRegistartionScreen'>) {
  // Opened for a worker whom a supervisor has picked, the screen is given her profile, which is no committee.
  const opened = params?.isNotKorvel ? undefined : params?.formData;
  const decides = isOfBlock(useActing().user?.roleId);
  return (
    <RecordForm
      kind={vhsnc}
      title={text('VHSNC Profile Management')}
      form={committeeForm}
      params={{ ...params, formData: opened }}
      start={VHSNCRegistrationFormInitialValues}
      given={useCommitteeGiven(opened)}
      isFinal={({ sync_status }) => decides && sync_status !== 0}
      decision={{ afterRefusal: (reply) => isTurnedDown(reply) && navigation.goBack() }}
      onSaved={() => resetTo('VhsncScreenList', { formId: 11 })}
      onBackKey={goHome}
    />
  );
}
