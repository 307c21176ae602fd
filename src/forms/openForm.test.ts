/*
 * Tests `OpenForm` without drawing anything: values go in through `set` and `answer`, messages
 * through `say` and `sayAll`. Followers name the paths they read and are told of changes there,
 * while worked-out figures are written back among the values. A path such as `rows.1.` makes names
 * relative to one row, and `top` stands for the form itself.
 */
import { OpenForm, top } from './openForm';

const about = { mode: 'new', role: 6, urban: false, given: undefined } as const;
/**
 * `ageGroup` begins with the letters of `age`, but a change of `age` must not redraw it: paths are
 * matched by whole names. A reader of `*` is drawn at any change.
 */
const reads = ['age', 'ageGroup', 'rows', 'rows.0.n', 'rows.1.n', '*'];

test.each<[string, (form: OpenForm) => void, string[]]>([
  ['a value', (form) => form.set({ age: 2 }), ['age', '*']],
  ['the same value again', (form) => form.set({ age: 1, rows: [{ n: 1 }, { n: 2 }] }), []],
  [
    'a value in a row',
    (form) => form.set({ n: 5 }, { path: 'rows.1.', index: 1 }),
    ['rows', 'rows.1.n', '*'],
  ],
  ['all rows', (form) => form.set({ rows: [] }), ['rows', 'rows.0.n', 'rows.1.n', '*']],
  ['a message', (form) => form.say('rows.0.n', 'Too few'), ['rows', 'rows.0.n', '*']],
])('%s draws only those who read it', (_, change, expected) => {
  const form = new OpenForm({ age: 1, ageGroup: 1, rows: [{ n: 1 }, { n: 2 }] }, about);
  const drawn = new Set<string>();
  for (const read of reads) form.follow({ reads: new Set([read]), redraw: () => drawn.add(read) });
  // This follower reads everything but is taken off at once by the function that `follow` returns;
  // if it were still told, its name in `drawn` would fail the comparison.
  form.follow({ reads: new Set(reads), redraw: () => drawn.add('a part that is gone') })();
  change(form);
  expect(drawn).toEqual(new Set(expected));
});

test('a total follows its parts, stays with its place when rows go, and brings no row back', () => {
  const form = new OpenForm({ rows: [{ n: 1 }, { n: 2 }] }, about);
  const second = { path: 'rows.1.', index: 1 };
  // The second figure reads the first, so one change must run through both: `n` 5 gives `double`
  // 10, and that gives `more` 11.
  const stops = [
    form.keepWorkedOut('double', second, ({ values }) => Number(values.n) * 2),
    form.keepWorkedOut('more', second, ({ values }) => Number(values.double) + 1),
  ];
  form.set({ n: 5 }, second);
  expect(form.all()).toEqual({ rows: [{ n: 1 }, { n: 5, double: 10, more: 11 }] });
  // Both figures are still kept for `rows.1.` though that row has gone; writing them now would
  // bring it back. They work again as soon as a second row returns.
  form.set({ rows: [{ n: 1 }] });
  expect(form.all()).toEqual({ rows: [{ n: 1 }] });
  form.set({ rows: [{ n: 1 }, { n: 3 }] });
  expect(form.all()).toEqual({ rows: [{ n: 1 }, { n: 3, double: 6, more: 7 }] });
  for (const stop of stops) stop();
  form.set({ n: 4 }, second);
  // Once stopped, the figure stays at the 6 worked out from 3, though `n` is now 4.
  expect(form.value('rows.1.double')).toBe(6);
});

test('a draft does not replace a worked-out figure, whose message stays until the figure changes', () => {
  const form = new OpenForm({ born: 1 }, { ...about, given: 8 });
  form.keepWorkedOut('children', top, ({ values, given }) => Number(given) + Number(values.born));
  // The 7 gives way to 8 + 1 = 9. Later `born` 0 makes it 8, and that change removes the message.
  form.set({ born: 1, children: 7 });
  expect(form.value('children')).toBe(9);
  form.sayAll({ children: 'Too many', born: 'Too few' });
  expect(form.message('children')).toBe('Too many');
  form.set({ born: 0 });
  expect([form.value('children'), form.message('children')]).toEqual([8, undefined]);
});

test('what an answer has brought with it is known, until she types another one in its place', () => {
  const form = new OpenForm({ mother: null, mobNo: null, father: null }, about);
  const mother = {
    name: 'mother',
    onChange: ({ set }: { set: (changes: object) => void }) => set({ father: 'Somaru' }),
  } as never;
  // Two ways of bringing values count alike: `mobNo` comes with the answer itself, `father`
  // through the field's `onChange`.
  form.answer(mother, 4, top, { mobNo: '1' });
  expect(form.brought).toMatchObject({ mobNo: '1', father: 'Somaru' });
  form.answer({ name: 'mobNo' } as never, '2', top);
  expect(form.brought).toMatchObject({ mobNo: undefined, father: 'Somaru' });
});
