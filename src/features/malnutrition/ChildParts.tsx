import { StackActions, useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { Facts } from '@/components/frames/Facts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { sameId } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { formOf } from '@/records/kinds';
import { isPhoneKey } from '@/records/needs';
import { useHeldRecords } from '@/records/useRecords';
import { openScreen } from '@/routes';

import { birth } from '../births-deaths/kinds';

import { mtc } from './kinds';
import { findCase } from './lookups';
import type { Given } from './sections';
import { childOf, settledIn, type CaseValues } from './treatment';

export const addChild = () => openScreen('BirthRegistrationScreen', { formId: 3, isMtc: true });

export function ReferredChild() {
  const { values } = useFormHand<CaseValues, Given>();
  const lines = [
    [text('Child Id'), values.childId],
    [text('Child Name'), values.childName],
    [text('Family Id'), values.familyMbrId],
  ] as const;
  return <Facts lines={lines.filter(([, value]) => value)} />;
}

export function AddNewChild() {
  const { t } = useLanguage();
  return (
    <View style={styles.adding}>
      <AppText
        preset="PARAGRAPH_2R_14"
        color="text"
        tx={t(
          'If the child is not registered in the portal than please click on add new child button to add child first',
        )}
      />
      <AppButton title={t('Add New Child')} kind="quiet" onPress={addChild} />
    </View>
  );
}

const called = (id: unknown, name: string | null) =>
  [!isPhoneKey(id) && id, name].filter(Boolean).join(' - ');

/** Moves the case to another child. Where that child has a case of her own, her case opens instead. */
export function ChildChoice() {
  const { values, set, mode, given } = useFormHand<CaseValues, Given>();
  const { childId, childName } = values;
  const { t } = useLanguage();
  const navigation = useNavigation();
  const [loading, during] = useLoading();
  const births = useHeldRecords(birth);
  const items = useMemo(() => {
    const held = (births ?? []).map((one) => ({ id: one.rowKey, label: called(one.rowKey, one.childName) }));
    const isListed = !childId || held.some(({ id }) => sameId(id, childId));
    return isListed ? held : [{ id: childId, label: called(childId, childName) }, ...held];
  }, [births, childId, childName]);

  const choose = async (id: number) => {
    const born = births?.find(({ rowKey }) => rowKey === id);
    if (!born || sameId(id, childId)) return;
    const hers = await findCase(id, 'last');
    if (hers && !sameId(hers.id, values.id)) {
      return navigation.dispatch(StackActions.replace(formOf(mtc, hers)!, { formData: hers }));
    }
    const child = childOf(id, born);
    const keepsReferrer = values.settled.includes('referredBy');
    set({ ...child, settled: settledIn({ ...child, referredBy: keepsReferrer ? values.referredBy : null }) });
  };

  return (
    <View style={styles.whole}>
      <ChoiceField
        title={t('Child Id')}
        mandatory="*"
        items={items}
        value={childId}
        disabled={mode !== 'edit' || given.approval}
        onChange={(id) =>
          during(() => choose(Number(id))).catch(({ message }: Error) => AppOkAlert(t(message)))
        }
      />
      <Loader loading={loading} />
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { width: '100%' },
  adding: { width: '100%', gap: space.s },
});
