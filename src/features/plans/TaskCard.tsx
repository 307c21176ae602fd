import { memo } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { useLanguage } from '@/base/texts';
import { radius, rowText, space, tone } from '@/components/theme/look';
import { useListSituation } from '@/lists/RecordList';
import { getLabelByIdAndMasters } from '@/state/labels';

import { asDay } from './days';
import { reasonOf } from './monthCards';
import type { WorkLists } from './pickLists';
import { isApproved, Place, type AprTask, type Id } from './plan';
import { isOfVillage } from './task';

interface Props {
  task: AprTask;
  lists: WorkLists;
  place: number;
  onPress?: (place: number) => void;
}

export const TaskCard = memo(function TaskCard({ task, lists, place, onPress }: Props) {
  const { t, language } = useLanguage();
  const { statusText, urban } = useListSituation(false);
  const named = (list: keyof WorkLists, id: Id = null) => getLabelByIdAndMasters(lists[list], id, language);
  const isDone = task.formStatus === 'Approved' || isApproved(task);
  const line = (title: string, value?: string | null, color: string = tone.ink) =>
    value ? (
      <Text style={styles.line}>
        {`${title} : `}
        <Text style={[styles.value, { color }]}>{value}</Text>
      </Text>
    ) : null;
  const isAtCluster = Number(task.placeVisitId) === Place.Cluster;
  const village = urban
    ? line(t('Ward'), named('wards', task.wardId))
    : line(t('Village'), named('villages', task.villageId));
  return (
    <Pressable onPress={() => onPress?.(place)} role={onPress && 'button'} style={styles.card}>
      {line(t('Date'), asDay(task.date))}
      {line(t('Day'), task.day && t(task.day))}
      {line(t('Advance Work'), named('works', task.advncWorkId) ?? task.advance_work ?? task.advncWorkName)}
      {line(t('Other Advance Work'), task.otherAdvncWrk)}
      {line(
        t('Form Status'),
        statusText(task.statusId) || task.formStatus,
        isDone ? tone.main : tone.waiting,
      )}
      {line(t('Reject Reason'), reasonOf(task), tone.wrong)}
      {line(t('Work to be Done in Details'), task.workDone)}
      {line(t('Place of Visit'), named('places', task.placeVisitId))}
      {isAtCluster ? line(t('Cluster'), named('clusters', task.clusterId)) : null}
      {isOfVillage(task) ? village : null}
      {line(t('Other visit details'), task.otherVisit)}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  card: { padding: space.m, gap: space.xs, borderWidth: 1, borderColor: tone.edge, borderRadius: radius.m },
  line: { ...rowText, color: tone.inkSoft },
  value: { fontWeight: '500' },
});
