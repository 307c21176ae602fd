// The two fields of a death that do more than take a value.
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { OptionButtons } from '@/components/fields/OptionButtons';
import { TickBox } from '@/components/fields/TickBox';
import { useFormHand } from '@/forms/useFormHand';

import { hasPermanentAddress, noPermanentAddress, type Death } from './death';
import { CDR, GENERAL, MDR, reasonOf, refusalOf } from './deathType';

/** A type that contradicts age and gender is refused. */
export function TypeOfDeath() {
  const { values, mode, set } = useFormHand<Death>();
  const { t } = useLanguage();
  const handleSelection = (deathTypeId: number) => {
    const refusal = refusalOf(deathTypeId, values);
    if (refusal) AppOkAlert(t(refusal));
    else set({ deathTypeId, ...(Number(values.deathTypeId) === GENERAL && reasonOf(values)) });
  };
  return (
    <View style={styles.whole}>
      <OptionButtons
        title={t('Type of Death')}
        mandatory="*"
        items={[
          { id: MDR, label: t('MDR') },
          { id: CDR, label: t('CDR') },
          { id: GENERAL, label: t('General') },
        ]}
        value={Number(values.deathTypeId)}
        onChange={handleSelection}
        disabled={mode === 'view' || mode === 'approve'}
      />
    </View>
  );
}

/** The tick for one address. While it is set, the request takes the permanent address from the current one. */
export function SameAddress() {
  const { values, mode, set } = useFormHand<Death>();
  const { t } = useLanguage();
  return (
    <TickBox
      label={t('Same as the current address')}
      checked={values.isCrPr}
      // A permanent address that she has entered stays in the form: she may take the tick back.
      onChange={(isCrPr) =>
        set({ isCrPr, ...(!isCrPr && !hasPermanentAddress(values) && noPermanentAddress) })
      }
      disabled={mode === 'view' || mode === 'approve'}
      style={styles.whole}
    />
  );
}

const styles = StyleSheet.create({ whole: { width: '100%' } });
