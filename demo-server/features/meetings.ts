import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf } from '../kinds';
import { both, table } from '../lists';
import type { Stage } from '../seeding';

import { addPhoto } from './diary';

const otherMeetingTypes = table(
  'id meetingName meetingNameHn isRural isUrban',
  `1 | Village meeting | ग्राम सभा | true | false
  2 | Mothers' meeting | माताओं की बैठक | true | true
  3 | Adolescent girls' meeting | किशोरी बैठक | true | true
  4 | Ward meeting | वार्ड बैठक | false | true
  8 | Health and nutrition day | स्वास्थ्य और पोषण दिवस | true | true`,
);

const lists = {
  getMeetingTypeaster: otherMeetingTypes,
  getOtherMeetingServiceMaster: table(
    'serviceName serviceNameHn',
    `Advice on food | खानपान की सलाह
    Weighing of children | बच्चों का वज़न
    Blood pressure check | बीपी की जाँच
    Other | अन्य`,
  ),
  getAllParticipants: both(
    'name',
    `Pregnant women | गर्भवती महिलाएँ
    Mothers | माताएँ
    Adolescent girls | किशोरियाँ
    Village leaders | गाँव के मुखिया
    Anganwadi worker | आंगनवाड़ी सेविका`,
  ),
  getAllWellnessActivity: both(
    'activityName',
    'Yoga | योग\nWalk | पैदल चलना\nGames | खेल\nHealth talk | सेहत की बात',
  ),
};

export const meetingsDemo: DemoFeature = {
  lists,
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
        nameOf(lists.getAllWellnessActivity, record.activityTypeId, 'activityName', 'activityNameHn'),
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
