import { startDataSource } from '@/store';
import { keepUnsentRow, noteAttempt, visibleRow } from '@/store/road';

import { attempt, findUnanswered, readAttempt, sendAgain } from './attempts';
import type { RecordKind } from './kinds';

const kind = { title: 'Families', entity: 'FamilyRegistration', identity: ['name'] } as RecordKind;
const body = { name: 'Kamla', house: '12' };

beforeAll(startDataSource);

const keep = () => keepUnsentRow(kind, { values: { userCode: 'W', json: '{}' }, enteredBy: 'W' });
async function standing(key: number): Promise<string | number> {
  const row = (await visibleRow(kind, key, 'W'))!;
  const note = readAttempt(row);
  if (!note || !('highest' in note)) return row.rowKey;
  return [note.state, ...(note.doubt ?? [])].join(' ');
}
async function keepLost(changes: object, note: object = {}) {
  const { rowKey } = await keep();
  const lost = [{ json: '{}', body: { ...body, ...changes } }];
  await noteAttempt(kind, rowKey, JSON.stringify({ state: 'unanswered', lost, highest: 0, ...note }));
  return rowKey;
}

test('a record whose request is under way has its place in the list, and is settled only after its answer', async () => {
  const lost = await keepLost({ house: '' });
  const row = await keep();
  let answer = () => {};
  let request = Promise.resolve();
  await new Promise<void>((left) => {
    const send = () => {
      left();
      return new Promise<void>((resolve) => (answer = resolve));
    };
    request = attempt(kind, row, { body }, send);
  });
  const list = [{ ...body, id: 11 }];
  await findUnanswered(kind, 'W', list);
  expect([await standing(lost), await standing(row.rowKey)]).toEqual(['unanswered', 'unanswered']);
  answer();
  await request;
  await findUnanswered(kind, 'W', list);
  expect([await standing(lost), await standing(row.rowKey)]).toEqual(['unanswered', 11]);
});

test('what she says of a record while a list is looked through is not overwritten', async () => {
  const key = await keepLost({ name: 'Rani' });
  const list = [21, 22].map((id) => ({ ...body, name: 'Rani', id }));
  await Promise.all([findUnanswered(kind, 'W', list), sendAgain(kind, key, 'W')]);
  expect(await standing(key)).toBe('again');
  await findUnanswered(kind, 'W', list);
  expect(await standing(key)).toBe('unanswered 21 22');
});

test('what she has found is not settled by a list that was asked for before its request', async () => {
  const sentAt = Date.now();
  const key = await keepLost({ name: 'Sita' }, { state: 'found', sentAt });
  const list = [{ ...body, name: 'Sita', house: '13', id: 31 }];
  await findUnanswered(kind, 'W', list, sentAt - 1);
  expect(await standing(key)).toBe('found 31');
  await findUnanswered(kind, 'W', list, sentAt);
  expect(await standing(key)).toBe(31);
});
