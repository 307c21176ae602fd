import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { answer, shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { defineQuery } from '@/records/queries';
import { store } from '@/state';

import { Form } from './Form';
import { around, rows, total } from './builders';
import { askFirst, check } from './check';
import type { FormDeclaration } from './declaration';
import { waitFor as waitForAnswer } from './waiting';

interface Dose {
  count: number;
  cost?: number;
}
interface Report {
  block: number | null;
  village: number | null;
  card: string | null;
  rate: number;
  boys: number | null;
  girls: number | null;
  all?: number;
  heldOn: string | null;
  doses: Dose[];
}

const rateOf = jest.fn<Promise<number>, [number]>();
const rates = defineQuery(rateOf);
const villages = defineQuery(async (block: number) => [{ id: block * 10, label: `Village of ${block}` }]);
const verify = jest.fn<Promise<string | undefined>, []>();

const form: FormDeclaration<Report> = {
  name: 'report',
  fields: [
    waitForAnswer(
      ({ values }) => values.block && rates(values.block),
      (rate, { set }) => set({ rate }),
    ),
    { kind: 'page', label: 'Place' },
    {
      kind: 'options',
      name: 'block',
      label: 'Block',
      items: [1, 2].map((id) => ({ id, label: `B${id}` })),
      clears: ['village'],
    },
    {
      kind: 'options',
      name: 'village',
      label: 'Village',
      query: ({ values }) => values.block && villages(values.block),
    },
    { kind: 'digits', name: 'card', label: 'Card', verify },
    { kind: 'date', name: 'heldOn', label: 'Date', from: '2025-04-01' },
    { kind: 'page', label: 'Counts', show: ({ values }) => values.block !== null },
    {
      kind: 'gridRow',
      label: 'Weighed',
      cells: [
        { kind: 'number', name: 'boys', label: 'Boys', required: 'boys?', max: 3 },
        { kind: 'number', name: 'girls', label: 'Girls', max: ({ values }) => values.boys ?? 0 },
        total('all', 'All', ['boys', 'girls']),
      ],
    },
    rows<Report, Dose>({
      name: 'doses',
      label: 'Doses',
      fields: [
        {
          kind: 'shown',
          name: 'cost',
          label: 'Cost',
          value: (at) => at.values.count * around<Report>(at).rate,
        },
      ],
    }),
  ],
  checks: [({ values }) => values.all === 0 && askFirst('Nobody?')],
};
const right: Report = {
  block: 1,
  village: 10,
  card: null,
  rate: 5,
  boys: 2,
  girls: 1,
  heldOn: null,
  doses: [{ count: 3 }],
};
const about = { mode: 'edit', role: 6, urban: false, given: undefined } as const;

beforeEach(async () => {
  await setLanguage('en');
  rateOf.mockReset().mockResolvedValue(7);
});

test.each<[string, Partial<Report>, Partial<Report> | undefined, string[]]>([
  ['within bounds', {}, undefined, []],
  ['above one', { boys: 9 }, undefined, ['boys']],
  ['a day too early', { heldOn: '31-03-2025' }, undefined, ['heldOn']],
  ['stored and left alone', { boys: 9, heldOn: '2020-01-01' }, { boys: 9, heldOn: '2020-01-01' }, []],
  ['stored, and changed', { boys: 8 }, { boys: 9 }, ['boys']],
  ['left alone under a bound that she moved', { boys: 0 }, {}, ['girls']],
  ['on a hidden page', { block: null, boys: 9 }, undefined, []],
])('a value %s', (_, typed, stored, wrong) => {
  const { messages } = check(form, about, { ...right, ...typed }, stored && { ...right, ...stored });
  expect(Object.keys(messages)).toEqual(wrong);
});

test('totals and the values of rows are worked out without a screen', () => {
  expect(check(form, about, right).values).toMatchObject({ all: 3, doses: [{ cost: 15 }] });
});

function open(start: Report, declaration = form) {
  const onSubmit = jest.fn(async (_: Report) => ({ state: 'sent' as const, message: '' }));
  render(
    <Provider store={store}>
      <Form
        form={declaration}
        start={start}
        mode="new"
        given={undefined}
        inDialog
        onSubmit={onSubmit}
        onDone={() => {}}
      />
    </Provider>,
  );
  return onSubmit;
}
const press = (name: string, role = 'button') =>
  act(async () => void fireEvent.press(screen.getByRole(role, { name })));
async function reply(message: string, label: string) {
  await waitFor(() => expect(shownAlert.get()?.message).toContain(message), { timeout: 10_000 });
  const alert = shownAlert.get()!;
  await act(async () =>
    answer(
      alert,
      alert.buttons.find((button) => button.label === label)!,
    ),
  );
}
const isLoaded = () => waitFor(() => expect(screen.queryAllByText(/Loading from|Not now/).length).toBe(0));

test('it waits for its rate, opens the page of a wrong cell, and asks before it saves', async () => {
  rateOf.mockRejectedValueOnce(new Error('Not now'));
  const onSubmit = open({ ...right, boys: null, girls: null });
  await screen.findByText('Not now');
  expect(screen.queryByLabelText('Weighed, Boys')).toBeNull();
  await press('Save');
  await reply('cannot be saved until', 'Try again');
  await isLoaded();

  await press('Save');
  await screen.findByText('* Boys: boys?');
  fireEvent.changeText(screen.getByLabelText('Weighed, Boys'), '0');
  await press('Save');
  await reply('Nobody?', 'Cancel');
  expect(onSubmit).not.toHaveBeenCalled();
  await press('Save');
  await reply('Nobody?', 'OK');
  expect(onSubmit.mock.calls).toMatchObject([[{ village: 10, rate: 7, all: 0, doses: [{ cost: 21 }] }, {}]]);
});

test('another block clears the village, and a save waits for the word on a typed number', async () => {
  let tell = (_?: string) => {};
  verify.mockReturnValue(new Promise((resolve) => (tell = resolve)));
  const onSubmit = open(right);
  await press('B2', 'radio');
  await screen.findByText('Village of 2');
  await isLoaded();
  fireEvent.changeText(screen.getByLabelText('Card'), '111');
  await press('Save');
  await act(async () => tell('Taken'));
  await reply('Taken', 'OK');
  expect(onSubmit).not.toHaveBeenCalled();
  await press('Save');
  expect(onSubmit.mock.calls[0]?.[0]).toMatchObject({ block: 2, village: null, card: null });
});

test('a step is left only when it is right, whatever the later ones lack', async () => {
  const steps = { ...form, pagesAs: 'steps' as const };
  open({ ...right, heldOn: '2020-01-01' }, steps);
  await isLoaded();
  await press('Next');
  expect(screen.getByText('* The date cannot be before 01-04-2025')).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();

  open({ ...right, boys: null }, steps);
  await isLoaded();
  await press('Next');
  expect(screen.getByText('Step 2 of 2: Counts')).toBeTruthy();
  expect(screen.queryByText('* Boys: boys?')).toBeNull();
});

test('no button leads to a tab that has no fields', async () => {
  open(right, { ...form, fields: [...form.fields, { kind: 'page', label: 'Elsewhere' }] });
  await isLoaded();
  expect(screen.getByRole('button', { name: 'Next' })).toBeTruthy();
  await press('Counts', 'tab');
  expect(screen.queryByRole('button', { name: 'Next' })).toBeNull();
});
