import { text } from '@/base/texts';
import { alreadyApproved } from '@/lists/chain';
import { familyId } from '@/lists/columns';
import type { ListDeclaration, ListedRecord, Tap } from '@/lists/declaration';
import { RoleId } from '@/records/chain';
import { isPhoneKey } from '@/records/needs';
import { isAadhaarNumber } from '@/server/aadhaar';

import { doneBy, levelWords, seesStanding, statusWords } from '../assessment/assessmentList';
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

const toBlock = (level: number, say: string): Tap<ListedRecord> => ({
  roles: [RoleId.BAF],
  levels: [level],
  say,
});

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
    { title: text('Approval Status'), value: statusWords, show: seesStanding },
    { title: text('Approved Level'), value: levelWords, show: seesStanding },
  ],
  taps: [
    alreadyApproved,
    {
      roles: [RoleId.KORVEL_SATHI_RURAL, RoleId.KORVEL_RURAL],
      levels: [2, 3, 4, 5, 6, 7],
      say: (record) => levelWords(record) || text('Already Approved'),
    },
    toBlock(4, text('Approval already done by BAF.')),
    toBlock(3, text('Approval already done by DAF.')),
    { open: 'edit' },
  ],
  arrowTaps: [
    alreadyApproved,
    ...doneBy,
    toBlock(3, text('Approval already done by BTT.')),
    { open: 'edit' },
  ],
  search: { anyCase: ['femaleName'], asTyped: ['visitDate', 'pwId', 'familyMbrId', 'aadharNo'] },
};
