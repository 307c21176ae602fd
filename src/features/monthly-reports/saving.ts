import { t, text } from '@/base/texts';
import { withOnly, without } from '@/base/values';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import type { Outcome } from '@/records/request';
import { readRecord, type Marks } from '@/records/rows';
import { saveRecord, type Editor } from '@/records/save';
import { sendRow } from '@/records/send';
import { startTrip } from '@/records/trip';
import { messageOf, type ApiReply } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { unsentRows, visibleRow } from '@/store/road';

import { isSameDay } from '../plans/days';

import { mpr, saveRows } from './kinds';
import { newTaskRow, withItsNames, withOneAssigner, type Report, type Task } from './report';

const isOnItsWay = text(
  'What you saved earlier for this day is still on its way. Please try again in a minute: what you typed is still here.',
);

/**
 * Sends what waits of a day whose answer was lost, and says why the day cannot be saved before that: arriving later, it
 * would undo the correction, or stand beside it.
 */
async function sendEarlier({ date }: Report, editor?: Editor): Promise<string | undefined> {
  const user = acting().user?.userCode ?? '';
  for (const row of await unsentRows(mpr, user)) {
    const one = (readRecord(row.json) ?? {}) as Partial<Report>;
    // The form of a month may have told of that day, too.
    const rows = [one, ...(one.mprTaskModelList ?? []), ...(one.mprAdditionalWorkModelList ?? [])];
    const isOfDay = rows.some((each) => isSameDay(each.date, date));
    if (!row.attempt || !isOfDay || row.rowKey === editor?.row?.rowKey) continue;
    const sent = await sendRow(startTrip(user), mpr, row.rowKey);
    if (sent.state === 'waiting') return t(isOnItsWay);
  }
  return undefined;
}

/** What an open form remembers from one press of "Save" to the next. */
interface Notes {
  /** What was sent of the day. */
  tried: readonly Report[];
  /** What an upload has brought there of that. */
  arrived?: readonly Report[];
  /** The rows of whose rejection she has read. */
  told: Set<number>;
}
const notes = new WeakMap<Editor, Notes>();

function notesOf(editor?: Editor): Notes {
  const own = (editor && notes.get(editor)) ?? { tried: [], told: new Set() };
  if (editor) notes.set(editor, own);
  return own;
}

/** The requests of a day from this form. An upload may have brought them there meanwhile: she corrects them then. */
async function knownOf(report: Report, own: Notes, editor?: Editor): Promise<readonly Report[]> {
  const { tried } = own;
  own.tried = [...tried, report];
  const row = editor?.row && (await visibleRow(mpr, editor.row.rowKey, acting().user?.userCode ?? ''));
  const isChanged = JSON.stringify(tried.at(-1)) !== JSON.stringify(report);
  if (editor && row?.sync_status === 1 && isChanged) {
    editor.row = undefined;
    own.arrived = tried.map((one) => without(one, ['opened']) as Report);
  }
  return tried;
}

/** Saves one day into the month's report. That takes the network: the server must first say what it has. */
export async function saveMprDetails(report: Report, editor?: Editor): Promise<Outcome> {
  const obstacle = (await isConnectedToInternet()) ? await sendEarlier(report, editor) : undefined;
  if (obstacle) return { state: 'refused', message: obstacle };
  const own = notesOf(editor);
  const earlierHere = await knownOf(report, own, editor);
  const save = (query: { userCode: string }, day: Report, earlier: readonly Report[] = []) =>
    saveRows(query, day, [...earlierHere, ...earlier], { told: own.told, isFormOpen: true });
  const day = {
    ...mpr,
    save,
    saveAgain: save,
    needsNetwork: () => true,
    // After a lost answer the day's form stays and sends the same again. That of a month would ask for more.
    form: undefined,
    success: (_: Report, reply: ApiReply) => messageOf(reply),
  };
  const { arrived } = own;
  const known = arrived ? { ...report, opened: { ...report.opened, arrived } } : report;
  return saveRecord<Report>(day, known, undefined, editor);
}

const ofPlace = ['villageId', 'placeVisitId'] as const;
const aboutAll = [...ofPlace, 'otherVisit', 'workDone'] as const;

/**
 * A new task with what the form says above its tasks, where it says nothing of its own: the server keeps that once for a
 * month, so that the next save would replace it. A task at another place is another visit, and takes over nothing.
 */
function withWordsAbove(task: Task, report: Report): Task {
  const isHere = (name: (typeof ofPlace)[number]) =>
    !task[name] || [newTaskRow(), report].some((one) => isAlike(one[name], task[name]));
  if (task.id || !ofPlace.every(isHere)) return task;
  const names = aboutAll.filter((name) => !task[name] && report[name]);
  return { ...task, ...withOnly(report, names) } as Task;
}

/**
 * Saves rows of one month, and asks for no "OK". Once sent, a report keeps its month: no request takes rows out of one.
 */
export async function saveMonth(report: Report, waiting?: Report & Marks, editor?: Editor): Promise<Outcome> {
  const differs = (name: 'year' | 'monthId') => Number(report[name]) !== Number(waiting?.[name]);
  if (waiting && (differs('year') || differs('monthId'))) {
    const row = await visibleRow(mpr, waiting.rowKey, acting().user?.userCode ?? '');
    if (row?.sync_status !== 0 || row.attempt || row.madeFrom) {
      const message = t('This report may be on the server already. Its year and month cannot be changed.');
      return { state: 'refused', message };
    }
  }
  const rows = (report.mprAdditionalWorkModelList ?? []).map((row) =>
    withItsNames(withOneAssigner(row, 0), waiting?.mprAdditionalWorkModelList),
  );
  const { told } = notesOf(editor);
  const save = (query: { userCode: string }, month: Report, earlier: readonly Report[] = []) =>
    saveRows(query, month, earlier, { told });
  const quietly = { ...mpr, save, saveAgain: save, success: () => '' };
  const values = {
    ...report,
    mprTaskModelList: report.mprTaskModelList.map((task) => withWordsAbove(task, report)),
    mprAdditionalWorkModelList: rows,
  };
  return saveRecord(quietly, values, waiting, editor);
}
