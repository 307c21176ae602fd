import { text } from '@/base/texts';
import { api } from '@/server/api';

import { ApprovalScreen, levelCell, monthLines, taskCells, type Approving } from './approvalScreen';
import { apr } from './kinds';
import { newestFirst } from './monthCards';
import { decidedAt } from './task';

const plans: Approving = {
  kind: apr,
  list: {
    title: text('Approve APR Registrations'),
    columns: monthLines,
    search: { anyCase: ['monthName', 'userName', 'formStatus'], asTyped: ['id'] },
  },
  viewTitle: text('APR Tasks List'),
  decideTitle: text('Approve APR Tasks List'),
  tables: [
    {
      title: text('Tasks'),
      key: 'aprTaskNewList',
      columns: () => [...taskCells, levelCell],
      refuses: ({ approvedLevelId }) => decidedAt[Number(approvedLevelId)],
    },
  ],
  order: newestFirst,
  bulk: 'card',
  report: api.user.getAprReportData,
};

export const APRApproveScreen = () => <ApprovalScreen approving={plans} />;
