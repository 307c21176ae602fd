import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { Facts } from '@/components/frames/Facts';
import type { PickItem } from '@/components/pickers/items';
import { radius, space, tone } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { nameOrNA } from '@/lists/buttonTables';
import { useActing } from '@/records/acting';
import type { AnyRecord, DecisionRules } from '@/records/kinds';
import { isPhoneKey } from '@/records/needs';
import { usePlaces } from '@/records/places';
import { asItems } from '@/records/queries';
import { monthOf, yearOf } from '@/records/rows';
import { useHeldRecords } from '@/records/useRecords';
import { navigationRef, returnTo, type FormParams, type ScreenProps } from '@/routes';
import { isTurnedDown, statusOf } from '@/server/api';
import { useAppSelector } from '@/state';
import { pickList } from '@/state/pickLists';

import { family } from '../families/family';

import { followUpForm, lockedPlaces, recordForm, type Given } from './forms';
import { nddFollowUp, nddRecord } from './kinds';
import { startOfFollowUp, startOfRecord, type Stored, type Values } from './record';

const decision: DecisionRules<Values> = {
  afterRefusal(reply, approved) {
    const leaves = isTurnedDown(reply) || (approved && statusOf(reply) === 417);
    if (leaves && navigationRef.canGoBack()) navigationRef.goBack();
  },
};

/** What both forms hand to their `RecordForm`. */
const shared = (params?: FormParams<Stored>) => ({
  params: params as FormParams<Values> | undefined,
  decision,
  ofMonth: true,
  onSaved: () => returnTo('NDDListFormPage', { formId: 42, isNotKorvel: params?.isNotKorvel }),
});

/** The families that the server has numbered, and those of the stored children. */
function useFamilyIds(stored?: Stored): readonly PickItem[] {
  const held = useHeldRecords(family);
  return useMemo(() => {
    const ids = [...(stored?.nddDetails ?? []), ...(held ?? [])].map(({ familyMbrId }) =>
      Number(familyMbrId),
    );
    return [...new Set(ids)].filter((id) => id && !isPhoneKey(id)).map((id) => ({ id, label: String(id) }));
  }, [stored, held]);
}

/** A place is named by the record, by the worker's profile or by the phone's lists, in this order. */
function useNames(stored?: Stored, session?: Stored): Given['names'] {
  const { user, worker } = useActing();
  const master = useAppSelector((state) => state.master);
  return useMemo(() => {
    const holders = [stored, worker, user] as (AnyRecord | undefined)[];
    const named = (id: string, label: string) =>
      holders.flatMap((one) => (one?.[id] && one[label] ? asItems([one], label, id) : []));
    const places = lockedPlaces.map(({ name, ...place }) => {
      const listed = 'list' in place ? pickList(place.list, master[place.list]) : [];
      return [name, [...named(name, name.replace(/Id$/, 'Name')), ...listed]];
    });
    const { fnYearId, financialYear, fnYear } = stored ?? session ?? {};
    return {
      ...Object.fromEntries(places),
      fnYearId: fnYearId
        ? [{ id: fnYearId, label: String(financialYear ?? fnYear ?? yearOf({ fnYearId })) }]
        : undefined,
      anganwadiId: asItems(master.anganwadisList, 'anganwadiSevikaName'),
      anmId: named('anmId', 'anmName'),
    };
  }, [stored, session, user, worker, master]);
}

export function NDDRegistrationPage({ route: { params } }: ScreenProps<'NDDRegistrationPage'>) {
  const { formData: stored, addItem: session } = params ?? {};
  const given = {
    families: useFamilyIds(stored),
    places: usePlaces(stored),
    names: useNames(stored, session),
  };
  return (
    <RecordForm<Values, Given>
      {...shared(params)}
      kind={nddRecord}
      title={text('NATIONAL DEWORMING DAY')}
      form={recordForm}
      subject={session && `${session.fnYearId}/${session.monthId}`}
      start={() => startOfRecord(stored, session)}
      given={given}
    />
  );
}

export function NDDFollowUPUpDatePage({ route: { params } }: ScreenProps<'NDDFollowUPUpDatePage'>) {
  const at = useLanguage();
  const session = params?.formData;
  return (
    <RecordForm
      {...shared(params)}
      kind={nddFollowUp}
      title={text('NDD Follow-UP')}
      form={followUpForm}
      start={() => startOfFollowUp(session)}
      given={{ fromDate: session?.fromDate }}
      button={session ? text('Update') : text('Save')}
    >
      {session ? (
        <View style={styles.session}>
          <Facts
            lines={[
              // One that waits names its session by numbers alone.
              [
                text('Financial Year'),
                session.financialYear || session.fnYear || yearOf({ ...session }) || at.t('NA'),
              ],
              [
                text('Session'),
                session.monthName || !session.monthId
                  ? nameOrNA(at, session.monthName, session.monthNameHn)
                  : monthOf({ ...session }),
              ],
            ]}
          />
        </View>
      ) : null}
    </RecordForm>
  );
}

const styles = StyleSheet.create({
  session: { padding: space.m, backgroundColor: tone.surface, borderRadius: radius.m },
});
