import type { RecordModeKey } from '@/records/chain';

import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { change, nameOf } from '../kinds';
import { both, table } from '../lists';
import type { Stage } from '../seeding';
import type { Fields, Row, Store } from '../store';
import { attach } from '../uploads';

const venues = table(
  'Id venueName venueNameHn meetingId isRural isUrban',
  `1 | Panchayat building | पंचायत भवन | 1 | true | true
  2 | Anganwadi centre | आंगनवाड़ी केंद्र | 1 | true | true
  3 | School | स्कूल | 1 | true | false
  4 | Community hall | सामुदायिक भवन | 1 | true | true
  5 | Others | अन्य | 1 | true | true
  6 | Health and wellness centre | हेल्थ एंड वेलनेस सेंटर | 2 | true | true
  7 | Community health centre | सामुदायिक स्वास्थ्य केंद्र | 3 | true | true
  8 | Ward office | वार्ड कार्यालय | 1 | false | true`,
);

// The worker's diary: groups 1 and 2 belong to the cluster meeting, 3 to the health centre's, 4 to the block's.
const headerQuestions = table(
  'id quesGrpId fieldType quesName quesNameHn',
  `1 | 1 | Radio Button | Were the home visits of the month held? | क्या महीने की गृह भेंट हुई?
  2 | 1 | Radio Button | Were all deliveries reported? | क्या सब प्रसव बताए गए?
  3 | 1 | Radio Button | Is the drug kit complete? | क्या दवा किट पूरी है?
  7 | 1 | Radio Button | Did a mother die this month? | क्या इस महीने किसी माँ की मृत्यु हुई?
  8 | 1 | Radio Button | Did a child die this month? | क्या इस महीने किसी बच्चे की मृत्यु हुई?
  11 | 2 | Radio Button | Did the Korvel Sathi look at the diary? | क्या कोरवेल साथी ने डायरी देखी?
  12 | 2 | Radio Button | Was a family visited together? | क्या साथ में किसी परिवार से मिले?
  13 | 2 | Textbox | Score | अंक
  21 | 3 | Radio Button | Was the due list made? | क्या ड्यू लिस्ट बनी?
  22 | 3 | Radio Button | Were the high-risk women discussed? | क्या जोखिम वाली महिलाओं पर बात हुई?
  23 | 3 | Textbox | Is any family refusing vaccines? | क्या कोई परिवार टीके से मना कर रहा है?
  31 | 4 | Radio Button | Did the medical officer take part? | क्या मेडिकल ऑफ़िसर आए?
  32 | 4 | Number Picker | Number of patients brought along | साथ लाए मरीज़ों की संख्या
  33 | 4 | Textbox | What was decided? | क्या तय हुआ?`,
);

const lists = {
  getAllMeetingVenues: venues,
  getMeetingVenue: venues,
  getMeetingType: both(
    'meetingName',
    'Cluster meeting | क्लस्टर बैठक\nHSC/HWC meeting | एचएससी/एचडब्ल्यूसी बैठक\nCHC meeting | सीएचसी बैठक',
  ),
  getAllHeaderReportes: table(
    'grpName grpNameHn meetingId',
    `Work of the month | महीने का काम | 1
    Supervision | निगरानी | 1
    Health centre | स्वास्थ्य केंद्र | 2
    Community health centre | सामुदायिक स्वास्थ्य केंद्र | 3`,
  ),
  getAllHeaderQuestions: headerQuestions,
};

const answerLists = ['clusterMeetingList', 'hscHwcMeetingList', 'chcMeetingList'];

/** Gives a seeded meeting a photo, as an upload would. */
export function addPhoto(store: Store, kind: RecordModeKey, { id }: Row, fileIdKey: string): void {
  const file = { documentPath: '/files/demo-poster.png', fileTypeId: 3 };
  const fileId = store.put('media', { ...file, recordId: id }).id;
  change(store, kind, id, { ...file, fileDetails: [file], [fileIdKey]: fileId });
}

const answers: Record<number, Fields> = {
  3: { answer: 'No', reason: 'ओआरएस खत्म है' },
  7: { answer: 'No' },
  8: { answer: 'No' },
  13: { answer: 2 },
  23: { answer: 'Yes,दो परिवार, नया पारा में', reason: 'दो परिवार, नया पारा में' },
  31: { remarks: 'डॉक्टर वर्मा आए' },
  32: { answer: 3 },
  33: { answer: 'अगले महीने जाँच शिविर' },
};

const types = [
  { groups: [1, 2], on: 28, venueTypeId: 1, meetingAgenda: 'ड्यू लिस्ट', more: { reason: '' } },
  { groups: [3], on: 26, venueTypeId: 6, meetingAgenda: 'टीकाकरण', more: { reason: '', anmVerified: false } },
  { groups: [4], on: 22, venueTypeId: 7, meetingAgenda: 'दवा किट', more: { remarks: '' } },
];

/** A meeting with all its answers, on a day of an earlier month on which such meetings are held. */
function meetingOf(meetingTypeId: number, monthsAgo: number): Fields {
  const { groups, on, more, ...own } = types[meetingTypeId - 1]!;
  const today = new Date();
  const held = new Date(today.getFullYear(), today.getMonth() - monthsAgo, on, 12);
  const rows = headerQuestions
    .filter(({ quesGrpId }) => groups.includes(Number(quesGrpId)))
    .map(({ id: quesId, quesGrpId, fieldType, quesName, quesNameHn }) => ({
      quesId,
      quesGrpId,
      fieldType,
      quesName,
      quesNameHn,
      answer: 'Yes',
      ...more,
      ...answers[Number(quesId)],
    }));
  return {
    ...own,
    meetingTypeId,
    meetingDate: day(0, held.toISOString()),
    meetingTime: '11:00:00',
    meridianType: 'AM',
    others: '',
    entryDate: held.toISOString(),
    [answerLists[meetingTypeId - 1]!]: rows,
  };
}

export const diaryDemo: DemoFeature = {
  answers: {
    saveOtherMeetingUpload: attach,
  },
  lists,
  kinds: {
    diaryMeeting: {
      save: 'saveKorvelDiaryMeeting',
      lists: ['getAllMeetingList'],
      one: 'getKorvelDiaryMeetingByid',
      needs: ['meetingTypeId'],
      // A meeting that has changed its type loses the answers of the former one.
      complete: ({ meetingTypeId }) =>
        Object.fromEntries(
          answerLists.flatMap((name, at) => (at + 1 === Number(meetingTypeId) ? [] : [[name, []]])),
        ),
      show: (record) => nameOf(lists.getMeetingType, record.meetingTypeId, 'meetingName', 'meetingNameHn'),
    },
  },
  perWorker({ put, store }) {
    const held: [type: number, monthsAgo: number, Stage][] = [
      [1, 2, 'approved'],
      [3, 2, 'first'],
      [2, 1, 'rejected'],
      [3, 1, 'new'],
      [1, 1, 'new'],
    ];
    for (const [type, monthsAgo, stage] of held) {
      const meeting = put('diaryMeeting', meetingOf(type, monthsAgo), stage);
      if (type !== 3) addPhoto(store, 'diaryMeeting', meeting, 'sdMeetingFileId');
    }
  },
};
