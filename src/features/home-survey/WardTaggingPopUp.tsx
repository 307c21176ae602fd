import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { MultiSelectDropDown } from '@/components/fields/MultiSelectDropDown';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { Sheet } from '@/components/frames/Sheet';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { space, tone } from '@/components/theme/look';
import { getUrbanWards } from '@/records/townPlaces';
import { useServerQuery } from '@/records/useServerQuery';

import { callWardTag, getUrbanClusters } from '../supervision/wardTags';

const none: readonly never[] = [];

/** Ties wards to a cluster. No list of the home survey opens it. */
export function HomeSurveyWardTagging() {
  const { t } = useLanguage();
  const clusters = useServerQuery(getUrbanClusters());
  const wards = useServerQuery(getUrbanWards());
  const [modalVisible, setModalVisible] = useState(true);
  const missing = [clusters, wards].find(({ answer }) => !answer);
  const title = t('Please select cluster and ward');
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t('Cluster Ward Tagging')} />
      <AppButton title={title} onPress={() => setModalVisible(true)} style={styles.content} />
      {modalVisible ? (
        <Sheet tall title={title} onClose={() => setModalVisible(false)}>
          <View style={styles.content}>
            {missing ? <AnswerLine problem={missing.problem} onRetry={missing.refresh} /> : null}
            <MultiSelectDropDown
              items={wards.answer ?? none}
              items2={clusters.answer ?? none}
              callWardTag={callWardTag}
              setModalVisible={setModalVisible}
            />
          </View>
        </Sheet>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  content: { marginHorizontal: space.l },
});
