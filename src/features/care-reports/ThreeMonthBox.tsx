import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { countOf } from '@/base/values';
import { box } from '@/components/fields/FieldFrame';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';
import type { CellBoxProps } from '@/forms/declaration';

import { CustomColumn } from './EditableTable';

/** The older layout's cell for the count at three months. */
export function ThreeMonthBox({ name, value, placeholder, onChange }: CellBoxProps) {
  // `CustomColumn` keeps its own text. Where that is not the count, after a draft or a typed sign, it is made anew.
  const [held, setHeld] = useState({ text: value, made: 0 });
  if (held.text !== value) setHeld({ text: value, made: held.made + 1 });
  const column = { input: name, value, mon3: value, width: 15, editable: true };
  return (
    <CustomColumn
      key={held.made}
      {...column}
      column={column}
      placeholder={placeholder}
      index={0}
      width={undefined}
      customStyles={styles}
      onColumnChange={(text) => {
        setHeld({ ...held, text });
        onChange(countOf(text).slice(0, 4));
      }}
    />
  );
}

const styles = StyleSheet.create({
  cell: { ...StyleSheet.flatten(box.base), paddingHorizontal: 0 },
  cellInput: {
    alignSelf: 'stretch',
    width: '100%',
    textAlign: 'center',
    fontFamily: FONTS.primaryFont,
    fontSize: FONT_SIZE.medium,
  },
});
