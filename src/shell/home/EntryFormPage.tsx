import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { subscribe } from '@/base/events';
import { useLanguage } from '@/base/texts';
import { EstablishingNetworkModal } from '@/components/frames/NetworkModals';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { tone } from '@/components/theme/look';
import { endActing } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { goHome, openItem } from '@/routes';
import { EntryFormScreenData, type Tile } from '@/routes/tiles';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { isConnectedToInternet } from '@/server/network';
import { actions, store, useAppSelector } from '@/state';

import { TileList } from './TileList';
import { useBacklog } from './useBacklog';

const ofWorkers = [6, 8, 10, 11, 12, 13, 14, 33];

/** Tiles hidden from a role: it has them on the home screen, or may not use them. */
const hidden: Readonly<Partial<Record<number, readonly number[]>>> = {
  [RoleId.KORVEL_RURAL]: ofWorkers,
  [RoleId.KORVEL_URBAN]: ofWorkers,
  [RoleId.KORVEL_SATHI_RURAL]: [6, 11, 12, 33],
  [RoleId.KORVEL_SATHI_URBAN]: ofWorkers,
  [RoleId.ANM]: [1, 2, 3, 4, 5, 6, 8, 10, 11, 12, 13, 14, 15, 16],
};

export const hubTiles = (roleId: number, isBackLogPLA?: boolean): Tile[] =>
  EntryFormScreenData(roleId, isBackLogPLA).filter(({ id }) => !hidden[roleId]?.includes(id));

/** The way into the record forms. From now on their lists lead back here. */
export function EntryFormPage() {
  const { t } = useLanguage();
  const roleId = useAppSelector(({ auth }) => auth.loginData?.roleId ?? 0);
  const isBackLogPLA = useBacklog();
  const tiles = useMemo(() => hubTiles(roleId, isBackLogPLA), [roleId, isBackLogPLA]);
  const isBackOnline = useBackOnline();
  useBackQuestion();

  useFocusEffect(
    useCallback(() => {
      endActing();
      store.dispatch(actions.saveIsDataEntry(true));
    }, []),
  );

  return (
    <View style={styles.page}>
      <ScreenHeader title={t('Entry Forms')} onBack={goHome} />
      <TileList from="hub" tiles={tiles} />
      {isBackOnline ? (
        <EstablishingNetworkModal visible onSyncData={() => openItem('uploadScreenStack')} />
      ) : null}
    </View>
  );
}

/** Becomes true when the screen has the focus and the network has come back after an outage. */
function useBackOnline(): boolean {
  const wasOffline = useRef(false);
  const [isBack, setIsBack] = useState(false);
  useFocusEffect(
    useCallback(() => {
      const look = async () => {
        if (!(await isConnectedToInternet())) wasOffline.current = true;
        else if (wasOffline.current) setIsBack(true);
      };
      void look();
      const ends = [subscribe('ONLINE_INITIATED', look), subscribe('OFFLINE_INITIATED', look)];
      return () => ends.forEach((end) => end());
    }, []),
  );
  return isBack;
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: tone.ground } });
