import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { maskDigitsUpdated } from '@/base/values';
import { Facts } from '@/components/frames/Facts';
import { Sheet } from '@/components/frames/Sheet';
import { AppText } from '@/components/theme/AppText';
import { IconButton } from '@/components/theme/IconButton';
import { radius, space, tone } from '@/components/theme/look';
import { useHeldRecords } from '@/records/useRecords';

import { childList } from './childKinds';
import type { ChildFacts } from './children';

/** The child's details. What a visit does not tell of the child comes from the worker's list of children. */
export function ChildDataShowHbncHome({ child }: { child: ChildFacts }) {
  const [held] = useHeldRecords(childList, { childId: child.childId }) ?? [];
  const fact = (name: keyof ChildFacts) => String(child[name] ?? held?.[name] ?? '');
  const aadhaar = fact('motherAadhaar').replace(/\s/g, '');
  const lines = [
    [text('Child Name'), fact('childName')],
    [text('Child Id'), fact('childId')],
    [text('Date of Birth'), DateHelper.formatToOnlyDate(fact('childDOB'))],
    [text('Korvel Name'), fact('korvelName')],
    [text('Mother Name'), fact('motherName')],
    [text('Mobile Number'), fact('motherMobNo')],
    // An encrypted number is left out: it tells her nothing.
    [text('Aadhaar Number'), /^[\d*Xx]{12}$/.test(aadhaar) ? maskDigitsUpdated(aadhaar) : ''],
  ] as const;
  return (
    <View style={styles.box}>
      <Facts lines={lines} />
    </View>
  );
}

/** Names the child, its mother and the day above a visit, and opens the child's details: many a newborn has no name. */
export function OpenChildData({ child, visitDays }: { child: ChildFacts; visitDays: number }) {
  const { t } = useLanguage();
  const [isOpen, setOpen] = useState(false);
  const name = [child.childName, child.motherName, `${t('Visit Day')} ${visitDays}`]
    .filter(Boolean)
    .join(' · ');
  return (
    <View style={styles.line}>
      <AppText preset="HEADING_B_16" color="black" style={styles.name} tx={name} />
      <IconButton icon="info" size={24} name={t('Child Details')} onPress={() => setOpen(true)} />
      {isOpen ? (
        <Sheet title={t('Child Details')} onClose={() => setOpen(false)}>
          <ChildDataShowHbncHome child={child} />
        </Sheet>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { paddingHorizontal: space.l, paddingVertical: space.xs, backgroundColor: tone.surface },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.m,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  name: { flex: 1 },
});
