import { text } from '@/base/texts';
import { alreadyApproved, inRuralChain, refusing, ruralWorkerAndSathi, usualLevels } from '@/lists/chain';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { rejectionReason, whenRejected } from '@/lists/rejection';
import { RoleId, supervisorRoles } from '@/records/chain';
import { store } from '@/state';
import { captalizeFirstLetter, getApprovalStatusById, getServiceStatusById } from '@/state/labels';

import type { Assessment } from './assessment';

const { BAF, KORVEL_RURAL, KORVEL_SATHI_RURAL } = RoleId;

export const onlyDecides: readonly number[] = supervisorRoles;

/** The server's words for where a record stands. */
export const statusWords = ({ statusId }: ListedRecord): string =>
  getApprovalStatusById(statusId, store.getState().master.formApprovalsList);
export const levelWords = ({ approvedLevelId }: ListedRecord): string =>
  getServiceStatusById(approvedLevelId, store.getState().master.serviceApprovalsList);

const capital = (words: unknown) => captalizeFirstLetter(words) ?? '';

export const assessmentList: ListDeclaration<Assessment> = {
  title: text('Assessment Registrations'),
  look: 'cards',
  columns: [
    { title: text('FromDate'), value: ({ fromDate }) => fromDate ?? '' },
    { title: text('To Date'), value: ({ toDate }) => toDate ?? '' },
    { title: text('Total Score'), value: ({ totalScore }) => totalScore ?? '' },
    // The server lists no assessments: a line that the phone cannot fill is left out.
    {
      title: text('Approval Status'),
      value: (record) => capital(statusWords(record)) || undefined,
      show: inRuralChain,
    },
    whenRejected([KORVEL_RURAL], {
      title: text('Approved Level'),
      value: (record: Assessment) => capital(levelWords(record)),
    }),
    whenRejected([KORVEL_RURAL], rejectionReason),
    {
      title: text('Approved Level'),
      value(record, { role }) {
        const own = { [KORVEL_SATHI_RURAL]: record.ksAprRemarks, [BAF]: record.bttAprRemarks }[role];
        return capital(levelWords(record)) || own || undefined;
      },
      show: inRuralChain,
    },
  ],
  taps: [alreadyApproved, ...refusing(ruralWorkerAndSathi, usualLevels), { open: 'edit' }],
  closedTo: onlyDecides,
  search: { asTyped: [({ totalScore }) => String(totalScore || ''), 'fromDate', 'toDate'] },
};
