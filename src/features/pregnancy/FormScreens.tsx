import { useEffect, useMemo } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { RecordForm } from '@/forms/RecordForm';
import { backWhenTurnedDown } from '@/forms/deciding';
import { useHeldRecords, useServerCopy } from '@/records/useRecords';
import { goHome, type ScreenProps } from '@/routes';
import { isTurnedDown, statusOf } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import { family } from '../families/family';
import { useFamilies } from '../families/familyChoice';

import { DeleteUnsent } from './DeleteUnsent';
import { anc, isClosed, startOfAnc } from './anc';
import { ancForm } from './ancForm';
import { delivery, startOfDelivery } from './delivery';
import { deliveryForm } from './deliveryForm';
import { buttonFor } from './fields';
import { nameLine, noneAmong, pregnantWoman, startOfRegistration, type PregnantWoman } from './pregnantWoman';
import { registrationForm } from './registrationForm';
import { usePregnancies } from './womanChoice';
import { useWomenOnOffer } from './womenOnOffer';

const decidedOn = (woman: PregnantWoman) => (approved: boolean) =>
  `${nameLine(woman)}\n${approved ? t('Record approved successfully') : t('Record rejected successfully')}`;

/** The registration of a pregnancy, as a worker enters it and her supervisors decide on it. */
export function PregnantWomenDetailsScreen({ route: { params } }: ScreenProps<'PregnantWomenDetailsScreen'>) {
  const opened = params?.formData;
  const women = useWomenOnOffer();
  const all = useFamilies(
    useMemo(() => opened && { ...opened, hofName: null, villageId: null, wardId: null }, [opened]),
  );
  const families = useMemo(() => {
    const offered = opened ? [opened] : women.map(({ woman }) => woman);
    return all.filter(({ id }) => offered.some(({ familyMbrId }) => sameId(familyMbrId, id)));
  }, [all, opened, women]);
  const noSymptom = noneAmong(usePickList('symptomsList'));

  const hasNoFamily = useHeldRecords(family)?.length === 0 && !params?.approval;
  useEffect(() => {
    if (hasNoFamily) AppOkAlert(t('Please register family'));
  }, [hasNoFamily]);

  return (
    <RecordForm
      kind={pregnantWoman}
      title={text('Pregnant Women Details')}
      form={registrationForm}
      params={params}
      start={startOfRegistration}
      given={{ families, women, noSymptom }}
      decision={opened && { success: decidedOn(opened), afterRefusal: backWhenTurnedDown() }}
      button={buttonFor(opened)}
      onBackKey={goHome}
    />
  );
}

export function ANCDetailsFormScreen({ route: { params }, navigation }: ScreenProps<'ANCDetailsFormScreen'>) {
  const pregnancies = usePregnancies();
  const listed = usePickList('symptomsList');
  const symptoms = useMemo(() => [...listed].reverse(), [listed]);
  const opened = params?.formData;
  const accepted = useServerCopy(anc, opened);
  return (
    <RecordForm
      kind={anc}
      title={text('ANC Details')}
      form={ancForm}
      params={params}
      start={startOfAnc}
      given={{ ...pregnancies, symptoms, opened, accepted }}
      isFinal={isClosed}
      below={<DeleteUnsent opened={opened} />}
      decision={{
        // The forms of registration and delivery stay open after a rejection that is turned down. This one closes.
        afterRefusal: (reply, approved) =>
          (isTurnedDown(reply) || (approved && statusOf(reply) === 417)) && navigation.goBack(),
      }}
      button={buttonFor(opened)}
      onBackKey={goHome}
    />
  );
}

export const DeliveryDetailsFormScreen = ({
  route: { params },
}: ScreenProps<'DeliveryDetailsFormScreen'>) => (
  <RecordForm
    kind={delivery}
    title={text('Delivery Details')}
    form={deliveryForm}
    params={params}
    start={startOfDelivery}
    given={usePregnancies()}
    decision={{ afterRefusal: backWhenTurnedDown() }}
    button={buttonFor(params?.formData)}
    onBackKey={goHome}
  />
);
