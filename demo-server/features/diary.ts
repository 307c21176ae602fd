import type { RecordModeKey } from '@/records/chain';

import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { change, listOf, nameOf } from '../kinds';
import { headerQuestions } from '../questions';
import type { Stage } from '../seeding';
import type { Fields, Row, Store } from '../store';

const lists = ['clusterMeetingList', 'hscHwcMeetingList', 'chcMeetingList'];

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
    [lists[meetingTypeId - 1]!]: rows,
  };
}

export const diaryDemo: DemoFeature = {
  kinds: {
    diaryMeeting: {
      save: 'saveKorvelDiaryMeeting',
      lists: ['getAllMeetingList'],
      one: 'getKorvelDiaryMeetingByid',
      needs: ['meetingTypeId'],
      // The answers of the type that it had before go with that type.
      complete: ({ meetingTypeId }) =>
        Object.fromEntries(
          lists.flatMap((name, at) => (at + 1 === Number(meetingTypeId) ? [] : [[name, []]])),
        ),
      show: (record) =>
        nameOf(listOf('getMeetingType'), record.meetingTypeId, 'meetingName', 'meetingNameHn'),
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
