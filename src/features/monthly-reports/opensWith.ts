import { acting } from '@/records/acting';
import { isOfBlock, RecordStatus } from '@/records/chain';
import { forWorker } from '@/records/forWorker';
import { listRecords, refreshList } from '@/records/lists';
import type { OpensWith } from '@/routes';

import { getAprApprovalData, wholeBlock } from '../plans/decisions';
import { hasStatus } from '../plans/monthCards';

import { mpr } from './kinds';
import { mprMode } from './modes';
import { withWorkOfDay, type Report } from './report';

const hasWork = ({ mprAdditionalWorkModelList }: Report) => !!mprAdditionalWorkModelList?.length;

/** No list opens the forms for a decision: here the block gets a report that waits for one. */
async function toDecide(): Promise<Report | undefined> {
  if (!isOfBlock(acting().user?.roleId)) return undefined;
  const reports = await getAprApprovalData(mprMode, wholeBlock)
    .load()
    .catch(() => []);
  return (reports as Report[]).filter(hasStatus(RecordStatus.InChain)).find(hasWork);
}

const workOf = (report?: Report) => ({
  formData: report ? [report] : [],
  selectedItem: report?.mprAdditionalWorkModelList[0],
});

async function ownWork() {
  await refreshList(mpr);
  return workOf((await listRecords(mpr)).find(hasWork));
}

export const opensWith: OpensWith = {
  MPRFormListHistoryAdditionalPage: ownWork,
  async MPRSCreenAdditionalPage() {
    const report = await toDecide();
    return report ? { ...workOf(report), approval: true } : ownWork();
  },
  async MPRSCreenPage() {
    const report = await toDecide();
    const task = report?.mprTaskModelList[0];
    return task ? { formData: withWorkOfDay(task, report), approval: true } : forWorker(14);
  },
};
