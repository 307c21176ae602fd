// What a form shows only below another answer, or empties with it, belongs to that answer also where two people correct a
// record: its kind has to say so in `follows` or `inRows`. Else the answer below would go without a word.
import '../mocks';

import { cleanup } from '@testing-library/react-native';

import { resolve, type AnyField, type AnySituation, type AnyValueField, type AnyValues } from '@/forms/check';
import { flatFields } from '@/forms/layout';
import * as checks from '@/forms/useChecks';
import { acting } from '@/records/acting';
import { formOf, type AnyRecord, type Follows, type RecordKind } from '@/records/kinds';
import { discardRecord } from '@/records/save';

import { tick, until } from '../hands';
import { samples, userOf } from '../samples';
import { open, signIn } from '../screens';

import { enter, user, waiting } from './entering';

jest.mock('@/platform/filePart', () => jest.requireActual('@/platform/filePart.web'));
jest.mock('@/forms/useChecks', () => ({ __esModule: true, ...jest.requireActual('@/forms/useChecks') }));

/** The form on the screen, with what it reads. */
let shown: Parameters<typeof checks.useChecks> | undefined;
const { useChecks } = checks;
jest.spyOn(checks, 'useChecks').mockImplementation((...given) => {
  shown ??= given;
  return useChecks(...given);
});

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
function unknownTo(follows: readonly Follows<AnyRecord>[], pairs: readonly Pair[]): string[] {
  const isSaid = ([above, below]: Pair) =>
    follows.some(({ from, gives, called }) => !!called && from.includes(above) && gives.includes(below));
  const isKnown = ([above, below]: Pair): boolean =>
    isSaid([above, below]) ||
    pairs.some(([one, between]) => one === above && between !== below && isSaid([between, below]));
  return pairs.filter((pair) => !isKnown(pair)).map((pair) => pair.join(' > '));
}

function missingIn(kind: RecordKind, record: AnyRecord): string[] {
  const [form, { fields }, about] = shown!;
  const at = { ...about, values: form.all(), index: -1 };
  const isOfRecord = (pair: Pair) => pair.every((one) => one in record && !kind.fixed?.includes(one));
  const inRows = flatFields(fields).flatMap((field) => {
    if (field.kind !== 'rows' || !kind.rows?.[field.name]) return [];
    const [stored = field.newRow?.() ?? {}] = (record[field.name] ?? []) as object[];
    const row = { ...at, values: stored as AnyValues, index: 0, record: at.values };
    const pairs = pairsIn(field.fields, row);
    return unknownTo(kind.inRows?.[field.name] ?? [], pairs).map((pair) => `${field.name}: ${pair}`);
  });
  return [...unknownTo(kind.follows ?? [], pairsIn(fields, at).filter(isOfRecord)), ...inRows];
}

const names = Object.keys(samples).filter((name) => {
  const { kind } = samples[name]!;
  // A report that the server has is opened day by day.
  return formOf(kind) && kind.list && kind.mode?.key !== 'mpr';
});

test.each(names)('%s', async (name) => {
  const sample = samples[name]!;
  const { kind } = sample;
  if (acting().user?.userCode !== userOf(sample)) await signIn(userOf(sample));
  for (const { kind: one, row } of await waiting()) await discardRecord(one, row.rowKey, user());
  const record = await enter(sample);
  shown = undefined;
  open(formOf(kind, record)!, { formData: record, ...kind.reopened?.(record) });
  await until(() => shown, 'Its form');
  await tick(100);
  const missing = missingIn(kind, record);
  cleanup();
  expect(missing).toEqual([]);
});
