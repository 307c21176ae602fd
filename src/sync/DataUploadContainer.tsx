import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone } from '@/components/theme/look';
import { features } from '@/features';
import { kinds } from '@/features/kinds';
import { useActing } from '@/records/acting';
import { reasonText } from '@/records/reason';
import { goToSignIn, type ScreenProps } from '@/routes';
import { allKinds } from '@/routes/registry';
import { isConnectedToInternet } from '@/server/network';
import { useIsRefused } from '@/server/session';

import { UploadItemList } from './UploadItemList';
import { useWaitingFiles, WaitingFiles } from './WaitingFiles';
import { WaitingItem } from './WaitingItem';
import { isUploading, uploadAll, type UploadReport } from './upload';
import { isDue, useWaiting, type WaitingRecord } from './useWaiting';

// The cards stand in the order of the features, not of the downloads.
const cards = allKinds(features);

// The line is there before its words are: without it the button under it would jump away from her finger.
const NOT_KNOWN_YET = '\u00a0';

const keyOf = ({ kind, rowKey }: Pick<WaitingRecord, 'kind' | 'rowKey'>) => `${kind.entity}/${rowKey}`;

/** "Sync Data": what waits on this phone, why, and the button that sends it. */
export function DataUploadContainer({ route }: Partial<ScreenProps<'DataUploadContainer'>>) {
  const { t } = useLanguage();
  const { user } = useActing();
  const userCode = user?.userCode ?? '';
  const held = useWaiting(kinds, userCode);
  const [share, setShare] = useState<number>();
  const [report, setReport] = useState<UploadReport>();
  const waiting = held?.waiting ?? [];
  const files = useWaitingFiles(userCode, waiting.length);
  const isRefused = useIsRefused(user?.jwt);
  const due = waiting.filter(isDue);
  const hasDue = due.length > 0 || !!files?.length;
  const isAllSent = !!held && !!files && !hasDue;

  const latest = useRef(0);
  const send = async (isAnew = false) => {
    const press = (latest.current += 1);
    setShare(0);
    setReport(undefined);
    try {
      const outcome = await uploadAll(kinds, userCode, setShare, isAnew);
      if (press === latest.current) setReport(outcome);
    } catch (error) {
      // Only the phone's own store fails here, when it is full or unreadable. The records still wait.
      AppOkAlert(t((error as Error).message));
    } finally {
      if (press === latest.current) setShare(undefined);
    }
  };
  const startSync = async (isAnew?: boolean) => {
    if (await isConnectedToInternet()) await send(isAnew);
    else AppOkAlert(t('Please turn on your internet connection'));
  };

  const isAskedFor = !!route?.params?.isSending;
  // After a look into a form, she sees how the upload goes on that she began before.
  const begin = useEffectEvent(() => void (isUploading(userCode) ? send() : isAskedFor && startSync()));
  useEffect(() => {
    const soon = setTimeout(begin);
    return () => clearTimeout(soon);
  }, [isAskedFor]);

  const reasons = new Map(report?.left.map((one) => [keyOf(one), one.reason]));
  // A record that the upload left behind may since have been found on the server, corrected or deleted.
  const left = due.filter((one) => reasons.has(keyOf(one))).length;
  return (
    <FlatList
      data={waiting}
      keyExtractor={keyOf}
      renderItem={({ item }) => (
        <WaitingItem
          waiting={item}
          reason={reasons.get(keyOf(item))}
          user={userCode}
          onSendAgain={() => void startSync(true)}
        />
      )}
      // A keyboard scrolls only what it can reach, and this page may hold nothing to press.
      tabIndex={0}
      style={styles.screen}
      contentContainerStyle={styles.content}
      ListHeaderComponent={
        <View style={styles.summary}>
          <Icon
            name={isAllSent ? 'check-circle' : 'upload-cloud'}
            size={36}
            color={isAllSent ? tone.main : tone.waiting}
          />
          <AppText
            preset="HEADING_B_16"
            color="black"
            style={styles.center}
            accessibilityRole="header"
            tx={
              due.length > 0
                ? t('{{count}} records are waiting on this phone', { count: due.length })
                : files?.length
                  ? undefined
                  : isAllSent
                    ? t('Everything has been sent')
                    : NOT_KNOWN_YET
            }
          />
          {files?.length ? (
            <AppText
              preset="HEADING_B_16"
              color="black"
              style={styles.center}
              tx={t('Files waiting on this phone: {{files}}', { files: files.length })}
            />
          ) : null}
          {report ? <Outcome report={report} left={left} hasDue={hasDue} /> : null}
          {isRefused ? (
            <>
              <AppText
                preset="PARAGRAPH_2R_14"
                color="text"
                style={styles.center}
                tx={t(
                  'You are signed in on another phone, or it was too long ago. Your records stay on this phone and are sent after you sign in.',
                )}
              />
              <AppButton title={t('Sign in')} icon="log-in" onPress={goToSignIn} style={styles.send} />
            </>
          ) : hasDue || share !== undefined ? (
            <AppButton
              title={
                share === undefined
                  ? t('Sync Data')
                  : t('Sending: {{percent}}%', { percent: Math.round(share * 100) })
              }
              icon="upload-cloud"
              busy={share !== undefined}
              onPress={() => void startSync()}
              style={styles.send}
            />
          ) : null}
        </View>
      }
      ListFooterComponent={
        <>
          <WaitingFiles files={files ?? []} />
          <UploadItemList kinds={cards} counts={held?.counts} roleId={Number(user?.roleId)} />
        </>
      }
      ListFooterComponentStyle={styles.footer}
    />
  );
}

function Outcome({ report, left, hasDue }: { report: UploadReport; left: number; hasDue: boolean }) {
  const { t } = useLanguage();
  const { sent, stopped, files } = report;
  // What stayed behind may have been found on the server since: it was sent, too, and counted nowhere.
  const isWhole = left === report.left.length;
  const lines = [
    isWhole && sent > 0 && t('{{count}} records were sent.', { count: sent }),
    left > 0 && t('{{count}} records could not be sent. The reason stands beside each.', { count: left }),
    !!files?.sent && t('Files sent: {{files}}', { files: files.sent }),
    hasDue && stopped && reasonText(stopped),
  ];
  return (
    <View accessibilityLiveRegion="polite">
      {lines.map((line) =>
        line ? (
          <AppText key={line} preset="PARAGRAPH_2R_14" color="text" style={styles.center} tx={line} />
        ) : null,
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, gap: space.s },
  summary: {
    alignItems: 'center',
    gap: space.s,
    padding: space.l,
    borderRadius: radius.m,
    backgroundColor: tone.surface,
  },
  center: { textAlign: 'center' },
  send: { alignSelf: 'stretch' },
  footer: { marginTop: space.m },
});
