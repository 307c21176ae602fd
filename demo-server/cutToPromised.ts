// What leaves the demo server: what the programme's server promises, and nothing else.
import { Reply } from './calls';
import { promisedFields, type Promised } from './promisedFields';
import type { Fields, Value } from './store';

const words = (text = '') => text.split(/\s+/).filter(Boolean);

const isFields = (value: Value): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A list without entries, or a record with nothing but these and zeros. */
const isEmpty = (value: Value): boolean =>
  typeof value === 'object' && value !== null ? Object.values(value).every(isEmpty) : !value;

/** What an answer may hold, and whether it comes in the most awkward form that is still a promised one. */
interface Filter {
  promised: Promised;
  own: readonly string[];
  isAwkward: boolean;
}

/** An answer with the promised fields alone. `names` are those of its own level. */
function kept(filter: Filter, names: readonly string[], value: Value): Value {
  if (Array.isArray(value)) {
    const rows = value.map((one) => kept(filter, names, one));
    const marked = (row: Value) => (isFields(row) ? { ...row, [OWN_FIELD]: (readings += 1) } : row);
    return filter.isAwkward ? rows.map(marked) : rows;
  }
  if (!isFields(value)) return value;
  const { promised, own, isAwkward } = filter;
  const fields: Fields = {};
  for (const [name, inner] of Object.entries(value)) {
    const isNamed = names.includes(name) || own.includes(name);
    if (!isNamed && !names.includes('*')) continue;
    const inside = promised[name] ?? (isNamed ? undefined : promised['*']);
    const its = kept(filter, words(inside), inner);
    fields[name] = isAwkward && Array.isArray(its) && its.every(isFields) ? its.reverse() : its;
  }
  return isAwkward ? awkward(filter, names, fields) : fields;
}

const aSecond = 1000;
const rounded = (at: number) => Math.round(at / aSecond) * aSecond;
/** The ways in which servers write a moment. */
const moments: ((at: number) => Value)[] = [
  (at) => new Date(at).toISOString().replace(/\d{3}Z$/, '000+0000'),
  (at) => at,
  (at) => new Date(rounded(at)).toISOString().slice(0, 19),
  (at) =>
    new Date(rounded(at) - new Date(at).getTimezoneOffset() * 60_000)
      .toISOString()
      .slice(0, 19)
      .replace('T', ' '),
];
const moment = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?Z$/;

/** A field of the server's own, which reads otherwise each time. What comes back of it is not stored. */
export const OWN_FIELD = 'readNo';
let readings = 0;

const isHindi = (name: string) => /Hn$|Hindi$/.test(name);

/** The same fields as a server may send them that was made by other people. */
function awkward({ promised, own }: Filter, names: readonly string[], fields: Fields): Fields {
  const [may, texts] = [words(promised.may), words(promised.texts)];
  const odd: Fields = {};
  for (const name of new Set([...names.filter((one) => one !== '*'), ...Object.keys(fields)])) {
    const value = fields[name] ?? '';
    const isNothing = value === '' || isHindi(name) || (Array.isArray(value) && value.length === 0);
    if (own.includes(name) || (isNothing && may.includes(name))) continue;
    if (isNothing) odd[name] = null;
    else if (typeof value === 'number' && (name === 'id' || texts.includes(name))) odd[name] = String(value);
    else if (moment.test(String(value)))
      odd[name] = moments[Number(fields.id ?? 0) % moments.length]!(Date.parse(String(value)));
    else if (/^\d{4}-\d\d-\d\d$/.test(String(value))) odd[name] = `${String(value)}T00:00:00`;
    else odd[name] = value;
  }
  return odd;
}

/** The answer where there is nothing to tell. */
function nothing(kind: string, data: Value): Reply {
  if (kind === '404' || kind === 'EXPECTATION_FAILED') {
    const [message, messageHn] = ['No Records Found', 'कोई रिकॉर्ड नहीं मिला'];
    return new Reply({ status: kind === '404' ? 404 : kind, message, messageHn, data });
  }
  return new Reply({ status: 'OK', data: JSON.parse(kind) as Value });
}

/** Cuts an answer down to what the programme's server promises. Refusals and bare texts pass as they are. */
export function cutToPromised(method: string, reply: Reply, isAwkward: boolean): Reply {
  const promised = promisedFields[method] ?? {};
  const body = reply.body as Value;
  const isRefusal = reply.httpStatus !== 200 || (isFields(body) && 'status' in body && body.status !== 'OK');
  if (!isFields(body) || isRefusal) return reply;
  const { status, data, ...beside } = body;
  const answers = words(promised.none);
  if (answers.length > 0 && isEmpty(data)) return nothing(answers.at(isAwkward ? -1 : 0)!, data);

  const filter = { promised, own: words(promised.own), isAwkward };
  const shape =
    (isAwkward && promised.least) ||
    (isFields(data) && promised.record) ||
    (promised.rows ?? promised.record);
  return new Reply({
    ...(status === undefined ? {} : { status }),
    ...(kept(filter, words(promised.beside), beside) as Fields),
    ...(shape === undefined || data === undefined ? {} : { data: kept(filter, words(shape), data) }),
  });
}
