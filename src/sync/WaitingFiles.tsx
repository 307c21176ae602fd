import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkCancelAlert } from '@/base/alerts';
import { subscribe } from '@/base/events';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { dropFile, waitingFiles, type WaitingFile } from '@/records/files';
import { allKinds } from '@/routes';

/** The user's files that wait; read again when one was tried, and when the number of waiting `records` changes. */
export function useWaitingFiles(user: string, records: number): readonly WaitingFile[] | undefined {
  const { language } = useLanguage();
  const [held, setHeld] = useState<{ user: string; files: readonly WaitingFile[] }>();
  useEffect(() => {
    let open = true;
    const read = () =>
      void waitingFiles(allKinds(), user).then((files) => open && setHeld({ user, files }), console.warn);
    read();
    const stop = subscribe('FILES_CHANGED', read);
    return () => {
      open = false;
      stop();
    };
  }, [user, records, language]);
  return held?.user === user ? held.files : undefined;
}

/** The files whose records the server has already. The others go with their records. */
export function WaitingFiles({ files }: { files: readonly WaitingFile[] }) {
  const { t } = useLanguage();
  const discard = (file: WaitingFile) =>
    AppOkCancelAlert(t('This file is only on this phone. Delete it?'), () => void dropFile(file));
  return files.map((file) =>
    file.record === null ? null : (
      <View key={file.id} style={styles.card}>
        <AppText preset="HEADING_B_14" color="black" tx={file.name} />
        {file.problem ? (
          <>
            <AppText preset="PARAGRAPH_2R_14" style={styles.why} tx={file.problem} />
            <AppButton title={t('Delete')} kind="quiet" onPress={() => discard(file)} />
          </>
        ) : null}
      </View>
    ),
  );
}

const styles = StyleSheet.create({
  card: {
    marginBottom: space.s,
    padding: space.m,
    gap: space.xs,
    borderRadius: radius.m,
    backgroundColor: tone.surface,
  },
  why: { color: tone.wrong },
});
