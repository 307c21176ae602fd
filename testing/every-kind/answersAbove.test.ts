// What a form shows only below another answer, or empties with it, belongs to that answer also where two people correct
// a record: its kind has to say so in `together`. So has what a form works out from an answer: else the one may come
// from her, and the other from somebody else. Then the record is sent: whatever she can answer must come back.
import '../mocks';

import { cleanup } from '@testing-library/react-native';

import { resolve, type AnyField, type AnySituation, type AnyValueField, type AnyValues } from '@/forms/check';
import { flatFields } from '@/forms/layout';
import * as checks from '@/forms/useChecks';
import * as submits from '@/forms/useSubmit';
import { acting } from '@/records/acting';
import { formOf, type AnyRecord, type RecordKind } from '@/records/kinds';
import { listWith } from '@/records/lists';
import { withoutMarks } from '@/records/rows';
import * as saves from '@/records/save';
import { listOf, type ApiReply } from '@/server/api';

import { tick, until } from '../hands';
import { samples, userOf } from '../samples';
import { open, signIn } from '../screens';
import { stayAt } from '../today';

import { enter, upload, user, waiting } from './entering';
import { lostOf, tryAnswers, unsaidIn } from './workedOut';

jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/forms/useChecks', () => ({ __esModule: true, ...jest.requireActual('@/forms/useChecks') }));
jest.mock('@/forms/useSubmit', () => ({ __esModule: true, ...jest.requireActual('@/forms/useSubmit') }));
jest.mock('@/records/save', () => ({ __esModule: true, ...jest.requireActual('@/records/save') }));

/** The form on the screen, with what it reads. */
let shown: Parameters<typeof checks.useChecks> | undefined;
const { useChecks } = checks;
jest.spyOn(checks, 'useChecks').mockImplementation((...given) => {
  // Its lists may come after it. A dialog over it has a form of its own.
  if (!shown || shown[0] === given[0]) shown = given;
  return useChecks(...given);
});

/** What its button does. */
let submit: submits.Submitting<AnyRecord>['onSubmit'];
const { useSubmit } = submits;
jest.spyOn(submits, 'useSubmit').mockImplementation((props, parts) => {
  if (shown?.[0] === parts.form) submit = props.onSubmit as typeof submit;
  return useSubmit(props, parts);
});

/** What the form's button would save of these values. */
async function saved(typed: AnyRecord) {
  let found: { kind: RecordKind; values: AnyRecord } | undefined;
  const spy = jest.spyOn(saves, 'saveRecord').mockImplementation(async (kind, values, opened) => {
    found = { kind, values: { ...withoutMarks<AnyRecord>(opened ?? {}), ...values } };
    return { state: 'refused', message: '' };
  });
  await submit?.(typed, saves.openEditor());
  spy.mockRestore();
  if (!found) throw new Error('Nothing was saved');
  return found;
}

/** One answer, and one that the form shows or empties by it. */
type Pair = readonly [above: string, below: string];

/** What a field can be answered with: its own items, and whatever else an answer is as a rule. */
const usual = [null, true, false, 1, 2, 3, 4, 5, 6, 7, 'Yes', 'No', 'home', 'Institute'];
function answersTo(field: AnyValueField, at: AnySituation): readonly unknown[] {
  if (field.kind === 'yesNo') return [true, false];
  const items = 'items' in field && field.items ? resolve(field.items, at) : [];
  return [...usual, ...(Array.isArray(items) ? items.map(({ id }) => id as unknown) : [])];
}

const typed: readonly AnyField['kind'][] = ['yesNo', 'options', 'choice'];
const isTyped = (field: AnyField): field is AnyValueField =>
  'name' in field && !['shown', 'photo', 'file'].includes(field.kind);

/** What somebody has found stays, whatever she has entered beside it. */
const found = ['isPregnant', 'isAborted', 'isMotherLive', 'isChildLive'];

/** Which answers hide others, whatever a third one says, and which empty them. */
function pairsIn(fields: readonly AnyField[], at: AnySituation): Pair[] {
  const given = flatFields(fields).filter(isTyped);
  const isShown = (field: AnyValueField, values: AnyValues) =>
    field.show?.({ ...at, values: { ...at.values, ...values } }) ?? true;
  const asked = given.filter((one) => typed.includes(one.kind) && !one.lock?.(at));
  const answers = new Map(asked.map((one) => [one.name, answersTo(one, at)]));
  const alone = asked.flatMap(({ name }) => answers.get(name)!.map((one) => ({ [name]: one })));
  const above = asked.filter(
    (one) => !found.includes(one.name) && [{}, ...alone].some((all) => isShown(one, all)),
  );
  const readBy = (field: AnyValueField) => {
    const read = new Set<string>();
    const noting = (values: AnyValues) =>
      new Proxy(values, { get: (_, name) => (read.add(String(name)), values[String(name)]) });
    for (const third of [{}, ...alone]) field.show?.({ ...at, values: noting({ ...at.values, ...third }) });
    return above.map(({ name }) => name).filter((name) => name !== field.name && read.has(name));
  };
  const hides = (field: AnyValueField): Pair[] => {
    const names = field.show ? readBy(field) : [];
    const thirds = [{}, ...alone.filter((one) => names.includes(Object.keys(one)[0]!))];
    return names
      .filter((name) =>
        thirds.some((third) => {
          const stands = answers.get(name)!.map((one) => isShown(field, { ...third, [name]: one }));
          return stands.includes(true) && stands.includes(false);
        }),
      )
      .map((name) => [name, field.name]);
  };
  const empties = above.flatMap(({ name, clears = [] }) =>
    clears.filter((one) => given.some((field) => field.name === one)).map((one): Pair => [name, one]),
  );
  return [...given.flatMap(hides), ...empties];
}

/** The pairs that a kind does not know. One that lies below an answer in between is known with that. */
function unknownTo({ together = [] }: RecordKind, pairs: readonly Pair[], path = ''): string[] {
  const isSaid = (pair: Pair) => together.some((names) => pair.every((one) => names.includes(path + one)));
  const isKnown = ([above, below]: Pair): boolean =>
    isSaid([above, below]) ||
    pairs.some(([one, between]) => one === above && between !== below && isSaid([between, below]));
  return pairs.filter((pair) => !isKnown(pair)).map((pair) => path + pair.join(' > '));
}

function missingIn(kind: RecordKind, record: AnyRecord): string[] {
  const [form, { fields }, about] = shown!;
  const at = { ...about, values: form.all(), index: -1 };
  const isOfRecord = (pair: Pair) => pair.every((one) => one in record && !kind.fixed?.includes(one));
  const inRows = flatFields(fields).flatMap((field) => {
    if (field.kind !== 'rows' || !kind.rows?.[field.name]) return [];
    const [stored = field.newRow?.() ?? {}] = (record[field.name] ?? []) as object[];
    const row = { ...at, values: stored as AnyValues, index: 0, record: at.values };
    return unknownTo(kind, pairsIn(field.fields, row), `${field.name}.`);
  });
  return [...unknownTo(kind, pairsIn(fields, at).filter(isOfRecord)), ...inRows];
}

/** What is worked out by other means, where two people correct a record. */
const seenTo: Partial<Record<string, RegExp>> = {
  // The server keeps the answers as a list alone.
  HomeVisit: /> (type)?mother\d_\d+$/,
};

/** What the list of a kind tells in another way, or another method of the server. */
const toldElsewhere: Partial<Record<string, RegExp>> = {
  HomeVisit: /^(mother|warmTypes)/,
  KorvelRegistration: /^whatsappNo/,
  ambReport: /./,
  cbac: /./,
  // The batches are records of their own.
  training: /^(batchName|batchSize|clusterId)/,
  urbanProfile: /^(hierarchyTypeId|anganwadi)/,
};

/** A photo or paper that the kind does not name among its files. */
const unsentFiles = ({ files = [] }: RecordKind): string[] =>
  flatFields(shown![1].fields).flatMap((field) =>
    (field.kind === 'photo' || field.kind === 'file') && !files.some((file) => file.field === field.name)
      ? `${field.name} is not sent`
      : [],
  );

/** Sends what waits, and gives the records of the kind as the server lists them then. */
async function listedOnceSent(kind: RecordKind, record: AnyRecord): Promise<AnyRecord[]> {
  expect(await upload()).toEqual([]);
  const list = jest.spyOn(kind as Required<RecordKind>, 'list');
  await listWith(kind, record, user()).refresh();
  const replies = await Promise.all(list.mock.results.map(({ value }) => value as Promise<ApiReply>));
  list.mockRestore();
  return replies.flatMap((reply) => listOf<AnyRecord>(reply));
}

/** Other households, each with a mother and her child: a form may offer to choose these. */
async function enterOthers() {
  const household = samples.family!;
  const alike = { casteId: 3, religionId: 3, tolaName: 'Upar Para' };
  for (const name of ['Budhram', 'Sukhram']) {
    samples.family = { ...household, corrected: () => ({ ...alike, name }) };
    await enter(samples.birth!).finally(() => (samples.family = household));
  }
}

const names = Object.keys(samples).filter((name) => {
  const { kind } = samples[name]!;
  // A report that the server has is opened day by day.
  return formOf(kind) && kind.list && kind.mode?.key !== 'mpr';
});

afterEach(() => {
  jest.useRealTimers();
  // The spies keep all that a form was ever drawn with.
  jest.clearAllMocks();
});

test.each(names)('%s', async (name) => {
  // An age that grows at midnight would look worked out from her answers.
  stayAt(new Date());
  const sample = samples[name]!;
  const { kind } = sample;
  if (acting().user?.userCode !== userOf(sample)) await signIn(userOf(sample));
  for (const { kind: one, row } of await waiting()) await saves.discardRecord(one, row.rowKey, user());
  const record = await enter(sample);
  await enterOthers();
  [shown, submit] = [undefined, undefined];
  open(formOf(kind, record)!, { formData: record, ...kind.reopened?.(record) });
  await until(() => shown, 'Its form');
  await tick(100);
  const missing = missingIn(kind, record);
  const tried = await tryAnswers(kind, shown!, saved);
  const workedOut = unsaidIn(kind, tried);
  const apart = [...missing, ...workedOut.filter((one) => !seenTo[kind.entity]?.test(one))];
  cleanup();
  if (apart.length > 0) throw new Error(`Put into one group of "together": ${apart.join(', ')}`);
  const lost = [...unsentFiles(kind), ...lostOf(kind, tried, await listedOnceSent(kind, record))];
  const forgotten = lost.filter((one) => !toldElsewhere[kind.entity]?.test(one));
  if (forgotten.length > 0) {
    throw new Error(`Gone once it was sent (see its request and promisedFields.ts): ${forgotten.join(', ')}`);
  }
});
