import { useMemo } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { space, tone } from '@/components/theme/look';
import { SpecializationItem } from '@/components/tiles/SpecializationItem';
import { openScreen, type ScreenProps } from '@/routes';
import { EntryFormScreenData } from '@/routes/tiles';

const FAMILIES = 1;
const leadOn = [FAMILIES, 2, 3, 4, 5];

/** The kinds of form, for all of a supervisor's workers or for the one whom it was opened with. */
export function StatusApprovedPage({
  route,
}: ScreenProps<'StatusApprovedPage'> | ScreenProps<'KorvelApprovalManagementPage'>) {
  const { t } = useLanguage();
  const tiles = useMemo(() => EntryFormScreenData(), []);
  const worker = route.params?.formData;
  const korvelCode = worker && JSON.stringify(worker.userCode);
  const press = (formId: number) => {
    if (!leadOn.includes(formId)) return;
    openScreen('EntryFormsListPage', {
      formId,
      korvelCode,
      ...(formId === FAMILIES && { checkBoxStatus: true }),
    });
  };
  return (
    <View style={styles.page}>
      <ScreenHeader title={[t('Entry Forms'), worker?.name].filter(Boolean).join(' · ')} />
      <FlatList
        data={tiles}
        keyExtractor={({ id }) => String(id)}
        contentContainerStyle={styles.list}
        renderItem={({ item: { id, title, imagePath } }) => (
          <SpecializationItem id={id} look="bar" title={t(title)} imagePath={imagePath} onPress={press} />
        )}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  list: { gap: space.s, paddingBottom: space.l },
});
