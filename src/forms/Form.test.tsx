import { CommonActions, createNavigationContainerRef, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';

import { answer, question, shownAlert } from '@/base/alerts';
import { shownValue } from '@/base/shownValue';
import { setLanguage } from '@/base/texts';
import { shownToast } from '@/base/toast';
import type { Outcome } from '@/records/save';
import { store } from '@/state';
import { startDataSource } from '@/store';
import { write } from '@/store/database';
import { drafts } from '@/store/drafts';

import { Form, type FormProps } from './Form';
import { FormDialog } from './FormDialog';
import { around, rows } from './builders';
import type { FormDeclaration } from './declaration';
import { useFormHand } from './useFormHand';

interface Visit {
  name: string | null;
  village: string | null;
  note: string | null;
  aadhaar: string | null;
  people: { name: string | null }[];
}

const drawn: string[] = [];
function Greeting() {
  const { values } = useFormHand<Visit>();
  drawn.push(`hello ${values.name}`);
  return null;
}

const form: FormDeclaration<Visit> = {
  name: 'visit',
  fields: [
    { kind: 'text', name: 'name', label: 'Name', required: 'name?' },
    {
      kind: 'text',
      name: 'village',
      label: () => {
        drawn.push('village');
        return 'Village';
      },
    },
    { kind: 'text', name: 'note', label: 'Note', show: ({ values }) => values.village === 'Rampur' },
    { kind: 'aadhaar', name: 'aadhaar', label: 'Aadhaar' },
    { kind: 'own', part: Greeting },
    {
      kind: 'rows',
      name: 'people',
      label: 'People',
      rowTitle: 'Person',
      fields: [{ kind: 'text', name: 'name', label: 'First name', required: 'first name?' }],
    },
  ],
};
const start: Visit = { name: null, village: null, note: 'kept', aadhaar: null, people: [] };
const sent: Outcome = { state: 'sent', message: 'saved' };

const Stack = createNativeStackNavigator();
const open = (
  props: Partial<FormProps<Visit, undefined>> = {},
  within = (one: ReactElement): ReactElement => one,
) =>
  render(
    <Provider store={store}>
      {within(
        <Form
          form={form}
          start={start}
          mode="new"
          given={undefined}
          onSubmit={async () => sent}
          onDone={() => {}}
          {...props}
        />,
      )}
    </Provider>,
  );
const type = (label: string, typed: string) => fireEvent.changeText(screen.getByLabelText(label), typed);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const pass = (time: number) => act(() => jest.advanceTimersByTimeAsync(time));
const answerWith = async (button: string) => {
  const alert = shownAlert.get()!;
  act(() =>
    answer(
      alert,
      alert.buttons.find(({ label }) => label === button)!,
    ),
  );
  await pass(400);
};

beforeAll(startDataSource);
beforeAll(() => {
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 1, userCode: 'KV1', name: 'Sunita', roleId: 6 } });
});
// What is still to be said must not reach the next test.
afterEach(() => pass(400));
beforeEach(async () => {
  jest.useFakeTimers();
  await setLanguage('en');
  await write((sql) => sql.run('DELETE FROM drafts'));
  shownAlert.set(undefined);
  drawn.length = 0;
});

test('a key press draws the field itself and what reads it, and nothing else', async () => {
  open();
  await pass(100);
  drawn.length = 0;
  type('Name', 'Sita');
  type('Name', 'Sita D');
  expect(drawn).toEqual(['hello Sita', 'hello Sita D']);
});

test('the X of a dialog asks before it drops what she has typed', async () => {
  const onClose = jest.fn();
  const dialog = { title: 'Twin', form, start, given: undefined, onSubmit: () => {}, onClose };
  render(
    <Provider store={store}>
      <FormDialog {...dialog} />
    </Provider>,
  );
  press('Close');
  expect(onClose).toHaveBeenCalledTimes(1);
  type('Name', 'Luv');
  press('Close');
  await pass(300);
  expect(onClose).toHaveBeenCalledTimes(1);
  const alert = shownAlert.get()!;
  act(() => answer(alert, alert.buttons.at(-1)!));
  expect(onClose).toHaveBeenCalledTimes(2);
});

test('a dialog shows the row that was pressed last, until she has begun to type in it', () => {
  const dialogOf = (name: string) => (
    <Provider store={store}>
      <FormDialog
        title="Member"
        form={form}
        start={{ ...start, name }}
        given={undefined}
        onSubmit={() => {}}
        onClose={() => {}}
      />
    </Provider>
  );
  const { rerender } = render(dialogOf('Sita'));
  rerender(dialogOf('Gita'));
  expect(screen.getByLabelText('Name').props.value).toBe('Gita');
  type('Name', 'Gita Bai');
  rerender(dialogOf('Mina'));
  expect(screen.getByLabelText('Name').props.value).toBe('Gita Bai');
});

test('what the form does not show keeps the value that the record had', async () => {
  const onSubmit = jest.fn(async () => sent);
  open({ onSubmit });
  type('Name', 'Sita');
  expect(screen.queryByLabelText('Note')).toBeNull();
  press('Save');
  await pass(0);
  expect(onSubmit).toHaveBeenCalledWith({ ...start, name: 'Sita' }, expect.anything());
  type('Village', 'Rampur');
  expect(screen.getByLabelText('Note').props.value).toBe('kept');
});

test('a wrong field says so under itself, is left alone while it is typed into, and stops the save', async () => {
  const onSubmit = jest.fn(async () => sent);
  open({ onSubmit });
  press('Save');
  expect(screen.getByText('* name?')).toBeTruthy();
  type('Name', 'S');
  expect(screen.queryByText('* name?')).toBeNull();
  type('Name', '');
  fireEvent(screen.getByLabelText('Name'), 'blur');
  // What she taps on meanwhile must not move from under her finger.
  expect(screen.queryByText('* name?')).toBeNull();
  await pass(200);
  expect(screen.getByText('* name?')).toBeTruthy();
  expect(onSubmit).not.toHaveBeenCalled();
});

test('rows have messages of their own, which go with their row', async () => {
  open({ start: { ...start, name: 'Sita', people: [{ name: null }, { name: 'Ram' }] } });
  press('Save');
  expect(screen.getByText('* first name?')).toBeTruthy();
  fireEvent.press(screen.getAllByRole('button', { name: 'Remove' })[0]!);
  expect(screen.queryByText('* first name?')).toBeNull();
  expect(screen.getByLabelText('First name').props.value).toBe('Ram');
});

test('a letter in a row draws no list, is kept when rows come and go, and can bring a star', async () => {
  const onSubmit = jest.fn(async () => sent);
  const people = rows<Visit, Visit['people'][number]>({
    name: 'people',
    label: () => (drawn.push('people'), 'People'),
    rowTitle: 'Person',
    fields: [
      {
        kind: 'text',
        name: 'name',
        label: 'First name',
        // This rule fails for a row that is gone.
        required: (at) => (around<Visit>(at).people[at.index]!.name ? 'first name?' : undefined),
      },
    ],
  });
  const names = () => screen.getAllByLabelText('First name');
  open({
    form: { name: 'visit', fields: [people] },
    start: { ...start, people: [{ name: 'Ram' }] },
    onSubmit,
  });
  press('Add: Person');
  expect(screen.getAllByText(/\*/)).toHaveLength(1);
  drawn.length = 0;
  fireEvent.changeText(names()[1]!, 'Sita');
  expect([drawn, screen.getAllByText(/\*/).length]).toEqual([[], 2]);
  press('Add: Person');
  fireEvent.changeText(names()[2]!, 'Lav');
  fireEvent.press(screen.getAllByRole('button', { name: 'Remove' })[0]!);
  expect(names().map(({ props }) => props.value)).toEqual(['Sita', 'Lav']);
  press('Save');
  await pass(0);
  expect(onSubmit).toHaveBeenCalledWith(
    { ...start, people: [{ name: 'Sita' }, { name: 'Lav' }] },
    expect.anything(),
  );
});

test('two quick presses save once, and the button is free again after a refusal only', async () => {
  const outcomes: Outcome[] = [{ state: 'refused', message: 'no' }, sent];
  const onSubmit = jest.fn(async () => outcomes.shift()!);
  const onDone = jest.fn();
  open({ onSubmit, onDone, start: { ...start, name: 'Sita' } });
  press('Save');
  press('Save');
  await pass(400);
  expect(onSubmit).toHaveBeenCalledTimes(1);
  expect(shownAlert.get()?.message).toBe('no');
  act(() => shownAlert.set(undefined));

  press('Save');
  await pass(400);
  press('Save');
  await pass(400);
  expect(onSubmit).toHaveBeenCalledTimes(2);
  expect(onDone).not.toHaveBeenCalled();
  act(() => shownAlert.get()?.buttons[0]?.onPress?.());
  expect(onDone).toHaveBeenCalledWith(sent);
});

test('a press on the button does not overtake a question that is still on its way to the screen', async () => {
  const onSubmit = jest.fn(async () => sent);
  open({ onSubmit, start: { ...start, name: 'Sita' } });
  question('Cancel', 'Continue')('Is she pregnant?');
  press('Save');
  await pass(400);
  expect(onSubmit).not.toHaveBeenCalled();
  await answerWith('Cancel');
  press('Save');
  await pass(0);
  expect(onSubmit).toHaveBeenCalledTimes(1);
});

test('a save that breaks ends, says so and keeps what was typed', async () => {
  jest.spyOn(console, 'error').mockImplementationOnce(() => {});
  open({ onSubmit: async () => Promise.reject(new Error('store is full')) });
  type('Name', 'Sita');
  press('Save');
  await pass(400);
  expect(shownAlert.get()?.message).toMatch(/^That did not work/);
  expect(screen.getByRole('button', { name: 'Save' }).props.accessibilityState).toMatchObject({
    busy: false,
  });
  expect(screen.getByLabelText('Name').props.value).toBe('Sita');
});

test('what lies on phones of a form today is offered there as she had typed it', async () => {
  // Just as the app wrote it on 2 June 2025: never bring it up to date.
  const kept =
    '{"people":[{"id":1,"name":"Somaru"}],"name":"Sita","@began":{"people":[{"id":1,"name":"Ram"}]}}';
  await drafts.set('@draft/visit/KV1/KV1/77', kept);
  const people = [
    { id: 1, name: 'Ram' },
    { id: 2, name: 'Luv' },
  ];
  open({ opened: { rowKey: 77 }, start: { ...start, people }, mode: 'edit' });
  await pass(400);
  act(() => shownAlert.get()?.buttons[1]?.onPress?.());
  const shown = ['Name', 'First name'].flatMap((label) => screen.getAllByLabelText(label));
  expect(shown.map(({ props }) => props.value)).toEqual(['Sita', 'Somaru']);
});

test('what was typed survives the end of the app, without secrets, until it is saved', async () => {
  open();
  type('Name', 'Sita');
  type('Aadhaar', '234567890123');
  await pass(2000);
  const stored = await drafts.get('@draft/visit/KV1/KV1/new');
  expect(JSON.parse(stored!)).toEqual({ name: 'Sita', '@lacks': true });
  screen.unmount();

  open();
  await pass(400);
  await answerWith('Go on with it');
  expect(screen.getByLabelText('Name').props.value).toBe('Sita');
  expect(shownAlert.get()?.message).toContain('the Aadhaar number was not kept');
  await answerWith('OK');
  press('Save');
  await pass(2000);
  expect(await drafts.get('@draft/visit/KV1/KV1/new')).toBeUndefined();
});

test('a draft knows what an answer had brought with it, and asks for no number that the form only shows', async () => {
  const brings: FormDeclaration<Visit> = {
    name: 'brings',
    fields: [
      {
        kind: 'text',
        name: 'village',
        label: 'Village',
        onChange: ({ set }) => set({ note: 'by the pond', aadhaar: 'QXJ3' }),
      },
      { kind: 'aadhaar', name: 'aadhaar', label: 'Aadhaar', lock: () => true },
    ],
  };
  open({ form: brings });
  type('Village', 'Rampur');
  await pass(2000);
  screen.unmount();

  const onSubmit = jest.fn(async () => sent);
  open({ form: brings, onSubmit });
  await pass(400);
  await answerWith('Go on with it');
  expect(shownAlert.get()).toBeUndefined();
  press('Save');
  await pass(400);
  const brought = expect.objectContaining({ note: 'by the pond' });
  expect(onSubmit).toHaveBeenCalledWith(expect.anything(), expect.objectContaining({ brought }));
});

test('there is no draft of a record that the phone holds, unless the server refuses it', async () => {
  let answer = (_: Outcome) => {};
  const onSubmit: FormProps<Visit, undefined>['onSubmit'] = (_, { whenKept }) => {
    whenKept();
    return new Promise((resolve) => (answer = resolve));
  };
  open({ onSubmit });
  type('Name', 'Sita');
  await pass(2000);
  press('Save');
  await pass(100);
  expect(await drafts.get('@draft/visit/KV1/KV1/new')).toBeUndefined();
  answer({ state: 'refused', message: 'no' });
  await pass(100);
  expect(await drafts.get('@draft/visit/KV1/KV1/new')).toMatch('Sita');
  await pass(300);
  await answerWith('OK');

  // She does not wait for the answer: it must not take her away from what she does by then.
  press('Save');
  await pass(0);
  screen.unmount();
  answer(sent);
  await pass(0);
  expect(shownToast.get()).toBe('saved');
});

test('the reason for a decision is there again when she has read the record anew, also where its screen keeps it', async () => {
  const onDecide = jest.fn(async () => ({ ...sent, staysInDraft: true }) as Outcome);
  const choose = jest.fn();
  open({ mode: 'approve', onDecide, heldDecision: [{ choice: 'reject', reason: 'wrong village' }, choose] });
  press('Submit');
  await pass(0);
  screen.unmount();
  open({ mode: 'approve', onDecide, heldDecision: [{ reason: '' }, choose] });
  expect(choose).toHaveBeenCalledWith({ reason: 'wrong village' });
});

test('a decision goes out as it was made, however wrong the record is', async () => {
  const onDecide = jest.fn(async () => sent);
  open({ mode: 'approve', onDecide });
  expect(screen.queryByLabelText('Name')).toBeNull();
  expect(screen.getByText(/^Name: /)).toBeTruthy();
  fireEvent.press(screen.getByRole('radio', { name: 'Reject' }));
  type('Reject Reason', 'wrong village');
  press('Submit');
  await pass(0);
  expect(onDecide).toHaveBeenCalledWith({ choice: 'reject', reason: 'wrong village' });
});

test.each([
  ['', {}],
  [' and the draft keeps it', { staysInDraft: true }],
])('a decision that saves nothing asks first, where she has changed something%s', async (_, more) => {
  const onDecide = jest.fn(async () => sent);
  const onSubmit = jest.fn(async () => ({ state: 'refused', message: 'no', ...more }) as Outcome);
  open({ mode: 'edit', decides: 'unchecked', onDecide, onSubmit });
  const submit = async (button = 'Submit') => {
    press(button);
    await pass(400);
  };
  type('Name', 'Phulmati');
  fireEvent.press(screen.getByRole('radio', { name: 'Approve' }));
  await submit();
  expect(shownAlert.get()?.message).toContain('is not saved with your decision');
  await answerWith('Cancel');
  // The choice is gone, so the next press saves.
  await submit('Update');
  expect(onSubmit).toHaveBeenCalledTimes(1);
  await answerWith('OK');

  fireEvent.press(screen.getByRole('radio', { name: 'Approve' }));
  await submit();
  expect(onDecide).not.toHaveBeenCalled();
  await answerWith('Approve');
  expect(onDecide).toHaveBeenCalledTimes(1);
});

test.each(['unchecked', 'changes'] as const)(
  'a decision that did not go through still stands at the next press: %s',
  async (decides) => {
    const onDecide = jest.fn(async () => ({ state: 'refused', message: 'No answer' }) as Outcome);
    const onSubmit = jest.fn(async () => sent);
    open({ mode: 'edit', decides, onDecide, onSubmit });
    fireEvent.press(screen.getByRole('radio', { name: 'Approve' }));
    for (const times of [1, 2]) {
      press('Submit');
      await pass(400);
      expect(onDecide).toHaveBeenCalledTimes(times);
      await answerWith('OK');
    }
    expect(onSubmit).not.toHaveBeenCalled();
  },
);

test('a refusal that comes after she has left the form closes nothing that she has opened since', async () => {
  const afterRead = jest.fn();
  let arrive = () => {};
  const onDecide = () =>
    new Promise<Outcome>(
      (resolve) => (arrive = () => resolve({ state: 'refused', message: 'no', afterRead })),
    );
  for (const hasLeft of [false, true]) {
    afterRead.mockClear();
    const form = open({ mode: 'approve', onDecide });
    fireEvent.press(screen.getByRole('radio', { name: 'Approve' }));
    press('Submit');
    await pass(0);
    if (hasLeft) form.unmount();
    arrive();
    await pass(400);
    for (let alert = shownAlert.get(); alert; alert = shownAlert.get()) {
      answer(alert, alert.buttons[0]!);
      await pass(400);
    }
    expect(afterRead).toHaveBeenCalledTimes(hasLeft ? 0 : 1);
    form.unmount();
  }
});

test.each([undefined, true] as const)(
  'a form that she leaves just before a refusal is offered to her again, unless the phone has kept it: %s',
  async (isKept) => {
    let arrive = (_: Outcome) => {};
    const onSubmit: FormProps<Visit, undefined>['onSubmit'] = (_, { whenKept }) => {
      whenKept();
      return new Promise((resolve) => (arrive = resolve));
    };
    const form = open({ onSubmit });
    type('Name', 'Sita');
    press('Save');
    await pass(0);
    form.unmount();
    arrive({ state: 'refused', message: 'no', isKept });
    await pass(100);
    expect((await drafts.get('@draft/visit/KV1/KV1/new'))?.includes('Sita')).toBe(isKept ? undefined : true);
  },
);

test('a save that succeeds after she has left the form leaves no draft to be saved again', async () => {
  let arrive = (_: Outcome) => {};
  const first = open({ onSubmit: () => new Promise((resolve) => (arrive = resolve)) });
  type('Name', 'Gudiya');
  press('Save');
  first.unmount();
  await pass(100);
  arrive(sent);
  await pass(100);
  open();
  await pass(1000);
  expect(shownAlert.get()).toBeUndefined();
});

test('a form that lies behind another screen closes nothing by its answer, until she is back in it', async () => {
  const screens = createNavigationContainerRef();
  const onDone = jest.fn();
  let arrive = (_: Outcome) => {};
  open({ onSubmit: () => new Promise((resolve) => (arrive = resolve)), onDone }, (one) => (
    <NavigationContainer ref={screens}>
      <Stack.Navigator>
        <Stack.Screen name="form">{() => one}</Stack.Screen>
        <Stack.Screen name="other">{() => null}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>
  ));
  type('Name', 'Gudiya');
  press('Save');
  await pass(0);
  act(() => screens.dispatch(CommonActions.navigate('other')));
  arrive({ ...sent, called: 'Visit · Gudiya' });
  await pass(400);
  // Over another form, "saved" alone would be taken for that one.
  const told = [shownToast.get(), shownAlert.get(), onDone.mock.calls.length];
  expect(told).toEqual(['Visit · Gudiya\nsaved', undefined, 0]);
  act(() => screens.goBack());
  await pass(0);
  expect(onDone).toHaveBeenCalledTimes(1);
});

test.each([
  ['can be left after "Save", and keeps what she typed, where its data does not come', 'No network', false],
  ['asks before it is left where its data is only on its way', undefined, false],
  ['asks before it is left once its data has come', 'No network', true],
])('a form that waits for the server %s', async (_, problem, comes) => {
  const screens = createNavigationContainerRef();
  const data = shownValue<object>();
  function Waiting() {
    const answer = data.use();
    const waitsFor = { loading: !problem, problem: answer ? undefined : problem, refresh() {}, answer };
    const props = { form, start, waitsFor, mode: 'new', given: undefined, onDone() {} } as const;
    return <Form {...props} onSubmit={async () => sent} />;
  }
  render(
    <Provider store={store}>
      <NavigationContainer ref={screens}>
        <Stack.Navigator>
          <Stack.Screen name="list">{() => null}</Stack.Screen>
          <Stack.Screen name="form" component={Waiting} />
        </Stack.Navigator>
      </NavigationContainer>
    </Provider>,
  );
  act(() => screens.dispatch(CommonActions.navigate('form')));
  type('Name', 'Gudiya');
  press('Save');
  await pass(400);
  await answerWith(problem ? 'Cancel' : 'OK');
  if (comes) act(() => data.set({}));
  if (comes) type('Name', 'Gudiya Bai');
  act(() => screens.goBack());
  await pass(400);
  const isKept = !!problem && !comes;
  expect([!!shownAlert.get(), screens.canGoBack()]).toEqual([!isKept, !isKept]);
  if (isKept) expect(await drafts.get('@draft/visit/KV1/KV1/new')).toMatch('Gudiya');
});

test('choosing the answer that stands already changes nothing that follows from it', () => {
  const onChange = jest.fn(({ set }) => set({ note: null }));
  const asked: FormDeclaration<Visit> = {
    name: 'asked',
    fields: [
      {
        kind: 'options',
        name: 'village',
        label: 'Village',
        items: [
          { id: '1', label: 'Rampur' },
          { id: '2', label: 'Sonpur' },
        ],
        onChange,
      },
    ],
  };
  open({ form: asked, start: { ...start, village: '1' } });
  fireEvent.press(screen.getByText('Rampur'));
  expect(onChange).not.toHaveBeenCalled();
  fireEvent.press(screen.getByText('Sonpur'));
  expect(onChange).toHaveBeenCalledTimes(1);
});

test.each([
  ['Mobile', '+91 98765 01234', '9876501234'],
  ['Mobile', '098765 01234', '9876501234'],
  ['Mobile', '9198765012', '9198765012'],
  ['Aadhaar', '2345 6789 0124', '234567890124'],
  ['Aadhaar', '912345678901', '912345678901'],
])(
  'a number that is pasted into "%s" as %s is kept as %s, and a further digit changes nothing',
  (label, typed, kept) => {
    const fields: FormDeclaration<Visit>['fields'] = [
      { kind: 'mobile', name: 'note', label: 'Mobile' },
      { kind: 'aadhaar', name: 'aadhaar', label: 'Aadhaar' },
    ];
    open({ form: { name: 'numbers', fields } });
    fireEvent(screen.getByLabelText(label), 'focus');
    type(label, typed);
    expect(screen.getByLabelText(label).props.value).toBe(kept);
    type(label, `${kept}5`);
    expect(screen.getByLabelText(label).props.value).toBe(kept);
    // The box itself would cut what is pasted.
    expect(screen.getByLabelText(label).props).not.toHaveProperty('maxLength');
  },
);

test('a press in a field that asks the server covers the form until the answer is there, and asks once', async () => {
  let come = () => {};
  const press = jest.fn(() => new Promise<void>((resolve) => (come = resolve)));
  const abha = {
    kind: 'abha',
    name: 'note',
    label: 'ABHA',
    button: { text: 'Create', press, creates: true },
  } as const;
  open({ form: { name: 'abha', fields: [abha] } });
  fireEvent.press(await screen.findByText('Create'));
  fireEvent.press(screen.getByText('Create'));
  expect(press).toHaveBeenCalledTimes(1);
  expect(screen.getByLabelText('Please wait')).toBeTruthy();
  await act(async () => come());
  expect(screen.queryByLabelText('Please wait')).toBeNull();
});
