import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { action, chainRoles, inChain } from '@/lists/chain';
import type { ListDeclaration, ListSituation, Tab } from '@/lists/declaration';

import { categoriesOf, complainants, isResolved, type ListedGrievance } from './grievance';

/** A name that the server lacks in this language leaves its cell empty. */
const named =
  (name: 'categoryName' | 'complaintName' | 'resolutionName') =>
  (record: ListedGrievance, { language }: ListSituation) =>
    record[language === 'hi' ? (`${name}Hn` as const) : name] ?? '';

/** The grievances that are not resolved yet. */
export const pendingTab: Tab<ListedGrievance> = {
  title: text('Pending_grievance'),
  keep: (record) => !isResolved(record),
};

export const history: ListDeclaration<ListedGrievance> = {
  title: text('Grievance History'),
  look: 'table',
  located: true,
  columns: [
    // A grievance that waits on the phone has no number yet.
    { title: text('GRN'), value: ({ grn, description }) => grn || description || '', width: 0.27 },
    { title: text('Category'), value: named('categoryName'), width: 0.3 },
    { title: text('Submitted On'), value: ({ createdOn }) => DateHelper.formatToOnlyDate(createdOn) },
    { title: text('Complaint On Behalf Of'), value: named('complaintName') },
    { title: text('Approval Status'), value: named('resolutionName'), show: inChain },
    action,
  ],
  names: [
    {
      id: ({ grvnCategoryId }) => grvnCategoryId,
      query: categoriesOf,
      reads: ({ label, labelHindi }) => ({ categoryName: label, categoryNameHn: labelHindi }),
    },
    {
      id: ({ complaintId }) => complaintId,
      query: complainants,
      reads: ({ label }, t) => ({ complaintName: t(label), complaintNameHn: t(label) }),
    },
  ],
  taps: [{ roles: chainRoles, open: 'edit' }],
  tabs: [{ title: text('Resolved'), keep: isResolved, closed: true }, pendingTab],
};
