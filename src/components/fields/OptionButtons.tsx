import { Pressable, StyleSheet, View } from 'react-native';

import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { radius, space, tone, TOUCH } from '../theme/look';

import type { Choice } from './ChoiceField';
import { FieldFrame, type FieldFrameProps } from './FieldFrame';

type Props<Id extends string | number> = Omit<FieldFrameProps, 'children'> & {
  items: readonly Choice<Id>[];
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
  disabled = false,
  ...frame
}: Props<Id>) {
  return (
    <FieldFrame {...frame}>
      <View style={styles.options} role="radiogroup" aria-label={frame.title}>
        {items.map(({ id, label }) => {
          const checked = value !== null && value !== undefined && String(value) === String(id);
          return (
            <Pressable
              key={id}
              onPress={() => onChange(id)}
              disabled={disabled}
              accessibilityRole="radio"
              accessibilityState={{ checked, disabled }}
              accessibilityLabel={label}
              style={[
                styles.option,
                !!frame.error && styles.wrong,
                checked && styles.checked,
                disabled && styles.locked,
              ]}
            >
              <Icon
                name={checked ? 'check-circle' : 'circle'}
                size={20}
                color={checked ? tone.mainDark : tone.edge}
              />
              <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.text} tx={label} />
            </Pressable>
          );
        })}
      </View>
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  option: {
    flexGrow: 1,
    flexBasis: '40%',
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.m,
    paddingVertical: space.s,
    gap: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  checked: { borderColor: tone.mainDark, backgroundColor: tone.mainSoft },
  wrong: { borderColor: tone.wrong },
  locked: { backgroundColor: tone.locked, borderColor: tone.hairline },
  text: { flexShrink: 1 },
});
