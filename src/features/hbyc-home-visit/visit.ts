import type { PickItem } from '@/components/pickers/items';
import { acting } from '@/records/acting';
import { RecordStatus, RoleId } from '@/records/chain';
import { insertedOrUpdated, type RecordKind } from '@/records/kinds';
import { store } from '@/state';
import { currentYear } from '@/state/labels';

import { NO_REASON } from '../care-reports/report';
import { family, startOfFamily, type Family } from '../families/family';

/** A household with five answers about its young child. A measure is "" until she has given it. */
export interface HomeVisit extends Family {
  mcpWeight?: number | '' | null;
  /** The colour on the MCP card. */
  ancTypeId?: number | null;
  /** The anganwadi worker records the length beside the weight. */
  isPmsma?: boolean | null;
  mcpHeight?: number | '' | null;
  otherSchemesDiscussed?: boolean | null;
}

const measured = (value: HomeVisit['mcpWeight']) => (value === '' ? null : value);

/** The households' kind, with this form and its request. */
export const homeVisit: RecordKind<HomeVisit> = {
  ...family,
  form: 'HbycHomeVisitScreen',
  keptMessage: insertedOrUpdated,
  body: (visit) => ({
    ...family.body?.(visit),
    mcpWeight: measured(visit.mcpWeight),
    mcpHeight: measured(visit.mcpHeight),
  }),
};

function newHousehold(places: readonly PickItem[]) {
  const {
    abhaNumber: _number,
    abhaAddress: _address,
    mohalla: _mohalla,
    disabilityTypeHn: _type,
    rejectReason: _reason,
    ...household
  } = startOfFamily(undefined, places);
  const familyIdLocal = acting().userCode + String(store.getState().master.familyCount).padStart(5, '0');
  // Questions that this form does not ask are sent as "", not as "no".
  return { ...household, familyIdLocal, houseNo: '', isDisability: '', disabilityType: '', isMigrated: '' };
}

function openedHousehold(opened: HomeVisit, places: readonly PickItem[], isForApproval: boolean) {
  const role = acting().user?.roleId;
  const needsNoReason = isForApproval && (role === RoleId.BAF || role === RoleId.KORVEL_SATHI_RURAL);
  return {
    ...startOfFamily(opened, places),
    // This form does not ask about a vulnerable tribal group, so an open answer stays open.
    pvgts: opened.pvgts,
    familyIdLocal: opened.id ? '' : opened.familyIdLocal,
    workingReasonOnbehalfOthers: opened.workingReasonOnbehalfOthers || (needsNoReason ? NO_REASON : null),
    statusId: isForApproval ? RecordStatus.Approved : RecordStatus.InChain,
  };
}

export const HbycHomeVisitFormInitialValues = (
  opened: HomeVisit | undefined,
  places: readonly PickItem[],
  isForApproval = false,
): HomeVisit =>
  ({
    ancTypeId: null,
    isPmsma: null,
    otherSchemesDiscussed: null,
    ...(opened ? openedHousehold(opened, places, isForApproval) : newHousehold(places)),
    year: currentYear(opened?.year),
    mcpWeight: opened?.mcpWeight ?? '',
    mcpHeight: opened?.mcpHeight ?? '',
  }) as HomeVisit;
