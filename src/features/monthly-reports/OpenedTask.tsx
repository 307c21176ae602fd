import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { getLabelByIdAndMasters } from '@/state/labels';

import type { WorkLists } from '../plans/pickLists';
import type { Id } from '../plans/plan';

import type { Report, Task } from './report';

/** The task as it was when the form opened: the fields below may come to say something else. */
export function OpenedTask({ task }: { task: Task }) {
  const { t, language } = useLanguage();
  const { given, urban } = useFormHand<Report, WorkLists>();
  const named = (list: keyof WorkLists, id?: Id) =>
    id ? (getLabelByIdAndMasters(given[list], id, language) ?? String(id)) : undefined;
  const line = (label: string, value?: string | null) =>
    value ? <AppText color="text" preset="PARAGRAPH_2M_14" tx={`${label} ${value}`} /> : null;
  return (
    <View style={styles.card}>
      <AppText color="text" preset="HEADING_B_16" tx={`${t('Task')} 1`} />
      {line(t('AdvanceWork :'), named('works', task.advncWorkId))}
      {line(t('Other AdvanceWork'), task.otherAdvncWrk)}
      {line(t('Other Visit :'), task.otherVisit)}
      {line(t('Place Visit :'), named('places', task.placeVisitId))}
      {urban
        ? line(`${t('Ward')} :`, named('wards', task.wardId))
        : line(t('VillageId :'), named('villages', task.villageId))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', padding: space.m, borderRadius: radius.m, backgroundColor: tone.locked },
});
