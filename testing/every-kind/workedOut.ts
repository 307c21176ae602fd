// What a form works out by itself from an answer, as the age from a day of birth.
import { act } from '@testing-library/react-native';

import { DateHelper, toDate } from '@/base/dates';
import type { PickItem } from '@/components/pickers/items';
import { checkForm, isLocked, isShown, resolve, type AnyField, type AnyValueField } from '@/forms/check';
import type { ChoicesField } from '@/forms/declaration';
import { flatFields } from '@/forms/layout';
import { top, type Place } from '@/forms/openForm';
import type { useChecks } from '@/forms/useChecks';
import { whoseNow } from '@/records/acting';
import { isLeftAsWas } from '@/records/alike';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import { requestOf } from '@/records/request';
import { store } from '@/state';
import { pickList } from '@/state/pickLists';

const DAY = 86_400_000;

type Shown = Parameters<typeof useChecks>;
type Answer = readonly [value: unknown, more?: AnyRecord];

/** Some other answers that she could give to a field. */
async function answersTo(field: AnyValueField, [form, , about]: Shown, place: Place): Promise<Answer[]> {
  const at = { ...form.situation(place), ...about };
  const offered = async (): Promise<readonly PickItem[]> => {
    if (!('items' in field || 'query' in field)) return [];
    const query = 'query' in field && field.query?.(at);
    if (query) return query.load().catch(() => []);
    const { items = [] } = field as { items?: never };
    return typeof items === 'string' ? pickList(items, store.getState().master[items]) : resolve(items, at);
  };
  switch (field.kind) {
    case 'yesNo':
      return [[true], [false]];
    case 'options':
    case 'choice':
      return (await offered()).map((item) => [item.id, field.fill?.(item)]);
    case 'choices': {
      const { idKey, entry } = field as ChoicesField<AnyRecord, unknown>;
      const entries = (await offered()).map((item) => ({
        ...(typeof entry === 'function' ? entry(item) : entry),
        [idKey]: item.id,
      }));
      return [[], ...entries.map((one) => [one]), entries.slice(-2)].map((chosen) => [chosen]);
    }
    case 'date': {
      const write = field.keptAs ? DateHelper.formatToOnlyDate : DateHelper.formatToDateYYYYMMDD;
      const now = toDate(at.values[field.name] as string) ?? new Date();
      // The month after may lie in another quarter, and some forms take none of that.
      return [-400, -31, 2, 3, 31, -9000].map((days) => [write(new Date(now.getTime() + days * DAY))]);
    }
    case 'time':
      return [['09:20'], ['10:05'], ['15:10']];
    case 'count':
    case 'number':
    case 'decimal':
    case 'signed':
      return [[0], [1], [3], [70]];
    case 'digits':
      return [['0'], ['1'], ['3'], ['70']];
    case 'text':
    case 'name':
      return [['Other words'], ['Further words']];
    default:
      return [];
  }
}

const isGroup = (value: unknown): value is AnyRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Ends the name under which it stands which rows a list has. */
const ROWS = '.*';

/** The values of a request, each by itself that is laid over a newer copy by itself: those in rows and groups, too. */
function valuesOf({ rows = {}, workedOut = [] }: RecordKind, request: AnyRecord): Map<string, unknown> {
  const values = new Map<string, unknown>();
  const setAll = (group: AnyRecord, path: string) => {
    for (const [name, value] of Object.entries(group))
      if (!workedOut.includes(name)) values.set(path + name, value);
  };
  for (const [name, value] of Object.entries(request)) {
    const key = rows[name];
    if (isGroup(value)) setAll(value, `${name}.`);
    else if (key && Array.isArray(value)) {
      const list = value as AnyRecord[];
      const numbers = list.map((row, place) => String(row[key] || place));
      list.forEach((row, place) => setAll(row, `${name}.${numbers[place]}.`));
      values.set(name + ROWS, numbers);
    } else values.set(name, value);
  }
  return values;
}

const copyOf = (values: AnyRecord) => JSON.parse(JSON.stringify(values)) as AnyRecord;

/** The name under which the answer itself stands among the values that it gives. */
const ANSWER = '@answer';

/** What each of several answers to a field makes of the request, that with which the form began first. */
interface Tried {
  field: string;
  requests: readonly ReadonlyMap<string, unknown>[];
}

/**
 * Which values of the request differ between the answers. A row that comes or goes with one says nothing of its values.
 */
function changedIn({ requests }: Tried): string[] {
  const names = new Set(requests.flatMap((one) => [...one.keys()]));
  return [...names].filter((name) => {
    const [first, ...others] = requests.filter((one) => !name.includes('.') || one.has(name));
    return name !== ANSWER && others.some((one) => !isLeftAsWas(one.get(name), first!.get(name)));
  });
}

/**
 * Whether a value differs wherever the answer does, as a name that goes with an id. It never reads as before by chance.
 */
const isAsTelling = ({ requests }: Tried, name: string): boolean =>
  requests.every((one, place) =>
    requests
      .slice(0, place)
      .every(
        (other) =>
          isLeftAsWas(one.get(ANSWER), other.get(ANSWER)) || !isLeftAsWas(one.get(name), other.get(name)),
      ),
  );

/** Whether a kind says that two values of its request belong together. */
function isSaid({ together = [] }: RecordKind, from: string, name: string): boolean {
  const isIn = (path: string) => {
    const [list = '', row, field] = path.split('.');
    const names = row === '*' || !row ? [list] : [`${list}/${row}`, `${list}.${field ?? row}`];
    return (group: readonly string[]) => group.some((one) => names.includes(one));
  };
  return together.some((group) => isIn(from)(group) && isIn(name)(group));
}

/**
 * The answers that the request leaves out, and those that no list of the server hands back: the phone forgets them once
 * the record was sent. `listed` are records as the server lists them.
 */
export function lostOf(kind: RecordKind, tried: readonly Tried[], listed: readonly AnyRecord[]): string[] {
  if (listed.length === 0) return [];
  const copies = listed.map((row) => ({ ...row, ...kind.echo?.(row) }) as AnyRecord);
  const isListed = (path: string) => {
    const [name = '', , inner] = path.split('.');
    const groups = inner ? copies.flatMap((copy) => (copy[name] ?? []) as AnyRecord[]) : copies;
    return groups.some((group) => (inner ?? name) in group);
  };
  return tried.flatMap((one) => {
    const [first, ...others] = one.requests.map((request) => request.get(ANSWER));
    if (others.every((answer) => isLeftAsWas(answer, first))) return [];
    const names = changedIn(one);
    if (names.length === 0) return `${one.field} is not sent`;
    return names.includes(one.field) && !isListed(one.field) ? `${one.field} is not listed` : [];
  });
}

/**
 * Names each other value of a request that changes with an answer and could read as before all the same, though its kind
 * does not say that they belong together.
 */
export function unsaidIn(kind: RecordKind, tried: readonly Tried[]): string[] {
  const changes = tried.map((one) => ({ ...one, names: changedIn(one) }));
  return changes.flatMap((one) => {
    const { field, names } = one;
    const answers = [field, ...names.filter((name) => isAsTelling(one, name))];
    const isOfSeveral = (name: string) =>
      changes.some((other) => ![field, name].includes(other.field) && other.names.includes(name));
    const isKnown = (name: string) =>
      [field, ...names].some(
        (from) =>
          isSaid(kind, from, name) && answers.some((answer) => answer !== name && isSaid(kind, from, answer)),
      );
    return names
      .filter((name) => name !== field && !name.startsWith(`${field}.`) && !name.endsWith(ROWS))
      .filter((name) => (!answers.includes(name) || isOfSeveral(name)) && !isKnown(name))
      .map((name) => `${field} > ${name}`);
  });
}

/** Changes each answer of an open form in turn. `submit` tells what the form's button would save. */
export async function tryAnswers(
  kind: RecordKind,
  shown: Shown,
  submit: (values: AnyRecord) => Promise<{ kind: RecordKind; values: AnyRecord }>,
): Promise<Tried[]> {
  const [form, declaration, about] = shown;
  const start = copyOf(form.all());
  const restore = () => {
    const gone = Object.keys(form.all()).filter((name) => !(name in start));
    form.set({ ...Object.fromEntries(gone.map((name) => [name, undefined])), ...copyOf(start) });
  };
  const request = async (path: string) => {
    const { values } = checkForm(declaration, about, form.all(), form.before(top)?.values);
    const saved = await submit(values);
    const body = requestOf(saved.kind, saved.values, whoseNow(kind)) as AnyRecord;
    return valuesOf(kind, copyOf(body)).set(ANSWER, form.value(path));
  };
  const tried: Tried[] = [];
  const tryAll = async (fields: readonly AnyField[], place: Place) => {
    for (const field of flatFields(fields)) {
      const at = { ...form.situation(place), ...about };
      if (!('name' in field) || !isShown(field, at) || isLocked(field, at)) continue;
      const path = place.path + field.name;
      if (field.kind === 'rows') {
        const hasRows = (start[field.name] as object[] | null)?.length;
        if (hasRows) await tryAll(field.fields, { path: `${path}.0.`, index: 0 });
        continue;
      }
      const requests = [await request(path)];
      for (const [value, more] of await answersTo(field, shown, place)) {
        await act(async () => void form.answer(field, value, place, more));
        requests.push(await request(path));
        await act(async () => restore());
      }
      tried.push({ field: path, requests });
    }
  };
  await tryAll(declaration.fields, top);
  return tried;
}
