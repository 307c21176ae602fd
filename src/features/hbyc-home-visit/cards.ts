import { text } from '@/base/texts';
import { maskDigitsUpdated } from '@/base/values';
import { approvalStatus, approvedLevel, inRuralChain, levelOrRemark } from '@/lists/chain';
import { familyId, ownHome } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord, Tap } from '@/lists/declaration';
import { rejectionReason, whenRejected } from '@/lists/rejection';
import { RoleId, stepOf } from '@/records/chain';
import { isAadhaarNumber } from '@/server/aadhaar';
import { captalizeBAFWord, captalizeFirstLetter } from '@/state/labels';

import type { HomeVisit } from './visit';

const { KORVEL_RURAL } = RoleId;

/** A line of the card, with the level's name in sentence case. */
const inSentenceCase = ({ title, value }: Column<ListedRecord>): Column<ListedRecord> => ({
  title,
  show: inRuralChain,
  value: (record, at) =>
    typeof value === 'function'
      ? value(record, { ...at, levelText: (id) => captalizeBAFWord(at.levelText(id)) ?? '' })
      : record[value],
});

function aadhaarOf({ aadharNo, encrAadharNo }: HomeVisit): string {
  const number = aadharNo || (isAadhaarNumber(encrAadharNo) && encrAadharNo);
  return number ? maskDigitsUpdated(String(number)) : '';
}

/** A household opens for its next visit however far its approval has come: a new record would be another household. */
const taps: readonly Tap<HomeVisit>[] = [
  {
    when: (family) => family.sync_status !== 0 && stepOf(family) > 1,
    ask: text(
      'This household is approved already. With a new visit it has to be approved again, and until then it is missing in the risk checklist and the home survey. Do you want to open it?',
    ),
    open: 'edit',
  },
  { open: 'edit' },
];

export const visitCards: ListDeclaration<HomeVisit> = {
  title: text('Home Visit-HBYC List'),
  look: 'cards',
  columns: [
    { title: text('Registration Number'), value: ({ regNo }) => regNo ?? '' },
    familyId,
    ...ownHome,
    { title: text('Head Member'), value: 'name' },
    { title: text('Aadhar Number'), value: aadhaarOf },
    {
      title: approvalStatus.title,
      value: ({ statusId }, { statusText }) => captalizeFirstLetter(statusText(statusId)),
      show: inRuralChain,
    },
    whenRejected([KORVEL_RURAL], inSentenceCase(approvedLevel)),
    whenRejected([KORVEL_RURAL], rejectionReason),
    inSentenceCase(levelOrRemark),
  ],
  taps,
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId', 'aadharNo', 'regNo'] },
};
