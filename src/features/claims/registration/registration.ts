// The older form: one incentive with its target, beside the monthly claims and with the same server method.
import { t, text } from '@/base/texts';
import { withOnly } from '@/base/values';
import type { ListedRecord } from '@/lists/declaration';
import { defineKind } from '@/records/kinds';
import { placesOfUser } from '@/records/newRecord';
import { api } from '@/server/api';
import { INCENTIVES_REGISTRATION_LIST } from '@/store/names';

import { incentiveMode } from '../modes';

/** A new registration. Its places are those of the signed-in user. */
function IncentivesFormInitialValues() {
  return {
    modeId: incentiveMode.modeId,
    modeName: incentiveMode.modeName,
    id: 0,
    incentiveId: 2,
    target: 5,
    achieved: 4,
    incentiveAmount: 400,
    entryDate: new Date().toISOString(),
    requestTypeId: 1,
    ...placesOfUser(),
  };
}

export type IncentiveRegistration = ListedRecord &
  ReturnType<typeof IncentivesFormInitialValues> & { incentive?: string; hashCode?: string | null };

export const startOfRegistration = (opened?: IncentiveRegistration): IncentiveRegistration => ({
  ...IncentivesFormInitialValues(),
  ...opened,
});

export const registration = defineKind<IncentiveRegistration>({
  title: text('Incentives Registrations'),
  entity: 'IncentiveForm',
  listName: INCENTIVES_REGISTRATION_LIST,
  mode: incentiveMode,
  form: 'IncentivesRegistrationScreen',
  save: api.user.saveIncentivesReg,
  list: api.user.getIncentivesListById,
  // Keys that the server's list adds to a record are no part of its request.
  body: (values) => withOnly(values, Object.keys(IncentivesFormInitialValues())),
  identity: ['incentiveId', 'target', 'achieved', 'incentiveAmount'],
  called: ({ incentiveAmount }) => `₹ ${incentiveAmount}`,
  keptMessage: () => t('Record inserted successfully'),
  decision: {
    keys: ({ id, hashCode }) => ({ incentiveId: id, hashCode: hashCode || null }),
    remark: (approved) => (approved ? 'BTT Approved' : 'BTT Rejected'),
    withoutReason: true,
    success: () => t('Record inserted successfully'),
    notice: () => null,
  },
  countedFor: [],
  roles: [],
  own: true,
});
