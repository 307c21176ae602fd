import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf } from '../kinds';
import { otherMeetingTypes } from '../lists';

export const meetingsDemo: DemoFeature = {
  kinds: {
    otherMeeting: {
      save: 'saveOtherMeetingReg',
      lists: ['getOtherMeetingListByUserCode'],
      needs: ['meetingTypeId'],
      show: (record) => nameOf(otherMeetingTypes, record.meetingTypeId, 'meetingName', 'meetingNameHn'),
    },
    wellness: {
      save: 'saveWellnessActivity',
      lists: ['getWellnessListById'],
      show: (record) =>
        nameOf(listOf('getAllWellnessActivity'), record.activityTypeId, 'activityName', 'activityNameHn'),
    },
  },
  perWorker({ put }) {
    const meeting = {
      meetingDate: day(-6),
      meetingTime: '11:00:00',
      meridianType: 'AM',
      entryDate: new Date().toISOString(),
    };
    const guests = {
      korvelOmParticipantList: [{ participantId: 1 }],
      korvelOmServiceList: [{ serviceId: 1 }],
    };
    put('otherMeeting', { ...meeting, meetingTypeId: 2, venueTypeId: 2, meetingAgenda: 'खानपान', ...guests });
    const activity = {
      activityDate: day(-4),
      activityTime: '07:00:00',
      meridianType: 'AM',
      activityAgenda: 'योग',
    };
    const wellnessActParticipantList = [{ participantId: 3 }];
    put('wellness', { ...activity, activityTypeId: 1, venueTypeId: 3, wellnessActParticipantList });
  },
};
