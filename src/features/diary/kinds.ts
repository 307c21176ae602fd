import { text } from '@/base/texts';
import { workerRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const diaryMeeting = defineKind<AnyRecord>({
  title: text('Diary meetings'),
  entity: 'KorvelDiaryMeeting',
  listName: names.KORVEL_DIARY_MEETING_REGISTRATION_LIST,
  mode: 'diaryMeeting',
  list: api.master.getAllMeetingList,
  roles: workerRoles,
});
