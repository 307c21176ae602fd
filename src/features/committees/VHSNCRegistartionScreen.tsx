import { useMemo } from 'react';

import { text } from '@/base/texts';
import { eachOnce } from '@/components/pickers/items';
import { RecordForm } from '@/forms/RecordForm';
import { useActing } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { asItems } from '@/records/questions';
import { goHome, resetTo, type ScreenProps } from '@/routes';
import { isTurnedDown } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import { vhsnc, VHSNCRegistrationFormInitialValues } from './committee';
import { committeeForm } from './committeeForm';

const OF_COMMITTEES = 4;

export function VHSNCRegistartionScreen({
  route: { params },
  navigation,
}: ScreenProps<'VHSNCRegistartionScreen'>) {
  // The jump for a worker hands over her profile, which is no committee.
  const opened = params?.isNotKorvel ? undefined : params?.formData;
  const role = useActing().user?.roleId;
  const allVillages = usePickList('villagesList');
  const allDesignations = usePickList('designationsList');
  const given = useMemo(() => {
    const own = opened?.villageId ? asItems([opened], 'villageName', 'villageId') : [];
    return {
      opened,
      // A village stands in its list once for each of its anganwadi centres.
      villages: eachOnce([...own, ...allVillages]),
      designations: asItems(
        allDesignations.filter(({ desigTypeId }) => desigTypeId === OF_COMMITTEES),
        'desigName',
      ),
    };
  }, [opened, allVillages, allDesignations]);
  return (
    <RecordForm
      kind={vhsnc}
      title={text('VHSNC Profile Management')}
      form={committeeForm}
      params={{ ...params, formData: opened }}
      start={VHSNCRegistrationFormInitialValues}
      given={given}
      isFinal={({ sync_status }) => sync_status !== 0 && (role === RoleId.BAF || role === RoleId.UCF)}
      decision={{ afterRefusal: (reply) => isTurnedDown(reply) && navigation.goBack() }}
      onSaved={() => resetTo('VhsncScreenList', { formId: 11 })}
      onBackKey={goHome}
    />
  );
}
