import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { RecordList } from '@/lists/RecordList';
import { useSelection } from '@/lists/RowTools';
import type { ListDeclaration } from '@/lists/declaration';
import { useRecords } from '@/records/useRecords';
import { goHome } from '@/routes';

import { lockedUsers } from './kinds';
import { placeName, type Person } from './people';
import { ofOneUser, ofSelectedUsers, unlock } from './unlock';

const locked: ListDeclaration<Person> = {
  title: text('Locked User'),
  look: 'table',
  located: true,
  columns: [
    { title: text('Name'), value: 'name', width: 0.34 },
    { title: text('Code'), value: ({ userCode }) => String(userCode), width: 0.24 },
    { title: text('District'), value: placeName('district', 'NA') },
    { title: text('Block Name'), value: placeName('block', 'NA') },
    { title: text('Cluster Name'), value: placeName('cluster', 'NA') },
    { title: text('Mobile Number'), value: ({ mobile }) => String(mobile || 'NA'), width: 0.3 },
  ],
  taps: [],
};

/** The accounts below a supervisor that wrong passwords have locked. Without network, those of the last load. */
export function LockedUserListScreen() {
  const { t } = useLanguage();
  const held = useRecords(lockedUsers);
  const records = useMemo(
    () =>
      [...held.records].sort(
        (one, other) => Number(one.place) - Number(other.place),
      ) as readonly object[] as Person[],
    [held.records],
  );
  const selection = useSelection(records, ({ userCode }) => userCode);
  const [loading, once] = useOneRequest();

  const fetchLockedUsersByUserCode = () => {
    selection.clear();
    held.refresh();
  };
  const handleUnlock = (users: readonly Person[], words: typeof ofOneUser) =>
    once(async () => {
      const { isDone, message } = await unlock(users, words);
      AppOkAlert(message, isDone ? fetchLockedUsersByUserCode : undefined);
    });
  return (
    <>
      <RecordList
        list={locked}
        source={{ ...held, records, refresh: fetchLockedUsersByUserCode }}
        onOpen={() => {}}
        onBack={goHome}
        emptyText={t('No account is locked.')}
        selection={selection}
        actions={[{ icon: 'unlock', name: text('Unlocked'), press: (one) => handleUnlock([one], ofOneUser) }]}
        footer={
          <AppButton
            title={t('Unlock Selected Users')}
            icon="unlock"
            disabled={selection.chosen.length === 0}
            onPress={() => handleUnlock(selection.chosen, ofSelectedUsers)}
            style={styles.button}
          />
        }
      />
      <Loader loading={loading} />
    </>
  );
}

const styles = StyleSheet.create({ button: { margin: space.xs } });
