import { StyleSheet, View } from 'react-native';

import { space } from '../theme/look';

import type { Choice } from './ChoiceField';
import { FieldFrame, type FieldFrameProps } from './FieldFrame';
import { ReadLine, useIsLine } from './ReadLine';
import { TickBox } from './TickBox';

type Props<Id extends string | number> = Omit<FieldFrameProps, 'children'> & {
  items: readonly (Choice<Id> & { refuses?: boolean; disabled?: boolean })[];
  /** The id of the chosen item, or nothing. */
  value?: Id | null;
  onChange: (id: Id) => void;
  disabled?: boolean;
};

/** One out of a few, all of them in sight: yes or no, government or private. */
export function OptionButtons<Id extends string | number>({
  items,
  value,
  onChange,
  disabled,
  ...frame
}: Props<Id>) {
  // Lists and records disagree on whether an id is a number or a text.
  const isChosen = (id: Id) => String(value ?? '') === String(id);
  if (useIsLine(disabled))
    return <ReadLine title={frame.title} value={items.find(({ id }) => isChosen(id))?.label} />;
  return (
    <FieldFrame {...frame}>
      <View style={styles.options} role="radiogroup" aria-label={frame.title}>
        {items.map(({ id, label, refuses, disabled: isClosed }) => (
          <TickBox
            key={id}
            oneOf
            refuses={refuses}
            label={label}
            checked={isChosen(id)}
            onChange={() => onChange(id)}
            disabled={disabled || isClosed}
            wrong={!!frame.error}
            style={styles.option}
          />
        ))}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  option: { flexGrow: 1, flexBasis: '40%', marginTop: 0 },
});
