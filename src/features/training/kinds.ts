import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { ApprovalLevel, RecordStatus, supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api } from '@/server/api';
import * as names from '@/store/names';

export const trainingModules = defineKind<AnyRecord>({
  title: text('Trainings'),
  entity: 'TrainingModuleUserCode',
  listName: names.TRAINING_MODULE_BY_USER_CODE,
  list(query) {
    const id = acting().user?.id;
    const approved = { approvedLevelId: ApprovalLevel.FullyApproved, statusId: RecordStatus.Approved };
    return api.master.getTrainingModuleByUserCode(
      { id },
      { page: 0, size: 150, ...query },
      { ...approved, fromDate: null, toDate: null, userId: id },
    );
  },
  roles: supervisorRoles,
  own: true,
});
