import { t } from '@/base/texts';
import { backWhenTurnedDown } from '@/forms/deciding';
import { RoleId } from '@/records/chain';
import type { DecisionRules } from '@/records/kinds';
import { dataOf } from '@/server/api';

import type { StockEntry } from './entry';

/** Where the decision on an entry differs from that on a delivery. */
export const entryDecision = ({ id }: StockEntry): DecisionRules<StockEntry> => ({
  remark(approved, reason, role) {
    if (!approved) return reason;
    return role === RoleId.KORVEL_SATHI_RURAL ? 'Korvel Sathi Approved' : 'BTT Approved';
  },
  success: (_, reply) =>
    `${t('Delivery details Id:')}${dataOf<StockEntry>(reply)?.id ?? id}\n${t('Record inserted successfully')}`,
  notice: () => null,
  afterRefusal: backWhenTurnedDown(),
});
