import { StyleSheet, View } from 'react-native';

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
}

/** Approve or reject, and the reason of a rejection. A second press takes the choice back. */
export function DecisionBlock({ decision, onChange, withoutReason }: Props) {
  const { t } = useLanguage();
  const { choice, reason } = decision;
  return (
    <View style={styles.block}>
      <OptionButtons
        items={[
          { id: 'approve', label: t('Approve') },
          { id: 'reject', label: t('Reject'), refuses: true },
        ]}
        value={choice}
        onChange={(pressed) => onChange({ reason, choice: pressed === choice ? undefined : pressed })}
      />
      {choice === 'reject' && !withoutReason ? (
        <AppTextField
          title={t('Reject Reason')}
          mandatory="*"
          placeHolder={t('Reject Reason')}
          value={reason}
          onChangeText={(typed) => onChange({ choice, reason: typed })}
          multiline
          inputStyle={styles.reason}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ block: { width: '100%' }, reason: { minHeight: TOUCH } });
