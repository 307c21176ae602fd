import { useEffect, useMemo } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { RecordForm } from '@/forms/RecordForm';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { defineQuery, itemsFrom } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import type { ScreenProps } from '@/routes';
import { api } from '@/server/api';
import { useOnline } from '@/server/useOnline';
import { usePickList, type ReferenceName } from '@/state/pickLists';

import { startOfDeath } from './death';
import { deathForm } from './deathForm';
import { useHouseholds } from './fields';
import { death } from './kinds';
import { useKnownPlaces } from './knownPlaces';

/** The ANMs of the signed-in user's own area, by their user ids. */
const anmsAround = defineQuery(
  async (): Promise<PickItem[]> => {
    const { userCode, stateId, districtId, blockId, clusterId } = acting().user ?? {};
    const location = {
      stateId,
      districtIds: [districtId],
      blockTypeId: 1,
      blockIds: [blockId],
      locationTypeId: 1,
      hierarchyTypeId: null,
      clusterIds: [clusterId],
      hscHWCId: 0,
      hscHwcIds: [],
      gpIds: [],
    };
    const reply = api.user.getKorvelList(
      {},
      { userCode, page: 0, size: 1000 },
      { roleIds: [RoleId.ANM], location },
    );
    // The request has the ANM's name as the server lists it, in whatever language the form is filled.
    return (await itemsFrom(reply, 'name')).map(({ userId, label }) => ({ id: Number(userId), label }));
  },
  { own: true },
);

const none: readonly PickItem[] = [];

function useSorted(name: ReferenceName): readonly PickItem[] {
  const items = usePickList(name);
  return useMemo(
    () =>
      items
        .map((item) => ({
          ...item,
          label: item.label || 'Unknown',
          labelHindi: item.labelHindi || t('Unknown'),
        }))
        .sort((one, other) => one.label.localeCompare(other.label)),
    [items],
  );
}

/** A death, as its worker registers it and her supervisors decide on it. */
export function DeathRegistrationScreen({ route: { params } }: ScreenProps<'DeathRegistrationScreen'>) {
  const { families, hasNone } = useHouseholds(params?.formData);
  const lacksFamily = hasNone && !params?.approval;
  useEffect(() => {
    if (lacksFamily) AppOkAlert(t('Please register family'));
  }, [lacksFamily]);

  const given = {
    families,
    online: useOnline() !== false,
    districts: useSorted('districtsList'),
    places: useSorted('deathPlacesList'),
    // The server calls the causes "types".
    causes: useSorted('deathTypesList'),
    anms: useServerQuery(anmsAround(), { once: true }).answer ?? none,
    known: useKnownPlaces(),
  };
  return (
    <RecordForm
      kind={death}
      title={text('Death Registration')}
      form={deathForm}
      params={params}
      start={startOfDeath}
      given={given}
    />
  );
}
