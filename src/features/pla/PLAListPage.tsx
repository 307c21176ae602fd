import { useMemo } from 'react';

import { CustomMarquee } from '@/components/headers/CustomMarquee';
import { RecordList } from '@/lists/RecordList';
import type { RecordsParams } from '@/lists/RecordsScreen';
import { ofWorker, useActing } from '@/records/acting';
import { useAsTheyStand } from '@/records/asTheyStand';
import { isFromHub, isPendingFor, isWorker } from '@/records/chain';
import { defineQuery, listFrom } from '@/records/queries';
import { useRecords } from '@/records/useRecords';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goToStart, openScreen, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api } from '@/server/api';
import { useOnline } from '@/server/useOnline';

import { pla, type Meeting } from './meeting';
import { asListed, backlogList, heldBacklog, meetingList, prepareBacklog } from './meetingList';

const backlogOf = defineQuery(() =>
  listFrom<Meeting>(api.user.getBacklogPlaListById(ofWorker()), {
    refusedIsEmpty: true,
  }),
);

const none: readonly never[] = [];

function PLAContainerList({ params = {}, isBackLog }: { params?: RecordsParams; isBackLog: boolean }) {
  const { formId, formData, approval = false, isNotKorvel } = params;
  const isHanded = isFromHub(pla.mode, formId);
  const role = useActing().user?.roleId ?? 0;
  const isOnline = useOnline();
  const stored = useRecords(pla);
  const given = useAsTheyStand(pla.mode, (Array.isArray(formData) ? formData : none) as readonly Meeting[]);
  const backlog = useServerList(isBackLog && isOnline && backlogOf());
  useBackQuestion();

  // Where the server's backlog does not come, the phone's own meetings stand in for it.
  const isAsked = isBackLog && isOnline !== false && !(backlog.problem && backlog.records.length === 0);
  const records = useMemo(() => {
    if (isHanded) {
      const waiting = () =>
        stored.records.filter((meeting) => meeting.sync_status !== 0 && isPendingFor(role, 'pla', meeting));
      return asListed(Array.isArray(formData) ? given : waiting(), false);
    }
    if (!isAsked) return isBackLog ? heldBacklog(stored.records) : asListed(stored.records, false);
    // A meeting that she has entered and not sent yet is still in the server's backlog.
    const unsent = new Map(
      stored.records.flatMap((meeting) => (meeting.sync_status === 0 ? [[meeting.id, meeting]] : [])),
    );
    return asListed(
      prepareBacklog(backlog.records).map((meeting) => unsent.get(meeting.id) ?? meeting),
      true,
    );
  }, [isHanded, formData, given, role, isAsked, isBackLog, stored.records, backlog.records]);

  const back = () => {
    if (isWorker(role)) goToStart();
    else if (approval) backToApproval();
    else returnTo('KorvelListPage', { formId: 15 });
  };
  return (
    <RecordList
      list={isBackLog ? backlogList : meetingList}
      source={{ ...(isBackLog && isOnline !== false ? backlog : stored), records }}
      handed={isHanded ? records : undefined}
      onItsWay={isHanded ? { kind: pla } : undefined}
      onOpen={({ comesLater: _later, meetingDay: _held, scheduledDay: _planned, ...meeting }) =>
        openScreen('PLAScreenPage', { formData: meeting, approval, isNotKorvel, isBackLog })
      }
      onBack={back}
    >
      {isOnline ? <CustomMarquee /> : null}
    </RecordList>
  );
}

export const PLAListPage = ({ route }: ScreenProps<'PLAListPage'>) => (
  <PLAContainerList params={route.params} isBackLog={false} />
);

export const PLABackLogListPage = ({ route }: ScreenProps<'PLABackLogListPage'>) => (
  <PLAContainerList params={route.params} isBackLog />
);
