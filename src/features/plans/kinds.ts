import { text } from '@/base/texts';
import { supervisorRoles } from '@/records/chain';
import { defineKind, insertedOrUpdated } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

import { aprMode } from './modes';
import { monthOrDay, planBody, type Plan } from './plan';

declare module '@/server/requests' {
  interface Bodies {
    saveAprReg: Plan;
  }
}

export const apr = defineKind<Plan>({
  title: text('APR Registration Form'),
  entity: 'APR',
  listName: names.APR_LIST,
  mode: aprMode,
  save: api.user.saveAprReg,
  list: api.user.getAprListById,
  anyStatus: true,
  body: planBody,
  rows: { aprTaskList: 'id' },
  together: [
    ['aprTaskList.advncWorkId', 'aprTaskList.otherAdvncWrk'],
    ...[['placeVisitId', 'otherVisit', 'blockId', 'clusterId'].map((name) => `aprTaskList.${name}`)],
  ],
  identity: ['monthId', 'year'],
  overOnceRejected: text(
    'This plan was rejected before your change reached the server. Delete the change: you can make a new plan for this month.',
  ),
  called: (plan) => monthOrDay(plan.aprTaskList, plan),
  keptMessage: insertedOrUpdated,
  decision: { notice: () => null },
  form: 'APRScreen',
  roles: supervisorRoles,
  own: true,
});
