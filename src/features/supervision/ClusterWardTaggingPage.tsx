import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { MultiSelectDropDown } from '@/components/fields/MultiSelectDropDown';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { useOneRequest } from '@/components/frames/Loader';
import { Sheet } from '@/components/frames/Sheet';
import type { PickItem } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { askToLeave } from '@/forms/LeaveGuard';
import { RecordList } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import type { ListDeclaration } from '@/lists/declaration';
import { getUrbanWards } from '@/records/townPlaces';
import { useServerList, useServerQuery, type QueryAnswer } from '@/records/useServerQuery';
import { goHome } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { OfflineNotice } from './OfflineNotice';
import {
  callWardTag,
  getClusterWardTaggingData,
  getUrbanClusters,
  unTagWardCluster,
  type WardTag,
} from './wardTags';

const tags: ListDeclaration<WardTag> = {
  title: text('Cluster Ward Tagging'),
  look: 'table',
  located: true,
  unnumbered: true,
  columns: [
    { title: text('Cluster Code'), value: 'clusterId', width: 0.19 },
    { title: text('Cluster Name'), value: 'clusterName', width: 0.3, stays: true },
    { title: text('Ward Code'), value: 'wardCode', width: 0.18, stays: true },
    { title: text('Ward Name'), value: 'wardName', width: 0.32 },
  ],
  taps: [],
};

/** The supervisor of an urban block ties its wards to its clusters. */
export function ClusterWardTaggingPage() {
  const source = useServerList(getClusterWardTaggingData());
  const clusters = useServerQuery(getUrbanClusters());
  const wards = useServerQuery(getUrbanWards());
  const [modalVisible, setModalVisible] = useState(false);
  const [, once] = useOneRequest();
  useBackQuestion();

  const { refresh } = source;
  const actions = useMemo(
    (): RowAction<WardTag>[] => [
      {
        icon: 'refresh-cw',
        name: text('UnTag'),
        press: ({ id }) => once(() => unTagWardCluster(id, refresh)),
      },
    ],
    [once, refresh],
  );
  return (
    <>
      <RecordList
        list={tags}
        source={source}
        onOpen={() => {}}
        onAdd={() => setModalVisible(true)}
        actions={actions}
        onBack={goHome}
      />
      {modalVisible ? (
        <ClusterAndWardPopUp
          clusters={clusters}
          wards={wards}
          onClose={() => setModalVisible(false)}
          onTagged={refresh}
        />
      ) : null}
      <OfflineNotice />
    </>
  );
}

interface PopUpProps {
  clusters: QueryAnswer<readonly PickItem[]>;
  wards: QueryAnswer<readonly PickItem[]>;
  onClose: () => void;
  onTagged: () => void;
}

const none: readonly PickItem[] = [];

/** The pop-up holds the choice itself, so that "Tag" never sends one from before it was last closed. */
function ClusterAndWardPopUp({ clusters, wards, onClose, onTagged }: PopUpProps) {
  const { t } = useLanguage();
  const [chosen, setChosen] = useState(none);
  const [clusterId, setClusterId] = useState<PickItem['id']>();
  const [, once] = useOneRequest();
  const missing = [clusters, wards].find(({ answer }) => !answer);
  const giveUp = () => (chosen.length > 0 || clusterId ? askToLeave(onClose) : onClose());
  const tag = () => {
    const wardIds = chosen.map(({ id }) => id);
    once(() => callWardTag(wardIds, clusterId, onTagged));
    onClose();
  };
  return (
    <Sheet title={t('Please select cluster and ward')} onClose={giveUp}>
      <View style={styles.content}>
        {missing ? <AnswerLine problem={missing.problem} onRetry={missing.refresh} /> : null}
        <MultiSelectDropDown
          items={wards.answer ?? none}
          items2={clusters.answer ?? none}
          setServicesSelected={setChosen}
          setSelectedClusterId={setClusterId}
        />
        <View style={styles.buttons}>
          <AppButton title={t('Cancel')} kind="quiet" onPress={onClose} style={styles.button} />
          <AppButton title={t('Tag')} onPress={tag} style={styles.button} />
        </View>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: space.l, gap: space.s },
  buttons: { flexDirection: 'row', gap: space.s },
  button: { flex: 1 },
});
