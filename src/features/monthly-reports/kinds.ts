import { fileTypeOf } from '@/base/fileTypes';
import { t, text } from '@/base/texts';
import { acting, ownerOf } from '@/records/acting';
import { ApprovalDecision, blockRoles, RecordMode, supervisorRoles } from '@/records/chain';
import { defineKind, insertedOrUpdated, type AnyRecord, type FileSlot } from '@/records/kinds';
import { listServerCopies, refreshList } from '@/records/lists';
import { defineQuestion } from '@/records/questions';
import type { Outcome } from '@/records/request';
import { monthOf, type Marks } from '@/records/rows';
import { saveRecord, type Editor } from '@/records/save';
import { saveAtOnce } from '@/records/saveAtOnce';
import { api, fieldsOf, isOffline, isOk, listOf, messageOf } from '@/server/api';
import * as names from '@/store/names';
import { visibleRow } from '@/store/road';

import type { Month } from '../plans/days';
import { isApproved, type Plan } from '../plans/plan';

import { isApprovedSince, mergedInto, withoutRepeats, type Report, type Subject } from './report';

async function lookUp(userCode: string, { year, monthId }: Month) {
  const month = { year, monthId: Number(monthId), isApproved: false };
  const reply = await api.user.getMprDataBymonthyear({ userCode }, month);
  return { reply, stored: isOk(reply) ? listOf<Report>(reply)[0] : undefined };
}

async function saveRows(query: { userCode: string }, body: object, earlier: readonly object[] = []) {
  const { reply, stored } = await lookUp(query.userCode, body);
  if (!isOk(reply)) return reply;
  return api.user.saveMprRegNew(query, withoutRepeats(stored, body as Report, earlier as Report[]));
}

const caseStudy: FileSlot<Report> = {
  field: 'caseStudy',
  title: text('Case Study'),
  purpose: 'caseStudy',
  send: api.user.saveProfilePic,
  fields: ({ id, createdBy }, _, mimeType) => [
    ['modeId', RecordMode.mpr.modeId],
    ['serviceTypeId', 15],
    ['isCertificate', false],
    ['fileTypeId', fileTypeOf(mimeType)?.id],
    ['mimeType', mimeType],
    ['userId', acting().user?.profileData?.userId ?? createdBy],
    ['isCertificate', false],
    ['isCMSContent', false],
    ['contentCategory', ''],
    ['isMPRCaseStudy', true],
    ['mprId', id],
  ],
};

export const mpr = defineKind<Report>({
  title: text('MPR Registration Form'),
  entity: 'MPRHistory',
  listName: names.MPR_LIST_HISTORY,
  mode: 'mpr',
  save: saveRows,
  saveAgain: saveRows,
  // Its rows take the ids of those that have arrived: what comes again changes nothing.
  harmlessTwice: true,
  list: api.user.getMprListById,
  anyStatus: true,
  files: [caseStudy],
  called: ({ monthId }) => monthOf({ monthId }),
  keptMessage: insertedOrUpdated,
  form: 'MPRSCreenPageNew',
  roles: supervisorRoles,
  own: true,
  decision: {
    roles: blockRoles,
    withoutReason: true,
    remark: (approved) => (approved ? 'BTT Approved' : 'BAF Rejected'),
    keys: ({ hashCode, familyMbrId }) => ({ regNo: null, hashCode: hashCode ?? null, familyMbrId }),
    send(query, body) {
      const { familyMbrId: _onlyOfRejection, ...approval } = body as AnyRecord;
      return api.user.sendFormApproval(
        {},
        query,
        approval.aprStatusId === ApprovalDecision.Approve ? approval : body,
      );
    },
    notice: () => null,
  },
});

/** Her reports, the newest that can be had: without a network those that the phone holds. */
export const reportsSoFar = defineQuestion(
  async () => {
    await refreshList(mpr);
    return listServerCopies<Report>(mpr, ownerOf(mpr));
  },
  { own: true },
);

const atOnce = defineKind<Report>({
  ...mpr,
  async save(query, body) {
    const reply = await api.user.saveMprRegNew(query, body);
    if (!isOk(reply) || (body as Report).id || listOf(reply)[0]?.id) return reply;
    // The case study needs the number of a new report, which the reply has not told.
    const { stored } = await lookUp(query.userCode, body);
    return stored ? { ...fieldsOf(reply), data: [{ id: stored.id }] } : reply;
  },
  success: (_, reply) => messageOf(reply),
});

/** Saves one day into the month's report. That takes the network: the server must first say what it has. */
export async function saveMprDetails(report: Report, subject: Subject): Promise<Outcome> {
  const { reply, stored } = await lookUp(acting().user?.userCode ?? '', report);
  if (!isOk(reply)) {
    const offline = t('This can only be saved with a network. What you typed is still here.');
    return { state: 'refused', message: isOffline(reply) ? offline : messageOf(reply) };
  }
  const request = mergedInto(stored, report, subject);
  const approved = t('Some of this was approved in the meantime. That stays as it was.');
  const isEmpty = request.mprTaskModelList.length + request.mprAdditionalWorkModelList.length === 0;
  if (isEmpty) return { state: 'refused', message: approved };
  const outcome = await saveAtOnce(atOnce, request);
  if (outcome.state === 'refused' || !isApprovedSince(stored, report)) return outcome;
  return { ...outcome, message: `${outcome.message}\n${approved}` };
}

// The month list that follows says enough.
const quietly = { ...mpr, success: () => '' };

/** Saves any rows of a month. No request takes rows out of a month again: once they have gone out, it stays theirs. */
export async function saveMonth(report: Report, waiting?: Report & Marks, editor?: Editor): Promise<Outcome> {
  const differs = (name: 'year' | 'monthId') => Number(report[name]) !== Number(waiting?.[name]);
  if (waiting && (differs('year') || differs('monthId'))) {
    const row = await visibleRow(mpr, waiting.rowKey, acting().user?.userCode ?? '');
    if (row?.sync_status !== 0 || row.attempt || row.madeFrom) {
      const message = t('This report may be on the server already. Its year and month cannot be changed.');
      return { state: 'refused', message };
    }
  }
  return saveRecord(quietly, report, waiting, editor);
}

/** The months whose work can be reported. */
export const approvedPlans = defineKind<Plan>({
  title: text('Approved work plans'),
  entity: 'MPR',
  listName: names.MPR_LIST,
  list: (query) => api.user.getAprListByIdMonth({}, query, { monthId: 0, year: 0, isApproved: true }),
  anyStatus: true,
  keep: isApproved,
  own: true,
});
