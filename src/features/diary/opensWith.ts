import { forWorker } from '@/records/forWorker';
import { listRecords, refreshList } from '@/records/lists';
import type { OpensWith } from '@/routes';

import { diaryMeeting } from './diaryMeeting';

export const opensWith: OpensWith = {
  async KorvelDiaryEditScreen() {
    await forWorker(26);
    await refreshList(diaryMeeting);
    return { formData: (await listRecords(diaryMeeting))[0] };
  },
  WeeklyReportDairyListScreen: () => forWorker(25),
  ClusterMeetingListScreen: () => forWorker(26),
  HscHwcMeetingListScreen: () => forWorker(27),
  CHCVisitDetailsListScreen: () => forWorker(28),
};
