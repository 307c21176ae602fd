import { text } from '@/base/texts';
import { maskDigitsUpdated } from '@/base/values';
import {
  alreadyApproved,
  approvalStatus,
  approvedLevel,
  doneBy,
  inRuralChain,
  levelOrRemark,
  refusing,
  ruralWorkerAndSathi,
  usualLevels,
} from '@/lists/chain';
import { familyId, ownHome } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord } from '@/lists/declaration';
import { rejectionReason, whenRejected } from '@/lists/rejection';
import { cardAndArrow } from '@/lists/taps';
import { RoleId } from '@/records/chain';
import { isAadhaarNumber } from '@/server/aadhaar';
import { captalizeBAFWord, captalizeFirstLetter } from '@/state/labels';

import type { HomeVisit } from './visit';

const { KORVEL_RURAL } = RoleId;

/** The same line, with the level's name in sentence case. */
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

const refusedByBoth = [alreadyApproved, ...refusing(ruralWorkerAndSathi, { 2: doneBy.KS })];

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
  ...cardAndArrow<HomeVisit>([alreadyApproved, ...refusing(ruralWorkerAndSathi, usualLevels)], refusedByBoth),
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId', 'aadharNo', 'regNo'] },
};
