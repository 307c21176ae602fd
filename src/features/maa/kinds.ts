import { text } from '@/base/texts';
import { dayAndTopic, labelIn } from '@/forms/meetingParts';
import { ownerOf } from '@/records/acting';
import { workerRoles } from '@/records/chain';
import { defineKind } from '@/records/kinds';
import { outdateList } from '@/records/recent';
import { idNamed } from '@/records/rows';
import { api, messageOf } from '@/server/api';
import type { ReferenceName } from '@/state/pickLists';
import * as names from '@/store/names';

import { meetingBody, type Meeting } from './meeting';
import { maaMode } from './modes';

declare module '@/server/requests' {
  interface Bodies {
    saveMAAReg: Meeting;
  }
}

const named = (name: keyof Meeting, list: ReferenceName, word: unknown): Partial<Meeting> => {
  const id = idNamed(list, word);
  return id ? { [name]: id } : {};
};

export const maa = defineKind<Meeting>({
  title: text('MAA Program'),
  entity: 'MAA',
  listName: names.MAA_LIST,
  mode: maaMode,
  form: ({ programDateTime }) => (programDateTime ? 'MAAScreenEdit' : 'MAAScreen'),
  save: api.user.saveMAAReg,
  list: api.user.getMaaListById,
  body: meetingBody,
  // The server may list its topic and month by name alone.
  echo: ({ subject, meetingMonth }) => ({
    ...named('subjectId', 'subjectsList', subject),
    ...named('monthId', 'monthsList', meetingMonth),
  }),
  workedOut: ['pwLactatingPerc', 'totalParticipants'],
  together: [
    [
      ...['totalMothersAttended', 'pwLactatingAtt', 'adlocentsGirls', 'others'],
      ...['pwLactatingPerc', 'totalParticipants'],
    ],
    ['programDateTime', 'monthId', 'quarterId', 'fnYearId'],
    ['meetingPlaceId', 'otherMeetingPlace'],
  ],
  files: [
    {
      field: 'photo',
      title: text('Group photo'),
      send: async (query, form) => {
        const reply = await api.user.postMaaFilesUpload(form, query);
        // A list that was requested before tells the older photo, which would go back with her next correction.
        outdateList(maa, ownerOf(maa));
        return reply;
      },
      fields: ({ id }, userCode) => ({ modeId: 50, serviceTypeId: 26, id, userCode }),
    },
  ],
  identity: ['programDateTime', 'meetingPlaceId'],
  called: ({ programDateTime, subjectId }) =>
    dayAndTopic(programDateTime, labelIn('subjectsList', subjectId)),
  success: (_, reply) => messageOf(reply),
  roles: workerRoles,
});

/** The meetings of one quarter, in the same table: a refresh leaves those of other quarters as they are. */
export const meetingsOfQuarter = (fnYearId: number, quarterId: number) =>
  defineKind<Meeting>({
    ...maa,
    list: (query) => api.user.getMaaDataByFnYearAndQuarter(query, { fnYearId, quarterId }),
    partial: true,
    part: `${fnYearId}-${quarterId}`,
  });
