import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import { diaryMeeting } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    KorvelDiaryMeetingScreen: RecordsParams | undefined;
  }
}

/** The worker's diary and its meetings. */
export const diary: Feature = {
  kinds: () => [diaryMeeting],
};
