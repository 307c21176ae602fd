import { t, text } from '@/base/texts';
import type { ListedRecord } from '@/lists/declaration';
import type { AnyRecord, Shown } from '@/records/kinds';
import { api, dataOf, listOf } from '@/server/api';

import { decideOn } from '../plans/decisions';

import { mpr } from './kinds';

/** Additional work is decided without a remark. The server answers with what it changed. */
export const callAdditionalWorkApproveReject = (
  entry: ListedRecord,
  approves: boolean,
  shown: Shown | null = null,
) =>
  decideOn(mpr, entry, approves, {
    shown,
    withoutReason: true,
    remark: () => (approves ? 'Additional work approval' : text('Additional work reject')),
    send: (query, { approverRoleId, aprRemarks, aprStatusId }) =>
      api.user.saveMprAdditionalWork(query, { ids: [entry.id], approverRoleId, aprRemarks, aprStatusId }),
    success(_, reply) {
      // After a lost answer it is the work as it stands by now.
      if (listOf(reply).length > 0 || dataOf<AnyRecord>(reply)?.id) {
        return approves ? t('Additional Work Approval done') : t('Additional Work Rejection done');
      }
      return approves
        ? t('Additional Work Approval already done')
        : t('Additional Work Rejection already done');
    },
  });
