import { fileTypeOf } from '@/base/fileTypes';
import { t, text } from '@/base/texts';
import { acting, ownerOf } from '@/records/acting';
import { ApprovalDecision, blockRoles, supervisorRoles } from '@/records/chain';
import { defineKind, insertedOrUpdated, type FileSlot } from '@/records/kinds';
import { listRecords, listServerCopies, refreshList } from '@/records/lists';
import { defineQuery } from '@/records/queries';
import { rejectedMeanwhile } from '@/records/reason';
import { readRecord } from '@/records/rows';
import {
  api,
  isOffline,
  isOk,
  isSentAway,
  isSignedOut,
  isUnanswered,
  listOf,
  messageOf,
  withList,
  isLeftOut,
  withWords,
  type ApiReply,
} from '@/server/api';
import { timeLimit } from '@/server/client';
import * as names from '@/store/names';
import { serverCopiesOf } from '@/store/road';

import { isSameMonth, type Month } from '../plans/days';
import { reasonOf } from '../plans/monthCards';
import { isApproved, monthOrDay, type Plan } from '../plans/plan';

import { mergedInto, withSaved } from './merging';
import { mprMode } from './modes';
import type { Report } from './report';

/** When the last request of each month went out whose end nobody saw. */
const openRequests = new Map<string, number>();
const startedAt = Date.now();
const nameOf = ({ year, monthId }: Month) => `${year}/${Number(monthId)}`;

/**
 * Whether the server may still be at work on an earlier request of a month: until then a list that it leaves out does not
 * show that it has no report. What went out before the app's start, the phone sends again by itself.
 */
const mayStillArrive = (month: Month, isFormOpen: boolean): boolean =>
  Date.now() < (openRequests.get(nameOf(month)) ?? (isFormOpen ? 0 : startedAt)) + timeLimit.plain;

/** `isKnown`: the month's report may be there. */
async function lookUp(userCode: string, { year, monthId }: Month, isKnown: boolean) {
  const month = { year, monthId: Number(monthId), isApproved: false };
  const told = withList(await api.user.getMprDataBymonthyear({ userCode }, month));
  const held = isLeftOut(told) && !isKnown ? await serverCopiesOf(mpr, { userCode }) : [];
  const isHeld = held.some(({ json }) => isSameMonth(readRecord(json) ?? {}, month));
  const reply = isLeftOut(told) && !isKnown && !isHeld ? { status: 'OK', data: [] } : told;
  return { reply, stored: isOk(reply) ? listOf<Report>(reply)[0] : undefined };
}

const isEmpty = ({ mprTaskModelList: tasks, mprAdditionalWorkModelList: works }: Report) =>
  !tasks?.length && !works?.length;

const approved = text('Some of this was approved in the meantime. That stays as it was.');
const rejected = text(
  'The server has this day, and it was rejected since. Open it again to read why, and correct it.',
);
const hasIt = text('The server has this record as you saved it before.');
const refusal = (message: string) => ({ status: 'EXPECTATION_FAILED', message });

/**
 * Sends a report as a part of the one that the server has by then. Where something that she has changed was approved
 * meanwhile, she reads that in the form of the day, or beside the report: that stays on the phone. So it does where
 * some of it was rejected, until she has been `told` of that in a form.
 */
export async function saveRows(
  query: { userCode: string },
  report: Report,
  earlier: readonly Report[] = [],
  { told, isFormOpen = false }: { told?: Set<number>; isFormOpen?: boolean } = {},
): Promise<ApiReply> {
  const { reply, stored } = await lookUp(
    query.userCode,
    report,
    earlier.length > 0 && mayStillArrive(report, isFormOpen),
  );
  if (!isOk(reply)) {
    // A day itself has not gone out yet: a failure here leaves no doubt about it, and counts as a refusal.
    const waits = !isFormOpen || isOffline(reply) || isSentAway(reply) || isSignedOut(reply);
    return waits ? reply : refusal(messageOf(reply));
  }
  const sent = [...(report.opened?.arrived ?? []), ...earlier];
  const { request, stays, unread } = mergedInto(stored, report, sent, isFormOpen);
  // Any save has the report wait for approval again, and takes back a rejection that she has not read.
  if (stored && isEmpty(request) && !isEmpty(report)) {
    if (stays === 'approved') return refusal(t(approved));
    return { status: 'OK', message: t(stays ? rejected : hasIt), data: [stored] };
  }
  const rejections = unread.filter(({ id }) => !told?.has(id));
  if (rejections.length > 0) {
    for (const { id } of rejections) told?.add(id);
    return refusal([t(rejectedMeanwhile), ...rejections.flatMap((row) => reasonOf(row) ?? [])].join('\n'));
  }
  openRequests.set(nameOf(report), Date.now());
  const answer = await api.user.saveMprRegNew(query, request);
  if (!isUnanswered(answer)) openRequests.delete(nameOf(report));
  if (!isOk(answer)) return answer;
  if (stays && !isFormOpen && earlier.length > 0) return refusal(t(approved));
  // The case study needs the number of a new report, which the reply may not tell.
  const id = request.id || listOf(answer)[0]?.id || (await lookUp(query.userCode, report, true)).stored?.id;
  const words = messageOf(withWords(answer, 'Record inserted successfully'));
  return {
    status: 'OK',
    message: stays ? `${words}\n${t(approved)}` : words,
    data: id ? [{ ...withSaved(stored, request), id }] : [],
  };
}

const caseStudy: FileSlot<Report> = {
  field: 'caseStudy',
  title: text('Case Study'),
  purpose: 'caseStudy',
  send: api.user.saveProfilePic,
  fields: ({ id, createdBy }, _, mimeType) => [
    ['modeId', mprMode.modeId],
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

declare module '@/server/requests' {
  interface Bodies {
    saveMprRegNew: Report;
  }
}

export const mpr = defineKind<Report>({
  title: text('MPR Registration Form'),
  entity: 'MPRHistory',
  listName: names.MPR_LIST_HISTORY,
  mode: mprMode,
  save: saveRows,
  saveAgain: saveRows,
  // Sent twice, the rows of a report take the ids of those that have arrived, and change nothing.
  harmlessTwice: true,
  list: api.user.getMprListById,
  anyStatus: true,
  files: [caseStudy],
  called: (report) => monthOrDay(report.mprTaskModelList, report),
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
      const { familyMbrId: _onlyOfRejection, ...approval } = body;
      return api.user.sendFormApproval(
        {},
        query,
        approval.aprStatusId === ApprovalDecision.Approve ? approval : body,
      );
    },
    notice: () => null,
  },
});

/** Her reports and what waits of them: the `newest` that can be had, or those that the phone holds. */
export const reportsSoFar = defineQuery(
  async (newest: boolean) => {
    if (newest) await refreshList(mpr);
    const waiting = await listRecords<Report>(mpr, { sync_status: 0 });
    return { reports: await listServerCopies<Report>(mpr, ownerOf(mpr)), waiting };
  },
  { own: true },
);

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
