import { useEffect, useMemo } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { DateUtils } from '@/base/dates';
import { t, text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { RecordForm } from '@/forms/RecordForm';
import { useActing } from '@/records/acting';
import { isKorvelSathi, RoleId } from '@/records/chain';
import { useHeldRecords } from '@/records/useRecords';
import { backToApproval, goHome, resetTo, type ScreenProps } from '@/routes';
import { statusOf } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import { anmProfile } from '../profile/kinds';

import { NAMED_ONLY, pla, PLAFormInitialValues, Provider, saveMeeting, type Meeting } from './meeting';
import { byPlace, meetingForm, type MeetingGiven } from './meetingForm';

const toList = (isBackLog?: boolean, isNotKorvel?: boolean) =>
  isBackLog
    ? resetTo('PLABackLogListPage', { formId: 1000, isNotKorvel })
    : resetTo('PLAListPage', { formId: 15, isNotKorvel });

function useGiven(opened?: Meeting): MeetingGiven {
  const meetingNames = usePickList('meetingNamesList');
  const centres = usePickList('anganwadisList');
  const providers = usePickList('serviceProvidersList');
  const stored = useHeldRecords<{ userId?: number; name?: string }>(anmProfile as never);
  return useMemo(() => {
    const { anmId, anmName, awcSevikaName, spId } = PLAFormInitialValues(opened);
    const known = anmName ? [{ id: anmId ?? NAMED_ONLY, label: anmName }] : [];
    const around = (stored ?? []).flatMap(({ userId, name = '' }) =>
      userId ? { id: userId, label: name } : [],
    );
    const isHer = ({ id, label }: PickItem) =>
      anmId === NAMED_ONLY || spId !== Provider.Anm ? label === anmName : sameId(id, anmId);
    const names = [awcSevikaName, ...centres.map(({ anganwadiSevikaName }) => anganwadiSevikaName)].filter(
      Boolean,
    );
    return {
      meetingNames,
      // The meeting's own ANM stands first, under the name that the meeting has for her.
      anms:
        spId === Provider.Anm
          ? [...known, ...around.filter((anm) => !isHer(anm))]
          : [...(around.some(isHer) ? [] : known), ...around],
      sevikas: [...new Set(names.map(String))].map((name) => ({ id: name, label: name })),
      providers: byPlace(providers),
    };
  }, [opened, meetingNames, centres, providers, stored]);
}

function buttonFor(role: number | undefined, opened?: Meeting) {
  if (isKorvelSathi(role) && Number(opened?.id)) return text('Update');
  return role === RoleId.UCF && opened ? text('Submit') : text('Save');
}

export function PLAScreenPage({ route: { params = {} } }: ScreenProps<'PLAScreenPage'>) {
  const { formData, isBackLog, isNotKorvel } = params;
  const role = useActing().user?.roleId;
  const isTooEarly = DateUtils.getCompareTodayDate(formData?.scheduledDate);
  useEffect(() => {
    if (!isTooEarly) return;
    AppOkAlert(
      t(
        'PLA meeting entry is not allowed,because the schedule date is greater.Scheduled Meeting Date cannot be future date',
      ),
      () => toList(isBackLog, isNotKorvel),
    );
  }, [isTooEarly, isBackLog, isNotKorvel]);
  return (
    <RecordForm
      kind={pla}
      title={text('PLA Registration')}
      form={meetingForm}
      params={params}
      start={(opened) => PLAFormInitialValues(opened, isBackLog)}
      given={useGiven(formData)}
      save={(typed, editor) => saveMeeting(typed, formData, editor)}
      isFinal={() => isTooEarly}
      button={buttonFor(role, formData)}
      decision={{
        afterRefusal: (reply) =>
          ['EXPECTATION_FAILED', 'CODE_ERROR'].includes(String(statusOf(reply))) && backToApproval(),
      }}
      onSaved={({ state }) => toList(isBackLog && state === 'sent', isNotKorvel)}
      onBackKey={goHome}
    />
  );
}
