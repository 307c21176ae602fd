import { fireEvent, render, screen } from '@testing-library/react-native';

import { CustomColumn, EditableTable, type Entry } from './EditableTable';
import { ThreeMonthBox } from './ThreeMonthBox';

const columns = ['a', 'b', 'c', 'd'].map((input) => ({ input, value: input, width: 25 }));

test('a span moves the cells behind it, and an edit is told with its place', async () => {
  const values: Entry[][] = [
    [
      { value: 'wide', span: 2 },
      { value: 'x', editable: true, span: 3 },
    ],
  ];
  const onCellChange = jest.fn();
  await render(<EditableTable columns={columns} values={values} onCellChange={onCellChange} />);
  expect(values[1]).toHaveLength(4);
  expect(screen.getByTestId('a-0-0')).toHaveStyle({ flex: 2 });
  expect(screen.getByTestId('c-0-2')).toHaveStyle({ flex: 1 });
  await fireEvent.changeText(screen.getByDisplayValue('x'), '');
  expect(onCellChange.mock.calls).toEqual([['', 2, 0, 'c-0-2']]);
});

test('a numeric header writes what is typed into its description', async () => {
  const column = { input: 'q', value: '1', mon3: '1', width: 15, editable: true };
  const onColumnChange = jest.fn();
  await render(<CustomColumn {...column} column={column} index={0} onColumnChange={onColumnChange} />);
  await fireEvent.changeText(screen.getByDisplayValue('1'), '12');
  expect(onColumnChange.mock.calls).toMatchObject([
    ['12', { value: '1', mon3: '1' }, { value: '12', mon3: '12' }],
  ]);
});

test('the three-month cell shows the count that the form holds, also one that she did not type', async () => {
  const onChange = jest.fn();
  const cell = (value: string) => <ThreeMonthBox name="q" value={value} onChange={onChange} />;
  await render(cell(''));
  await screen.rerender(cell('7'));
  await fireEvent.changeText(screen.getByDisplayValue('7'), '7-');
  expect(onChange.mock.calls).toEqual([['7']]);
  expect(screen.getByLabelText('q')).toHaveDisplayValue('7');
});
