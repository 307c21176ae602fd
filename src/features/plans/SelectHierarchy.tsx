import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { getMonthName } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { eachOnce } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { PlaceCard } from '@/components/headers/Datashow';
import { placeIn, useKit } from '@/components/kit';
import { sameId } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import type { Field, FormDeclaration, Situation } from '@/forms/declaration';
import { Hierarchy } from '@/records/places';
import { getLabelByIdAndMasters } from '@/state/labels';
import { usePickList, type PickListItem } from '@/state/pickLists';

import { thisMonth } from './days';
import type { Area } from './decisions';
import type { Id } from './plan';

interface Choice extends Area {
  level: Id;
}

type Given = Record<keyof Area, readonly PickListItem[]> & { blockTypeId?: Id };
type At = Situation<Choice, Given>;

const levels = [
  { id: Hierarchy.cluster, name: 'clusterId', label: 'Cluster', labelHindi: 'क्लस्टर', notIn: 2 },
  { id: Hierarchy.hscHwc, name: 'hscHwcId', label: 'HSC/HWC', labelHindi: 'एचएससी/एचडब्ल्यूसी', notIn: 2 },
  { id: Hierarchy.gp, name: 'gpId', label: 'Gram Panchayat', labelHindi: 'ग्राम पंचायत', notIn: 1 },
  { id: Hierarchy.village, name: 'villageId', label: 'Village', labelHindi: 'गाँव' },
] as const;
const ward = { label: 'Ward', labelHindi: 'वार्ड' };

/** The levels of her block. A level without places says so: choosing it would lead nowhere. */
const levelsOf = ({ given, urban }: At) =>
  levels
    .filter((level) => !('notIn' in level && sameId(level.notIn, given.blockTypeId)))
    .map(({ id, name, ...level }) => {
      const { label, labelHindi } = urban && name === 'villageId' ? ward : level;
      if (given[name].length > 0) return { id, label, labelHindi };
      return { id, label: `${label} (none)`, labelHindi: `${labelHindi} (कोई नहीं)`, disabled: true };
    });
const village = ({ urban }: At) => (urban ? text('Select Ward') : text('Select Village'));

const units = ['clusterId', 'hscHwcId', 'gpId'] as const;

const unit = (level: number, name: (typeof units)[number], label: string): Field<Choice, Given> => ({
  kind: 'choice',
  name,
  label,
  placeholder: label,
  show: ({ values }) => values.level === level,
  items: ({ given }) => eachOnce(given[name]),
  clears: ['villageId'],
});

const locationForm: FormDeclaration<Choice, Given> = {
  name: 'location',
  fields: [
    {
      kind: 'options',
      name: 'level',
      label: text('Select Level'),
      items: levelsOf,
      clears: [...units, 'villageId'],
    },
    unit(Hierarchy.cluster, 'clusterId', text('Select Cluster')),
    unit(Hierarchy.hscHwc, 'hscHwcId', text('Select Hsc/Hwc')),
    unit(Hierarchy.gp, 'gpId', text('Select Gram Panchayat')),
    {
      kind: 'choice',
      name: 'villageId',
      label: village,
      placeholder: village,
      show: ({ values }) => values.level === Hierarchy.village || units.some((name) => values[name]),
      items({ values, given }) {
        // A unit stands in its list once for each of its villages.
        const entries = units.flatMap((name) => given[name].filter(({ id }) => sameId(id, values[name])));
        const isWithin = ({ id }: PickListItem) => entries.some(({ villageId }) => sameId(villageId, id));
        return eachOnce(
          values.level === Hierarchy.village ? given.villageId : given.villageId.filter(isWithin),
        );
      },
    },
  ],
};

function levelOf({ clusterId, hscHwcId, gpId, villageId }: Area): Id {
  if (clusterId) return Hierarchy.cluster;
  if (hscHwcId) return Hierarchy.hscHwc;
  return gpId ? Hierarchy.gp : villageId && Hierarchy.village;
}

/** Where the approver works, and the part of it to which she has narrowed her list. */
export function SelectHierarchy({ area, onChange }: { area: Area; onChange: (area: Area) => void }) {
  const { t, language } = useLanguage();
  const { loginData: user, blockTypesList, locationTypesList } = useKit();
  const [isOpen, setOpen] = useState(false);
  const clusterId = usePickList('bafClustersList');
  const hscHwcId = usePickList('bafHscsList');
  const gpId = usePickList('bafGpsList');
  const villageId = usePickList('villagesList');
  const blockTypeId = user?.blockTypeId;
  const given = useMemo(
    () => ({ clusterId, hscHwcId, gpId, villageId, blockTypeId }),
    [clusterId, hscHwcId, gpId, villageId, blockTypeId],
  );

  const chosen = (name: keyof Area) => getLabelByIdAndMasters(given[name], area[name], language);
  const { year, monthId } = thisMonth();
  const left = {
    [t('District')]: placeIn(language, user, 'district'),
    [t('Block/CHCs')]: placeIn(language, user, 'block'),
    [t('Gram Panchayat')]: chosen('gpId'),
    [t('Cluster')]: chosen('clusterId') ?? '',
    [t('HSC/HWC')]: chosen('hscHwcId') ?? placeIn(language, user, 'hscHwc') ?? user?.hscHwcName,
  };
  const right = {
    [t('Month')]: t(getMonthName(String(monthId))),
    [t('Year')]: String(year),
    [t('Village')]: chosen('villageId'),
    [t('Block Type')]: getLabelByIdAndMasters(blockTypesList, blockTypeId, language),
    [t('Location Type')]: getLabelByIdAndMasters(locationTypesList, user?.locationTypeId, language),
  };
  return (
    <View>
      <PlaceCard columns={[left, right]} />
      <AppButton
        title={t('Select Location')}
        kind="quiet"
        icon="map-pin"
        onPress={() => setOpen(true)}
        style={styles.button}
      />
      {isOpen ? (
        <FormDialog
          title={text('Select Location')}
          form={locationForm}
          start={{ ...area, level: levelOf(area) }}
          given={given}
          button={text('Submit_picker')}
          onSubmit={({ level: _level, ...picked }) => onChange(picked)}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  button: { margin: space.xs },
});
