// How treatment cases and the mothers' meetings are decided on: from their forms, and from their approval lists.
import { isSupervisor } from '@/records/chain';
import type { AnyRecord, DecisionRules } from '@/records/kinds';
import { backToApproval, navigationRef } from '@/routes';
import { isTurnedDown } from '@/server/api';

const fromForm: DecisionRules<object> = {
  saveFirst: (role) => !isSupervisor(role),
  afterRefusal(reply, approved) {
    if (approved && isTurnedDown(reply) && navigationRef.canGoBack()) navigationRef.goBack();
  },
};

/**
 * Properties of a `RecordForm`. In approval mode the record stays editable, and is saved where nothing is chosen.
 * A supervisor's decision saves nothing, so no check stops it; anybody else saves first.
 */
export const decidingInForm = (approval: boolean | undefined, role: number) => ({
  decides: !!approval && (isSupervisor(role) ? ('unchecked' as const) : true),
  decision: fromForm,
});

/** From a list the member is not named, and the worker is not told. What the server turns down ends the visit, too. */
export const fromList: DecisionRules<object> = {
  keys: ({ regNo, hashCode }: AnyRecord) => ({ regNo: regNo ?? undefined, hashCode: hashCode || null }),
  notice: () => null,
  afterRefusal(reply) {
    if (isTurnedDown(reply)) backToApproval();
  },
};
