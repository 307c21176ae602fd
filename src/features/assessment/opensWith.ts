import { actFor, acting } from '@/records/acting';
import { listRecords } from '@/records/lists';
import { storedWorkers } from '@/records/workers';
import type { OpensWith } from '@/routes';
import { serverCopiesOf } from '@/store/road';

import { assessment } from './assessment';
import { onlyDecides } from './assessmentList';

/** A supervisor acts for the worker whose assessment was the last on this phone. */
async function forDecision() {
  if (!onlyDecides.includes(Number(acting().user?.roleId))) return undefined;
  const userCode = (await serverCopiesOf(assessment, {})).pop()?.userCode;
  if (userCode) actFor((await storedWorkers()).find((one) => one.userCode === userCode) ?? { userCode });
  return { approval: true, isNotKorvel: true };
}

export const opensWith: OpensWith = {
  AssessmentListFormScreen: forDecision,
  async AssessmentFormScreen() {
    const params = await forDecision();
    return params && { ...params, formData: (await listRecords(assessment))[0] };
  },
};
