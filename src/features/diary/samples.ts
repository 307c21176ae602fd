import { listRecords, refreshList } from '@/records/lists';
import { forWorker } from '@/records/sampleWorker';
import type { Samples } from '@/routes';

import { diaryMeeting } from './diaryMeeting';

export const samples: Samples = {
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
