import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature } from '@/routes';

import { otherMeeting } from './kinds';

declare module '@/base/screens' {
  interface Screens {
    OtherMeetingListPage: RecordsParams | undefined;
    WellnessActivityListPage: RecordsParams | undefined;
  }
}

/** Other meetings and wellness activities. */
export const meetings: Feature = {
  kinds: () => [otherMeeting],
};
