import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf } from '../kinds';

export const diaryDemo: DemoFeature = {
  kinds: {
    diaryMeeting: {
      save: 'saveKorvelDiaryMeeting',
      lists: ['getAllMeetingList'],
      one: 'getKorvelDiaryMeetingByid',
      needs: ['meetingTypeId'],
      show: (record) =>
        nameOf(listOf('getMeetingType'), record.meetingTypeId, 'meetingName', 'meetingNameHn'),
    },
  },
  perWorker({ put }) {
    const meeting = {
      meetingDate: day(-6),
      meetingTime: '11:00:00',
      meridianType: 'AM',
      entryDate: new Date().toISOString(),
    };
    const quesName = 'Were the home visits of the month held?';
    const clusterMeetingList = [{ quesId: 1, quesGrpId: 1, quesName, answer: 'Yes', reason: '' }];
    put('diaryMeeting', {
      ...meeting,
      meetingTypeId: 1,
      venueTypeId: 1,
      meetingAgenda: 'ड्यू लिस्ट',
      clusterMeetingList,
    });
  },
};
