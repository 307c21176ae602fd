import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { DOUBLE_TAP } from '@/base/doubleTap';
import { useLanguage } from '@/base/texts';
import { AppTextField } from '@/components/fields/AppTextField';
import { OptionButtons } from '@/components/fields/OptionButtons';
import { TOUCH } from '@/components/theme/look';
import type { Decision } from '@/records/decide';

interface Props {
  decision: Decision;
  onChange: (decision: Decision) => void;
  /** The rejection carries a fixed remark. */
  withoutReason?: boolean;
  /** Leaves out Approve and Reject while she types the reason over a keyboard, where there is no room for them. */
  isNarrow?: boolean;
  /** Called when she goes into the field of the reason, and when she leaves it. */
  onReason?: (typesReason: boolean) => void;
}

/** Approve or reject, and the reason of a rejection. A second press takes the choice back. */
export function DecisionBlock({ decision, onChange, withoutReason, isNarrow, onReason }: Props) {
  const { t } = useLanguage();
  const { choice, reason } = decision;
  const asksReason = choice === 'reject' && !withoutReason;
  const chosenAt = useRef(-Infinity);
  const choose = (pressed: Decision['choice']) => {
    // The second tap of two is no second thought.
    if (pressed === choice && Math.abs(performance.now() - chosenAt.current) < DOUBLE_TAP) return;
    chosenAt.current = performance.now();
    onChange({ reason, choice: pressed === choice ? undefined : pressed });
  };
  return (
    <View style={styles.block}>
      {isNarrow && asksReason ? null : (
        <OptionButtons
          items={[
            { id: 'approve', label: t('Approve') },
            { id: 'reject', label: t('Reject'), refuses: true },
          ]}
          value={choice}
          onChange={choose}
        />
      )}
      {asksReason ? (
        <AppTextField
          title={t('Reject Reason')}
          mandatory="*"
          placeHolder={t('Reject Reason')}
          value={reason}
          onChangeText={(typed) => onChange({ choice, reason: typed })}
          onFocus={() => onReason?.(true)}
          onBlur={() => onReason?.(false)}
          multiline
          inputStyle={styles.reason}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ block: { width: '100%' }, reason: { minHeight: TOUCH } });
