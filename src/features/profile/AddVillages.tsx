import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { TickBox } from '@/components/fields/TickBox';
import { firstOfEach } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { isUrban } from '@/records/places';
import { useServerQuery } from '@/records/useServerQuery';
import { usePickList } from '@/state/pickLists';

import { pickVillages } from './pickVillages';
import type { PlaceRow, Profile } from './profile';
import { hamletOf } from './requests';
import type { ProfileGiven } from './rules';
import {
  centresOf,
  details,
  getVillagesByHscId,
  isUnplaced,
  placeIdOf,
  placesAround,
  rowsFor,
  withDetails,
  withOnePrimary,
  withPlaces,
} from './villages';

const noPlaces: readonly PlaceRow[] = [];

/**
 * Fills the rows with their anganwadi centres and the places around them, also in a closed section.
 * Without network they keep theirs.
 */
export function VillageCentres() {
  const { form } = useOpenForm();
  const stored = usePickList('villagesList') as readonly PlaceRow[];
  const rows = useFormHand<Profile>().values.villageList ?? [];
  const ids = rows.flatMap(({ villageId }) => villageId || []);
  const { answer } = useServerQuery(ids.length > 0 && centresOf(ids), { once: true });
  const unplaced = rows.filter(isUnplaced).map(({ villageId }) => villageId);
  const { answer: places = noPlaces } = useServerQuery(unplaced.length > 0 && placesAround(unplaced), {
    once: true,
  });
  useEffect(() => {
    const now = (form.all() as Profile).villageList ?? [];
    // What the phone has stored may be older than a row that names its centre.
    const villageList = now.map((row) =>
      withPlaces(withDetails(row, answer ?? (row.anganwadiCode ? [] : stored)), places),
    );
    if (JSON.stringify(villageList) !== JSON.stringify(now)) form.set({ villageList });
  }, [form, answer, stored, places]);
  return null;
}

const isWard = ({ villageId, wardId }: PlaceRow) => !villageId && !!wardId;

/** A ward has no gram panchayat, and seldom a health centre: an empty field would ask for what she cannot give. */
const detailsOf = (row: PlaceRow) =>
  Object.entries(details).filter(([name]) => !isWard(row) || name.startsWith('anganwadi') || row[name]);

/** The button that chooses her villages, and a card for each. */
export function AddVillages() {
  const { language, t } = useLanguage();
  const { values, role, given, set } = useFormHand<Profile, ProfileGiven>();
  const { hscHwcId, districtId, blockId } = values;
  const stored = usePickList('villagesList');
  const ofCentre = useServerQuery(
    stored.length === 0 && !!hscHwcId && getVillagesByHscId(hscHwcId, districtId, blockId),
    {
      once: true,
    },
  );
  const [hasChosen, setChosen] = useState(false);
  const rows = values.villageList ?? [];
  const isKorvel = role === RoleId.KORVEL_RURAL;
  const nameOf = (row: PlaceRow) =>
    String(
      (language === 'hi' && (row.labelHindi ?? row.villageNameHn ?? row.wardNameHn)) ||
        (row.label ?? row.villageName ?? row.wardName ?? ''),
    );

  const setRows = (villageList: readonly PlaceRow[]) => {
    // The form shows the hamlet of her first village: that of one which is taken out is not the next one's.
    const [shown, next] = [rows, villageList].map(hamletOf);
    const tolaName = next && String(values.tolaName ?? '') === shown ? next : values.tolaName;
    set({ villageList, tolaName });
  };
  const choose = async () => {
    const own = rows.map((row) => ({ id: placeIdOf(row) ?? 0, label: nameOf(row) }));
    const offered = firstOfEach([...stored, ...(ofCentre.answer ?? []), ...own]);
    const picked = await pickVillages(
      offered,
      own.map(({ id }) => id),
    );
    if (!picked) return;
    setChosen(true);
    setRows(rowsFor(picked, rows));
  };

  return (
    <View style={styles.all}>
      {isKorvel ? null : (
        <AppButton
          title={isUrban(acting().user) ? t('Select Ward') : t('Select Villages')}
          kind="quiet"
          onPress={choose}
        />
      )}
      {rows.map((row, place) => (
        <View key={place} style={styles.card}>
          <AppText
            preset="HEADING_B_16"
            color="text"
            tx={`${isWard(row) ? t('Ward') : t('Village')}: ${nameOf(row)}`}
          />
          {detailsOf(row).map(([name, label]) => (
            <AppTextField
              key={name}
              title={t(label)}
              mandatory="*"
              value={String((language === 'hi' && row[`${name}Hn`]) || (row[name] ?? ''))}
              disabled
            />
          ))}
          {!isKorvel && row.isPrimary ? (
            <TickBox label={t('Is Primary')} checked disabled onChange={() => {}} />
          ) : null}
          {given.whose !== 'own' || hasChosen ? (
            <AppButton
              title={t('Remove')}
              kind="quiet"
              style={styles.remove}
              onPress={() => setRows(withOnePrimary(rows.filter((_, other) => other !== place)))}
            />
          ) : null}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  all: { width: '100%', gap: space.m },
  card: { padding: space.m, borderWidth: 1, borderColor: tone.edge, borderRadius: radius.m },
  remove: { marginTop: space.s },
});
