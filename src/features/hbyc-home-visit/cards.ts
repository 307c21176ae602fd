import { text } from '@/base/texts';
import { maskDigitsUpdated } from '@/base/values';
import { alreadyApproved, approvalStatus, approvedLevel, levelOrRemark } from '@/lists/chain';
import { familyId, ownHome } from '@/lists/columns';
import type { Column, ListDeclaration, ListedRecord, ListSituation } from '@/lists/declaration';
import { cardAndArrow } from '@/lists/taps';
import { RoleId } from '@/records/chain';
import { isAadhaarNumber } from '@/server/aadhaar';
import { captalizeBAFWord, captalizeFirstLetter } from '@/state/labels';

import { by, doneBy, rejection } from '../care-reports/cards';

import type { HomeVisit } from './visit';

const { KORVEL_RURAL, KORVEL_SATHI_RURAL, BAF } = RoleId;
const workerAndSathi: readonly number[] = [KORVEL_RURAL, KORVEL_SATHI_RURAL];
const show = ({ role }: ListSituation) => role === BAF || workerAndSathi.includes(role);

/** The same line, with the level's name in sentence case. */
const inSentenceCase = ({ title, value }: Column<ListedRecord>): Column<ListedRecord> => ({
  title,
  show,
  value: (record, at) =>
    typeof value === 'function'
      ? value(record, { ...at, levelText: (id) => captalizeBAFWord(at.levelText(id)) ?? '' })
      : record[value],
});

function aadhaarOf({ aadharNo, encrAadharNo }: HomeVisit): string {
  const number = aadharNo || (isAadhaarNumber(encrAadharNo) && encrAadharNo);
  return number ? maskDigitsUpdated(String(number)) : '';
}

const refusedByBoth = [
  alreadyApproved,
  ...doneBy(workerAndSathi, { 2: text('Approval already done by Korvel Sathi.') }),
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
      show,
    },
    ...rejection([KORVEL_RURAL], inSentenceCase(approvedLevel)),
    inSentenceCase(levelOrRemark),
  ],
  ...cardAndArrow<HomeVisit>(
    [
      ...refusedByBoth,
      ...doneBy(workerAndSathi, { 3: by.baf, 4: by.dpc, 5: by.daf, 6: by.state, 7: by.anm }),
    ],
    refusedByBoth,
  ),
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId', 'aadharNo', 'regNo'] },
};
