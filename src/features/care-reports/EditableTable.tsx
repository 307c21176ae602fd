// A table of texts, some of which can be typed over. Its owner keeps the values and is told of every edit.
import { useState } from 'react';
import {
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  View,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { radius, space, tone } from '@/components/theme/look';

type Value = string | number;

interface ColumnDescription {
  input: string;
  value: Value;
  editable?: boolean;
  /** The column's share of the row, in per cent. */
  width: number;
  mon3?: Value;
}

export type Entry = Value | { value: Value; editable?: boolean; span?: number };

type CustomStyles = Partial<
  Record<'row' | 'cell' | 'column', StyleProp<ViewStyle>> &
    Record<'columnText' | 'cellInput', StyleProp<TextStyle>>
>;
type OnColumnChange = (typed: string, before: ColumnDescription, column: ColumnDescription) => void;
type OnCellChange = (typed: string, column: number, row: number, input: string) => void;

interface Look {
  value: Value;
  editable?: boolean;
  /** The place of the cell's column. */
  index: number;
  input: string;
  placeholder?: string;
  height?: number;
  /** The cell's weight in the row. */
  width?: number;
  borderStyle?: StyleProp<ViewStyle>;
  customStyles?: CustomStyles;
}

interface BoxProps extends Look {
  frame?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  numeric?: boolean;
  onChange: (typed: string) => void;
}

function Box({ value, editable, index, input, height, width, customStyles, ...own }: BoxProps) {
  const [typed, setTyped] = useState(String(value));
  const side = index === 0 ? styles.left : styles.right;
  return (
    <View
      testID={input}
      style={[styles.cell, { height, flex: width }, customStyles?.cell, own.frame, own.borderStyle]}
    >
      {editable ? (
        <TextInput
          aria-label={input}
          value={typed}
          placeholder={own.placeholder}
          placeholderTextColor={tone.edge}
          keyboardType={own.numeric ? 'numeric' : 'default'}
          onChangeText={(now) => {
            setTyped(now);
            own.onChange(now);
          }}
          style={[styles.input, side, customStyles?.cellInput]}
        />
      ) : (
        <Text style={[styles.text, side, own.textStyle]}>{value}</Text>
      )}
    </View>
  );
}

type ColumnProps = Look & { column: ColumnDescription; onColumnChange?: OnColumnChange };

function Header({ column, onColumnChange, numeric, ...look }: ColumnProps & { numeric?: boolean }) {
  const change = (typed: string) => {
    const before = { ...column };
    Object.assign(column, { value: typed }, numeric && { mon3: typed });
    onColumnChange?.(typed, before, column);
  };
  const { column: frame, columnText } = look.customStyles ?? {};
  return (
    <Box
      {...look}
      numeric={numeric}
      frame={frame}
      textStyle={[styles.header, columnText]}
      onChange={change}
    />
  );
}

/** A header cell. What is typed into it is written into the owner's `column`. */
export const Column = (props: ColumnProps) => <Header {...props} />;

/** A numeric header cell, whose text is also the count at three months. */
export const CustomColumn = (props: ColumnProps) => <Header {...props} numeric />;

type CellProps = Look & { column: number; row: number; span?: number; onCellChange?: OnCellChange };

export const Cell = ({ column, row, span, onCellChange, ...look }: CellProps) => (
  <Box
    {...look}
    textStyle={span ? { marginHorizontal: 2 * span } : undefined}
    onChange={(typed) => onCellChange?.(typed, column, row, look.input)}
  />
);

interface Props {
  columns: readonly ColumnDescription[];
  /** Empty rows are appended to this very list, so that its owner finds the row of every edit in it. */
  values?: Entry[][];
  emptyRows?: number;
  cellHeight?: number;
  borders?: boolean;
  headerBorders?: boolean;
  style?: StyleProp<ViewStyle>;
  customStyles?: CustomStyles;
  onCellChange?: OnCellChange;
  onColumnChange?: OnColumnChange;
}

function create({ columns, values = [], emptyRows = 1 }: Props) {
  for (let added = 0; added < emptyRows; added++)
    values.push(columns.map(() => ({ value: '', editable: true })));
  return { firstRows: values, weights: columns.map(({ width }) => columns.length * width * 0.01) };
}

const spanOf = (entry: Entry) => (typeof entry === 'object' && entry.span) || 1;

/** No screen in the app has the whole table: `ThreeMonthBox` takes its `CustomColumn` alone. */
export function EditableTable(props: Props) {
  const { columns, cellHeight: height = 40, customStyles, onCellChange, onColumnChange } = props;
  const [{ firstRows, weights }] = useState(() => create(props));
  const rows = props.values ?? firstRows;

  const createColumns = () =>
    columns.map((column, index) => (
      <Column
        key={column.input}
        {...column}
        column={column}
        index={index}
        height={height}
        customStyles={customStyles}
        onColumnChange={onColumnChange}
        width={weights[index]}
        borderStyle={props.headerBorders && index < columns.length - 1 && styles.border}
      />
    ));

  const createRow = (entries: readonly Entry[], row: number) =>
    entries.map((entry, place) => {
      const column = entries.slice(0, place).reduce<number>((sum, earlier) => sum + spanOf(earlier), 0);
      const covered = column + spanOf(entry) <= columns.length ? spanOf(entry) : 1;
      const input = `${columns[column]?.input}-${row}-${column}`;
      return (
        <Cell
          key={input}
          {...(typeof entry === 'object' ? entry : { value: entry })}
          column={column}
          row={row}
          input={input}
          height={height}
          customStyles={customStyles}
          onCellChange={onCellChange}
          index={column}
          width={weights.slice(column, column + covered).reduce((sum, weight) => sum + weight, 0)}
          borderStyle={props.borders && column < entries.length - 1 && styles.border}
        />
      );
    });

  return (
    <View style={[styles.frame, { minHeight: height }, props.style]}>
      <ScrollView>
        <View style={[styles.row, styles.line, customStyles?.row]}>{createColumns()}</View>
        {rows.map((entries, row) => (
          <View key={row} style={[styles.row, row < rows.length - 1 && styles.line, customStyles?.row]}>
            {createRow(entries, row)}
          </View>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.s,
    elevation: 1,
  },
  row: { flexDirection: 'row' },
  line: { borderBottomWidth: 1, borderBottomColor: tone.hairline },
  border: { borderRightWidth: 0.5, borderRightColor: tone.edge },
  cell: { minHeight: 40, paddingHorizontal: space.xs, justifyContent: 'center' },
  text: { color: tone.ink },
  header: { color: tone.inkSoft },
  input: { flex: 1, color: tone.ink },
  left: { textAlign: 'left' },
  right: { textAlign: 'right' },
});
