import { inLanguage, text } from '@/base/texts';
import { RecordsScreen } from '@/lists/RecordsScreen';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  doneBy,
  namingLevel,
  refusing,
  stateOnCard,
  usualLevels,
  workersAndSathis,
} from '@/lists/chain';
import { ownNumber } from '@/lists/columns';
import type { ListDeclaration, ListedRecord, ListSituation, Tap } from '@/lists/declaration';
import { rejectionReason, whenRejected } from '@/lists/rejection';
import { cardAndArrow } from '@/lists/taps';
import { rejectRemark, RoleId, workerRoles } from '@/records/chain';
import { dayOf } from '@/records/rows';
import type { ScreenProps } from '@/routes';
import { store } from '@/state';
import { captalizeFirstLetter, getLabelByIdAndMasters } from '@/state/labels';
import { pickList, type ReferenceName } from '@/state/pickLists';

import { otherMeeting, type OtherMeeting } from './otherMeeting';
import { wellness, type Wellness } from './wellness';

const { BAF, UCF } = RoleId;

const nameIn = (list: ReferenceName, id: number | null, { language }: ListSituation) =>
  getLabelByIdAndMasters(pickList(list, store.getState().master[list]), id, language) ?? '';

const toBlock = refusing([BAF], { 3: doneBy.DAF, 4: doneBy.BAF });

/** What a tap does in both lists. Their cards refuse the same records; their arrows name the levels differently. */
const tapsWith = (arrow: readonly Tap<ListedRecord>[]) =>
  cardAndArrow<ListedRecord>(
    [alreadyApproved, namingLevel(workersAndSathis), ...toBlock],
    [alreadyApproved, ...toBlock, ...arrow],
    // A record that the server does not have yet cannot be decided on.
    [{ roles: [BAF, UCF], when: ({ sync_status }) => sync_status !== 0, open: 'approve' }],
  );

export const wellnessCards: ListDeclaration<Wellness> = {
  title: text('Wellness Activity List'),
  look: 'cards',
  columns: [
    ownNumber,
    {
      title: text('Activity Name'),
      // The server may name it in English only.
      value: ({ activityName, activityTypeId }, at) =>
        (at.language === 'hi' && nameIn('wellnessActivitiesList', activityTypeId, at)) || activityName,
    },
    { title: text('Activity Date'), value: ({ activityDate }) => dayOf(activityDate) },
    { title: text('Approval Status'), value: stateOnCard },
    {
      title: text('Activity Type'),
      value: ({ activityTypeId }, at) => nameIn('wellnessActivitiesList', activityTypeId, at),
    },
    whenRejected(workerRoles, rejectionReason),
    {
      ...approvalStatus,
      value: ({ formStatus, formStatusHn }, { language }) =>
        inLanguage(language, formStatus, formStatusHn) || undefined,
    },
    approvedLevel,
  ],
  ...tapsWith([...refusing(workersAndSathis, usualLevels), ...refusing([UCF], { 3: doneBy.UCF })]),
  search: { shown: true },
};

export const otherMeetingCards: ListDeclaration<OtherMeeting> = {
  title: text('Other Meetings'),
  look: 'cards',
  columns: [
    {
      title: text('Meeting Type'),
      value: ({ meetingTypeId }, at) => nameIn('otherMeetingTypesList', meetingTypeId, at),
    },
    { title: text('Meeting Date'), value: ({ meetingDate }) => dayOf(meetingDate) },
    { title: text('Agenda Of Meeting'), value: 'meetingAgenda' },
    whenRejected(workerRoles, {
      ...rejectionReason,
      value: (record: ListedRecord) =>
        captalizeFirstLetter(
          Number(record.approvedLevelId) === 12 ? record.bttAprRemarks : rejectRemark(record),
        ),
    }),
    approvalStatus,
    { ...approvedLevel, value: stateOnCard },
  ],
  ...tapsWith([
    ...refusing(workersAndSathis, { ...usualLevels, 3: doneBy.DAF, 4: doneBy.BAF, 5: doneBy.DPC }),
    ...refusing([UCF], { 3: doneBy.DAF, 4: doneBy.UCF }),
  ]),
  search: { shown: true },
};

export const WellnessActivityListPage = ({ route }: ScreenProps<'WellnessActivityListPage'>) => (
  <RecordsScreen kind={wellness} list={wellnessCards} back="entryForms" params={route.params} />
);

export const OtherMeetingListPage = ({ route: { params } }: ScreenProps<'OtherMeetingListPage'>) => (
  <RecordsScreen kind={otherMeeting} list={otherMeetingCards} back="entryForms" params={params} />
);
