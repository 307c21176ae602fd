import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const otherMeetingMode = defineMode({
  key: 'otherMeeting',
  modeId: 44,
  modeName: 'OTHER_MEETING',
  counts: ['korvelOtherMeetingRecords', 'approvalStatusKorvelOtherMeeting'],
  approval: { title: text('Other Meeting'), formId: 189, list: 'OtherMeetingListPage' },
});

export const wellnessMode = defineMode({
  key: 'wellness',
  modeId: 45,
  modeName: null,
  counts: ['wellnessActivityRecords', 'approvalStatusWellnessActivity'],
  approval: { title: text('Wellness Activity'), formId: 4501, list: 'WellnessActivityListPage' },
});
