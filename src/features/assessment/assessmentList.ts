import { text } from '@/base/texts';
import { alreadyApproved, isAt, rejectedInChain } from '@/lists/chain';
import type { ListDeclaration, ListedRecord, ListSituation, Tap } from '@/lists/declaration';
import { rejectRemark, RoleId, supervisorRoles } from '@/records/chain';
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

export const seesStanding = ({ role }: ListSituation): boolean =>
  role === BAF || role === KORVEL_SATHI_RURAL || role === KORVEL_RURAL;

export const doneBy: readonly Tap<ListedRecord>[] = Object.entries({
  2: text('Approval already done by Korvel Sathi.'),
  3: text('Approval already done by BAF.'),
  4: text('Approval already done by DPC.'),
  5: text('Approval already done by DAF.'),
  6: text('Approval already done by STATE.'),
  7: text('Approval already done by ANM/CHO.'),
}).map(([level, say]) => ({ roles: [KORVEL_SATHI_RURAL, KORVEL_RURAL], levels: [Number(level)], say }));

const capital = (words: unknown) => captalizeFirstLetter(words) ?? '';

const whenRejected = (title: string, words: (record: Assessment) => unknown) => ({
  title,
  value: (record: Assessment) => (isAt(rejectedInChain, record) ? capital(words(record)) : undefined),
  show: ({ role }: ListSituation) => role === KORVEL_RURAL,
  warns: true,
});

export const assessmentList: ListDeclaration<Assessment> = {
  title: text('Assessment Registrations'),
  look: 'cards',
  columns: [
    { title: text('FromDate'), value: ({ fromDate }) => fromDate ?? '' },
    { title: text('To Date'), value: ({ toDate }) => toDate ?? '' },
    { title: text('Total Score'), value: ({ totalScore }) => totalScore ?? '' },
    {
      title: text('Approval Status'),
      value: (record) => capital(statusWords(record)),
      show: seesStanding,
    },
    whenRejected(text('Approved Level'), levelWords),
    whenRejected(text('Reject Reason'), rejectRemark),
    {
      title: text('Approved Level'),
      value(record, { role }) {
        const own = { [KORVEL_SATHI_RURAL]: record.ksAprRemarks, [BAF]: record.bttAprRemarks }[role];
        return capital(levelWords(record)) || own || '';
      },
      show: seesStanding,
    },
  ],
  taps: [alreadyApproved, ...doneBy, { open: 'edit' }],
  closedTo: onlyDecides,
  search: { asTyped: [({ totalScore }) => String(totalScore || ''), 'fromDate', 'toDate'] },
};
