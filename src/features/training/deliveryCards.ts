import { text } from '@/base/texts';
import {
  alreadyApproved,
  doneBy,
  inRuralChain,
  partlyApproved,
  refusing,
  ruralWorkerAndSathi,
  usualLevels,
} from '@/lists/chain';
import { familyId } from '@/lists/columns';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { RoleId } from '@/records/chain';
import { isPhoneKey } from '@/records/needs';
import { isAadhaarNumber } from '@/server/aadhaar';

import { levelWords, statusWords } from '../assessment/assessmentList';
import { registerOf } from '../stock/entry';

export interface DeliveryCard extends ListedRecord {
  visitDate?: string | null;
  familyMbrId?: number | string | null;
  pwId?: number | string | null;
  femaleName?: string | null;
  aadharNo?: number | string | null;
}

/** Of a clear number the last four digits show, of an encrypted one nothing. */
const masked = ({ aadharNo }: DeliveryCard) =>
  aadharNo ? (isAadhaarNumber(aadharNo) ? String(aadharNo).slice(-4) : '').padStart(12, '•') : '';

/** The cards of the "Training List" are deliveries, not trainings. */
export const deliveryCards: ListDeclaration<DeliveryCard> = {
  title: text('Training List'),
  look: 'cards',
  keep: (record) => !registerOf(record),
  columns: [
    { title: text('Visit Date'), value: ({ visitDate }) => visitDate ?? '' },
    familyId,
    { title: text('PW Reg ID'), value: ({ pwId }) => (isPhoneKey(pwId) ? '' : (pwId ?? '')) },
    { title: text('Female Name'), value: ({ femaleName }) => femaleName ?? '' },
    { title: text('Aadhar Number'), value: masked },
    { title: text('Approval Status'), value: statusWords, show: inRuralChain },
    { title: text('Approved Level'), value: levelWords, show: inRuralChain },
  ],
  taps: [
    alreadyApproved,
    {
      roles: ruralWorkerAndSathi,
      levels: partlyApproved,
      say: (record) => levelWords(record) || text('Already Approved'),
    },
    ...refusing([RoleId.BAF], { 3: doneBy.DAF, 4: doneBy.BAF }),
    { open: 'edit' },
  ],
  arrowTaps: [
    alreadyApproved,
    ...refusing(ruralWorkerAndSathi, usualLevels),
    ...refusing([RoleId.BAF], { 3: doneBy.BTT }),
    { open: 'edit' },
  ],
  search: { anyCase: ['femaleName'], asTyped: ['visitDate', 'pwId', 'familyMbrId', 'aadharNo'] },
};
