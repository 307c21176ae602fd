// How treatment cases and the mothers' meetings are decided on: from their forms, and from their approval lists.
import type { AnyRecord, DecisionRules } from '@/records/kinds';
import { backToApproval } from '@/routes';
import { isTurnedDown } from '@/server/api';

/** From a list the member is not named, and the worker is not told. What the server turns down ends the visit, too. */
export const fromList: DecisionRules<object> = {
  keys: ({ regNo, hashCode }: AnyRecord) => ({ regNo: regNo ?? undefined, hashCode: hashCode || null }),
  notice: () => null,
  afterRefusal(reply) {
    if (isTurnedDown(reply)) backToApproval();
  },
};
