// What becomes of a record of every kind when its real form saves it over a line that breaks. Jest gives each test file
// to one core: the faults stand in several, so that a run of all is not as long as their sum.
import '../mocks';

import { act, cleanup, fireEvent } from '@testing-library/react-native';

import { kinds } from '@/features/kinds';
import type { AnyValues } from '@/forms/check';
import { OpenForm } from '@/forms/openForm';
import { acting } from '@/records/acting';
import { sendAgain } from '@/records/attempts';
import { formOf, type AnyRecord, type RecordKind } from '@/records/kinds';
import { listRecords, listWith, refreshList } from '@/records/lists';
import { readAgain } from '@/records/lookAgain';
import type { Listed } from '@/records/rows';
import { discardRecord, saveRecord } from '@/records/save';
import { write } from '@/store/database';

import { forgetAlerts, loaded, lookFor, read, saveButton, tick } from '../hands';
import { breakLine, later, mendLine } from '../line';
import { newRecord, samples, userOf, type Sample } from '../samples';
import { desk, open, signIn } from '../screens';

import { changesIn } from './changes';
import { before, enter, upload, user, waiting } from './entering';

jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/platform/files', () => ({ forgetFile: async () => undefined }));
// The samples are short. What a form asks for beside them is not the matter here.
jest.mock('@/forms/check', () => {
  const actual = jest.requireActual('@/forms/check');
  return {
    ...actual,
    isEmpty: () => false,
    checkForm: (...given: unknown[]) => ({ values: actual.checkForm(...given).values, messages: {} }),
  };
});

/** The form on the screen. */
let form: OpenForm | undefined;
const { surround } = OpenForm.prototype;
jest.spyOn(OpenForm.prototype, 'surround').mockImplementation(function (this: OpenForm, ...given) {
  form = this;
  surround.apply(this, given);
});

const rowsOf = (table: string): Promise<AnyRecord[]> => desk().demo(`records?kind=${table}`);

/** What is typed in a dialog or on a page of its own is not opened again: it is saved anew. */
async function saveAnew(sample: Sample, { rowKey }: Listed<AnyRecord>, mark: unknown): Promise<string> {
  await discardRecord(sample.kind, rowKey, user());
  const values = await newRecord(sample, {}, before);
  return (await saveRecord(sample.kind, { ...values, ...sample.corrected(mark, values) })).message;
}

/**
 * Changes a record in its real form, and presses the button. Gives what she is told. `meanwhile` happens while the form
 * is open. With `whenAsked`, the first press gives a question, and she presses once more.
 */
async function saveInForm(
  sample: Sample,
  record: Listed<AnyRecord>,
  mark: unknown,
  meanwhile?: () => Promise<void>,
  whenAsked?: (question: string) => Promise<void>,
): Promise<string> {
  const { kind } = sample;
  const name = formOf(kind, record);
  if (!name) return saveAnew(sample, record, mark);
  const isWaiting = record.sync_status === 0;
  const opened = isWaiting ? undefined : await sample.opens?.(record);
  form = undefined;
  open(opened?.screen ?? name, {
    formData: record,
    ...(isWaiting ? kind.reopened?.(record) : opened?.params),
  });
  try {
    await lookFor(() => form);
    const button = await saveButton();
    await tick(50);
    await loaded();
    await act(async () => meanwhile?.());
    const { inForm = sample.corrected } = sample;
    act(() => form!.change(inForm(mark, form!.all()) as AnyValues));
    await tick(10);
    const press = async () => {
      forgetAlerts();
      fireEvent.press(button!);
      return String(await read());
    };
    await whenAsked?.(await press());
    return await press();
  } finally {
    cleanup();
  }
}

const approvers = ['51000002', '41000001', '42000001', '53000001'];
const phones = new Map<string, ReturnType<typeof desk>>();

/** Somebody approves or rejects the record on another phone. */
async function decideThere({ mode }: RecordKind, { id, userCode }: AnyRecord, approves: boolean) {
  const method = /rofile$/.test(mode!.key) ? 'sendProfileApproval' : 'sendFormApproval';
  const body = { id, userCode, modeId: mode!.modeId, aprStatusId: approves ? 14 : 5, aprRemarks: 'Wrong' };
  const said: unknown[] = [];
  for (const approver of approvers.filter((one) => one !== user())) {
    const phone = phones.get(approver) ?? desk();
    if (!phones.has(approver)) await phone.signIn(approver);
    phones.set(approver, phone);
    const reply = await phone.call(`user.${method}`, { query: { userCode: approver }, body });
    if (reply.status === 'OK') return;
    said.push(reply.message);
  }
  throw new Error(`Nobody can decide on it: ${said.join(' ')}`);
}

export type Fault = 'its request is lost' | 'its answer is lost' | 'it is approved' | 'it is rejected';
type Age = 'new' | 'corrected';

/** Keeps a record of a sample on the phone of whoever enters it. All that it belongs to is sent. */
async function enterAlone(sample: Sample): Promise<Listed<AnyRecord>> {
  const { kind } = sample;
  const own = userOf(sample);
  if (acting().user?.userCode !== own) {
    await signIn(own);
    phones.delete(own);
  }
  for (const { kind: one, row } of await waiting()) await discardRecord(one, row.rowKey, own);
  // The form of a new record fetches the list, too.
  if (kind.serverOnly) await refreshList(kind);

  const record = await enter(sample);
  expect(await upload(kinds.filter(({ entity }) => entity !== kind.entity))).toEqual([]);
  return record;
}

/** A record of a sample that the server has, as her list shows it. */
async function enterThere(sample: Sample): Promise<Listed<AnyRecord>> {
  const record = await enterAlone(sample);
  expect(await upload()).toEqual([]);
  await listWith(sample.kind, record, user()).refresh();
  const listed = await listRecords<AnyRecord>(sample.kind);
  const mark = String(sample.mark(1));
  return listed.find((one) => JSON.stringify(one).includes(mark)) ?? listed[0]!;
}

async function saveOverBadLine(name: string, age: Age, fault: Fault): Promise<string[]> {
  const sample = samples[name]!;
  const { kind, table = kind.mode!.key } = sample;
  const record = await (age === 'corrected' ? enterThere : enterAlone)(sample);
  const own = user();
  const changed = await changesIn(desk, table);

  const isLost = fault === 'its request is lost';
  const line = breakLine(!isLost);
  const said = await saveInForm(sample, record, sample.mark(2)).finally(mendLine);
  expect({ ...line, said }).toMatchObject({ sent: 1, refusal: '' });
  const [there] = await changed();
  if (fault === 'it is approved' || fault === 'it is rejected') {
    await decideThere(kind, there!, fault === 'it is approved');
  }
  const stands = await changed();

  // No request is at work any longer.
  later(601_000);
  const asked = await upload();
  if (isLost) {
    // She answers as it is.
    for (const { row } of await waiting()) await sendAgain(kind, row.rowKey, own);
    expect(await upload()).toEqual([]);
  } else expect(await changed()).toEqual(stands);
  const now = await changed();
  expect(now).toHaveLength(1);
  expect(JSON.stringify(now)).toContain(String(sample.mark(2)));
  return asked;
}

const rejected = 'has been rejected meanwhile';
const unlisted = 'the server has no list to look in';
const uncompared = 'The server does not show this record now';
const inDoubt = 'It may be in your list already';

/** What she is still asked, and why. */
function questionTo(name: string, age: Age, fault: Fault): string | undefined {
  const { kind, planned } = samples[name]!;
  const isEdit = age === 'corrected' || !!planned;
  if (!kind.list) return isEdit ? uncompared : unlisted;
  // Two rows of this name can be meant: only she knows.
  if (kind.asksFirst && fault === 'its request is lost') return inDoubt;
  // Nothing tells a correction that came before the rejection from one that is still to come: she reads why.
  if (isEdit && fault === 'it is rejected') return name === 'work plan' ? 'This plan was rejected' : rejected;
  return undefined;
}

/** The demo server has no decision on the plain checklist. Some lists bring their own. */
const isDecidedOn = (name: string, { mode, decision }: RecordKind): boolean =>
  !!mode && !!(decision || mode.approval) && name !== 'risk checklist';

/** Saves each record, new or corrected, over a line on which this happens. Nothing else is lost, doubled or undone. */
export function arrivesOnce(age: Age, fault: Fault): void {
  const isDecided = fault === 'it is approved' || fault === 'it is rejected';
  const names = Object.entries(samples).filter(
    ([name, { kind }]) =>
      // A batch, a venue, an attendance and the answers of a test are saved once, and never opened again.
      (age === 'new' || formOf(kind)) && (!isDecided || isDecidedOn(name, kind)),
  );
  test.each(names.map(([name]) => name))(`${age}: %s`, (name) =>
    thenAsBefore(name, async () => {
      const question = questionTo(name, age, fault);
      const asked = await saveOverBadLine(name, age, fault);
      expect(asked).toEqual(question ? [expect.stringContaining(question)] : []);
    }),
  );
}

/** Ends with the records that the server had: it takes some of them once, or once a month. */
async function thenAsBefore(name: string, tell: () => Promise<void>) {
  const { kind, table = kind.mode!.key } = samples[name]!;
  const rows = await rowsOf(table);
  try {
    await tell();
  } finally {
    // A person would get the number of the one before.
    const people = table === 'users' ? (await rowsOf(table)).slice(rows.length) : [];
    await desk().demo('records', { kind: table, rows: [...rows, ...people] });
    await write((sql) => sql.run('DELETE FROM server_ids WHERE entity = ?', [kind.entity]));
  }
}

/** Corrects a record that waits in its real form, which is open while an upload sends it. It is there once. */
export const correctedWhileSent = (name: string): Promise<void> =>
  thenAsBefore(name, async () => {
    const sample = samples[name]!;
    const { kind, table = kind.mode!.key } = sample;
    const record = await enterAlone(sample);
    const changed = await changesIn(desk, table);
    await saveInForm(sample, record, sample.mark(2), async () => expect(await upload()).toEqual([]));
    expect(await waiting()).toEqual([]);
    const now = await changed();
    expect(now).toHaveLength(1);
    expect(JSON.stringify(now)).toContain(String(sample.mark(2)));
  });

/** The names of those that can be approved while their form is open, and whose list tells it. */
export const approvable = Object.keys(samples).filter((name) => {
  const { kind } = samples[name]!;
  // A saved report has nothing to say for which one could wait. It is decided on like a plan.
  return formOf(kind) && kind.list && isDecidedOn(name, kind) && name !== 'progress report';
});

/** Corrects a record in its real form while somebody approves it, and the list comes. She is asked once. */
export const correctedWhileApproved = (name: string): Promise<void> =>
  thenAsBefore(name, async () => {
    const sample = samples[name]!;
    const { kind, table = kind.mode!.key } = sample;
    // The form before this one may still have something to say.
    await tick(350);
    const record = await enterThere(sample);
    const there = async () => (await rowsOf(table)).find(({ id }) => id === record.id)!;
    const mark = String(sample.mark(2));
    const approve = async () => {
      await decideThere(kind, await there(), true);
      await readAgain(kind, record, user());
    };
    let stays = false;
    await saveInForm(sample, record, sample.mark(2), approve, async (question) => {
      expect(question).toContain('approved');
      expect(JSON.stringify(await there())).not.toContain(mark);
      stays = question.includes('stays as it was decided');
    });
    expect(await waiting()).toEqual([]);
    expect(JSON.stringify(await there()).includes(mark)).toBe(!stays);
  });
