import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { getLabelByIdAndMasters } from '@/state/labels';
import { usePickList } from '@/state/pickLists';

import { cameBack } from '../plans/monthCards';
import type { WorkLists } from '../plans/pickLists';
import type { Id } from '../plans/plan';

import { placeOf, type Report, type Subject } from './report';

/**
 * Shows the task as it was when the form opened, since its fields change below. Work that is approved already has no
 * fields, and is only read here.
 */
export function OpenedTask({ subject }: { subject: Subject }) {
  const { t, language } = useLanguage();
  const { given, urban } = useFormHand<Report, WorkLists>();
  const statuses = usePickList('activityStatusList');
  const { approved, isReported } = subject;
  const task = subject.task ?? approved?.task;
  const named = (list: keyof WorkLists, id?: Id) =>
    id ? (getLabelByIdAndMasters(given[list], id, language) ?? String(id)) : undefined;
  const line = (label: string, value?: string | null) =>
    value ? <AppText color="text" preset="PARAGRAPH_2M_14" tx={`${label} ${value}`} /> : null;
  const rejection = isReported && task ? cameBack(task) : undefined;
  const settled = (title: string) => (
    <AppText preset="PARAGRAPH_1M_16" style={styles.approved} tx={`${title}: ${t('Approved')}`} />
  );
  return (
    <View style={styles.card}>
      {task ? (
        <>
          <AppText color="text" preset="HEADING_B_16" tx={`${t('Task')} 1`} />
          {line(t('AdvanceWork :'), named('works', task.advncWorkId))}
          {line(t('Other AdvanceWork'), task.otherAdvncWrk)}
          {line(t('Other Visit :'), task.otherVisit)}
          {line(t('Place Visit :'), named('places', task.placeVisitId))}
          {urban
            ? line(`${t('Ward')} :`, named('wards', placeOf(task, isReported)))
            : line(t('VillageId :'), named('villages', task.villageId))}
          {rejection ? <AppText preset="PARAGRAPH_2M_14" style={styles.rejected} tx={rejection} /> : null}
        </>
      ) : null}
      {approved?.task ? (
        <>
          {line(`${t('Task Done in Details')} :`, approved.task.workDone)}
          {line(
            `${t('Activity Status')} :`,
            getLabelByIdAndMasters(statuses, approved.task.activityStatusId, language),
          )}
          {settled(t('Task'))}
        </>
      ) : null}
      {approved?.rows.map((row, place) => (
        <View key={place}>
          {line(`${t('Work Details')} :`, row.workDetail)}
          {settled(t('Additional Work'))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { width: '100%', padding: space.m, borderRadius: radius.m, backgroundColor: tone.locked },
  approved: { color: tone.main },
  rejected: { color: tone.wrong },
});
