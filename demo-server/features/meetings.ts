import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf } from '../kinds';
import { otherMeetingTypes } from '../lists';
import type { Stage } from '../seeding';

import { addPhoto } from './diary';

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
  perWorker({ put, store }) {
    const held: [stage: Stage, meetingAgenda: string, activityAgenda: string][] = [
      ['approved', 'साफ़ पानी', 'सुबह की सैर'],
      ['rejected', 'खून की कमी', 'बच्चों के खेल'],
      ['new', 'खानपान', 'योग'],
    ];
    for (const [at, [stage, meetingAgenda, activityAgenda]] of held.entries()) {
      const date = day(10 * at - 26);
      const both = { meridianType: 'AM', venueTypeId: 2, entryDate: new Date(date).toISOString() };
      const meeting = {
        meetingTypeId: [8, 3, 2][at],
        meetingDate: date,
        meetingTime: '11:00:00',
        meetingAgenda,
        korvelOmParticipantList: [{ participantId: 1 }, { participantId: 2 }],
        korvelOmServiceList: [{ serviceId: 1 }],
      };
      const activity = {
        activityTypeId: [2, 3, 1][at],
        activityDate: date,
        activityTime: '07:00:00',
        activityAgenda,
        wellnessActParticipantList: [{ participantId: 3 }],
      };
      const other = put('otherMeeting', { ...both, ...meeting }, stage);
      const wellness = put('wellness', { ...both, ...activity }, stage);
      if (stage === 'new') continue;
      addPhoto(store, 'otherMeeting', other, 'otherMeetingFileId');
      addPhoto(store, 'wellness', wellness, 'activityMeetingFileId');
    }
  },
};
