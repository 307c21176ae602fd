import { t, text } from '@/base/texts';
import type { Column, ListSituation } from '@/lists/declaration';
import { placeName } from '@/records/places';
import { api } from '@/server/api';
import type { ReferenceName } from '@/state/pickLists';

import {
  ApprovalScreen,
  cell,
  dayCells,
  levelCell,
  monthLines,
  taskCells,
  type Approving,
  type Entry,
} from '../plans/approvalScreen';
import { byMonth, choiceIn } from '../plans/monthCards';

import { mpr } from './kinds';
import { callAdditionalWorkApproveReject } from './workDecision';

const lookedUp = (title: string, key: string, list: ReferenceName, inTown = list): Column<Entry> => ({
  title,
  value: (entry, { language, urban }) =>
    entry[key] ? (choiceIn(urban ? inTown : list, entry[key], language) ?? '') : t('NA'),
});

const inTown = ({ urban }: ListSituation) => urban;

const places: readonly Column<Entry>[] = [
  {
    title: text('Village'),
    value: (entry, { language }) => placeName(entry, 'village', language) || t('NA'),
    show: (at) => !inTown(at),
  },
  // The report of a town names its wards as villages.
  { ...lookedUp(text('Ward'), 'villageId', 'wardsList'), show: inTown },
];

const reports: Approving = {
  kind: mpr,
  list: { title: text('Approve MPR Registrations'), columns: monthLines, search: byMonth },
  viewTitle: text('MPR Tasks List'),
  decideTitle: text('Approve MPR Tasks List'),
  tables: [
    {
      title: text('Tasks'),
      key: 'mprTaskModelList',
      columns: (deciding) => [...taskCells, ...(deciding ? [] : places), levelCell],
    },
    {
      title: text('Additional Work'),
      key: 'mprAdditionalWorkModelList',
      columns: () => [
        ...dayCells,
        cell(text('Work Details'), 'workDetail', 0.34),
        lookedUp(text('Place of Visit'), 'placeVisitId', 'visitPlaceList', 'urbanVisitPlaceList'),
        cell(text('Other visit details'), 'otherVisit'),
        lookedUp(text('Activity Assigned By'), 'assignedById', 'activityRolesList'),
        lookedUp(text('Activity Status'), 'activityStatusId', 'activityStatusList'),
        levelCell,
      ],
      decide: callAdditionalWorkApproveReject,
    },
  ],
  order: (records) => [...records].sort((one, other) => Number(one.id) - Number(other.id)),
  bulk: 'popUp',
  reopens: true,
  report: api.user.getMprReportData,
};

export const MPRApproveScreen = () => <ApprovalScreen approving={reports} />;
