import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { TickBox } from '@/components/fields/TickBox';
import { Facts } from '@/components/frames/Facts';
import { space, tone } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';

import { hadMedicine, type Child, type Values } from './record';

/** The children of a follow-up. The tick stands under each: at the end of a wide table it would be out of sight. */
export function ChildTicks() {
  const { t } = useLanguage();
  const { values, mode, set } = useFormHand<Values>();
  const children = values.nddDetatils;
  const tick = (child: Child, isGiven: boolean) =>
    set({
      nddDetatils: children.map((one) =>
        one === child ? { ...one, dmMdGiven: isGiven ? 'Yes' : 'No' } : one,
      ),
    });
  return children.map((child, place) => (
    <View key={place} role="group" aria-label={child.childName ?? undefined} style={styles.child}>
      <Facts
        title={`${t('Child')} ${place + 1}`}
        lines={[
          [text('Family Id'), child.familyMbrId || t('NA')],
          [text("Child's Name"), child.childName || t('NA')],
          [text("Father's Name"), child.fatherName || t('NA')],
          [text("Mother's Name"), child.motherName || t('NA')],
          [text('Age (in completed years)'), child.ageYears || t('NA')],
        ]}
      />
      <TickBox
        label={t('Deworming Medicine Given (Yes/No)')}
        checked={hadMedicine(child)}
        disabled={child.isPrevDmMdGiven || mode === 'approve' || mode === 'view'}
        onChange={(isGiven) => tick(child, isGiven)}
      />
    </View>
  ));
}

const styles = StyleSheet.create({
  child: { width: '100%', paddingVertical: space.m, borderBottomWidth: 1, borderBottomColor: tone.hairline },
});
