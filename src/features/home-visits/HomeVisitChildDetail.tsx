import { useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { RecordList } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { defineQuery } from '@/records/queries';
import { saveRecord } from '@/records/save';
import { useHeldRecords } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { openScreen, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { HomeVisitDaysRepository } from '@/store';

import { ChildDataShowHbncHome } from './ChildDetails';
import {
  canFill,
  canReport,
  HOME_VISITS,
  opensAfterSync,
  scheduleOf,
  type ChildFacts,
  type ScheduleEntry,
} from './children';
import { homeVisit, missedVisit, tappedChild } from './kinds';
import { schedule } from './lists';
import { missedForm } from './missedForm';
import { useChild } from './useChild';
import { missedReport } from './visit';

/** The visit days of a healthy child, for a child whose own schedule has not reached the phone. */
const usualDays = defineQuery(async (): Promise<ScheduleEntry[]> => {
  const days = await HomeVisitDaysRepository.findRows({ isHighRisk: false, hvStatusId: 1 });
  return days.map(({ id, visitDays }) => ({ id: Number(id), visitDays: Number(visitDays) }));
});

const opensNothing = () => {};

/** A child's planned visits: each can be filled in, or reported as not made. */
export function HomeVisitChildDetail({ route }: ScreenProps<'HomeVisitChildDetail'>) {
  const { formData: listed, isOverVisits } = route.params;
  const { childId } = listed;
  const { t } = useLanguage();
  useBackQuestion();
  const source = useChild(tappedChild, childId);
  const [detail] = source.records;
  const child: ChildFacts = detail ?? listed;
  const visits = useHeldRecords(homeVisit, { childId });
  const usual = useServerQuery(!detail && !source.loading && usualDays(), { once: true }).answer;
  const [missed, setMissed] = useState<ScheduleEntry>();
  const [reported, setReported] = useState<readonly number[]>([]);

  const records = useMemo(
    () => (detail && visits ? scheduleOf(detail, visits, reported) : (usual ?? [])),
    [detail, visits, reported, usual],
  );
  const actions = useMemo(
    (): RowAction<ScheduleEntry>[] => [
      {
        icon: 'edit',
        name: text('Fill'),
        show: canFill,
        press: (selectedItem) => openScreen('HbncHomeVisitScreen', { formData: child, selectedItem }),
      },
      { icon: 'x-circle', name: text('Not Visited'), show: canReport, press: setMissed },
    ],
    [child],
  );
  const close = () => setMissed(undefined);
  const isClosed = visits?.some(({ isCaseCloser }) => isCaseCloser === true);
  const isWaiting = !isClosed && opensAfterSync(records, !!detail);

  return (
    <>
      <RecordList
        list={schedule}
        source={{ ...source, records }}
        onOpen={opensNothing}
        actions={actions}
        startsAt={canFill}
        onBack={() =>
          isOverVisits
            ? returnTo('HbncHomeVisitListScreen', { formId: HOME_VISITS, childId })
            : returnTo('HomeVisitChildList', { formId: HOME_VISITS })
        }
      >
        <ChildDataShowHbncHome child={child} />
        {isWaiting ? (
          <AppText
            preset="PARAGRAPH_2M_14"
            style={styles.hint}
            tx={t(
              'The next visit opens once your data has been sent and the new schedule has come. Press "Sync Data" when there is a network.',
            )}
          />
        ) : null}
      </RecordList>
      {missed ? (
        <FormDialog
          title={text('Not Visited')}
          form={missedForm}
          start={{ hvReasonId: null, reasonRemarks: null }}
          given={undefined}
          button={text('Submit')}
          footer={<AppButton title={t('Cancel')} kind="quiet" onPress={close} style={styles.cancel} />}
          onSubmit={(reason, editor) =>
            saveRecord(missedVisit, missedReport(child, missed, reason), undefined, editor)
          }
          onDone={() => setReported((days) => [...days, Number(missed.visitDays)])}
          onClose={close}
        />
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  cancel: { marginHorizontal: space.m, marginTop: space.s },
  hint: { margin: space.xs, padding: space.s, color: tone.waiting, backgroundColor: tone.waitingSoft },
});
