import { ScrollView, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { OptionButtons } from '@/components/fields/OptionButtons';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { space, tone } from '@/components/theme/look';
import type { ScreenProps } from '@/routes';

const ignore = () => {};

/** The questions on risks, only to look at: they take no answers, and nothing but the index of screens opens them. */
export function RiskAssessmentScreen({ route }: ScreenProps<'RiskAssessmentScreen'>) {
  const { t } = useLanguage();
  const yesOrNo = [
    { id: 'true', label: t('Yes') },
    { id: 'false', label: t('No') },
  ];
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t('RISK ASSESSMENT')} />
      <ScrollView contentContainerStyle={styles.rows}>
        {route.params.riskAssessment.map(({ id, cbacSubgrpQues = '' }, place) => {
          const title = t(cbacSubgrpQues);
          if ([1, 2, 4].includes(id))
            return <ChoiceField key={place} title={title} items={[]} onChange={ignore} />;
          if (![3, 5, 6].includes(id)) return null;
          return <OptionButtons key={place} title={title} items={yesOrNo} onChange={ignore} />;
        })}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  rows: { padding: space.m },
});
