import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { space } from '@/components/theme/look';

export interface DecisionState {
  choice?: 'approve' | 'reject';
  reason: string;
}

interface Props {
  decision: DecisionState;
  onChange: (decision: DecisionState) => void;
}

/** Approve or reject, one at a time, and the reason of a rejection. */
export function Decision({ decision, onChange }: Props) {
  const { t } = useLanguage();
  const { choice, reason } = decision;
  const toggle = (pressed: 'approve' | 'reject') =>
    onChange({ reason, choice: choice === pressed ? undefined : pressed });
  return (
    <View style={styles.block}>
      {choice === 'reject' ? (
        <AppTextField
          title={t('Reject Reason')}
          mandatory="*"
          placeHolder={t('Reject Reason')}
          value={reason}
          onChangeText={(typed) => onChange({ choice, reason: typed })}
          multiline
        />
      ) : null}
      <View style={styles.buttons}>
        <AppButton title={t('Approve')} kind="quiet" onPress={() => toggle('approve')} />
        <AppButton title={t('Reject')} kind="quiet" onPress={() => toggle('reject')} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { width: '100%', marginTop: space.l },
  buttons: { flexDirection: 'row', gap: space.m },
});
