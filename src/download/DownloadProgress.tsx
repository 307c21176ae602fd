import { useEffect, useEffectEvent, useState, useSyncExternalStore, type ComponentType } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { radius, space, tone } from '@/components/theme/look';
import { FONT_SIZE } from '@/components/theme/palette';
import { rfv } from '@/components/theme/sizing';
import { beginAnew } from '@/platform/beginAnew';
import { dataSource, startDataSource } from '@/store';

import { DownloadStatusPanel, type Panel } from './cards';
import type { Download, StepState } from './steps';

type Props = {
  download: Download;
  /** A line that says what is downloaded and why; translated. */
  note: string;
  /** The panel above the list of steps. */
  Card?: ComponentType<Panel>;
  onDone: () => void;
  /** Leaves the download without the lists that failed. Given only where she can work without them. */
  onSkip?: () => void;
  /** Opens the sign-in, for a session that the server no longer takes. */
  onSignIn?: () => void;
};

/** Runs a download and counts along. When it stops, it names what did not come and offers to try again. */
export function DownloadProgress({
  download,
  note,
  Card = DownloadStatusPanel,
  onDone,
  onSkip,
  onSignIn,
}: Props) {
  const { t } = useLanguage();
  const steps = useSyncExternalStore(download.subscribe, download.steps);
  const [stopped, setStopped] = useState(false);

  const ended = useEffectEvent((complete: boolean) => {
    if (complete) onDone();
    else setStopped(true);
  });
  useEffect(() => {
    if (stopped) return undefined;
    let open = true;
    void download.run().then((complete) => open && ended(complete));
    return () => {
      open = false;
    };
  }, [download, stopped]);

  const tryAgain = () => {
    // What kept the store closed may be gone by now. If it is not, the steps tell.
    if (!dataSource.isInitialized) {
      beginAnew();
      startDataSource().catch(() => undefined);
    }
    setStopped(false);
  };

  const done = steps.filter(({ state }) => state === 'done').length;
  const current = steps.find(({ state }) => state === 'running');
  const share = steps.reduce((sum, step) => sum + step.share, 0) / steps.length;

  return (
    <ScrollView contentContainerStyle={styles.screen}>
      <View style={[styles.sign, stopped && styles.wrongSign]}>
        <Icon
          name={stopped ? 'alert-triangle' : 'download-cloud'}
          size={44}
          color={stopped ? tone.wrong : tone.main}
        />
      </View>
      {stopped ? (
        <AppText
          preset="HEADING_B_14"
          color="text"
          style={styles.title}
          accessibilityRole="header"
          tx={t('Download stopped')}
        />
      ) : (
        <Card downloadingMaster={done === steps.length ? 'NO' : done > 0 || current ? 'YES' : '0'} />
      )}
      <View
        style={styles.progress}
        accessible
        accessibilityRole="progressbar"
        accessibilityValue={{ min: 0, max: steps.length, now: done }}
      >
        <AppText preset="HEADING_B_14" color="text" style={styles.count} tx={`${done} / ${steps.length}`} />
        <View style={styles.track}>
          <View style={[styles.bar, { width: `${share * 100}%` }]} />
        </View>
        {/* Between two lists a blank keeps the line's height, so that nothing jumps. */}
        <AppText
          preset="PARAGRAPH_2R_14"
          color="text"
          style={styles.current}
          tx={current ? `${done + 1}. ${t(current.name)}` : ' '}
        />
      </View>
      {stopped ? (
        <View style={styles.actions}>
          <Failures steps={steps} />
          {onSignIn ? (
            <AppButton title={t('Sign in')} icon="log-in" onPress={onSignIn} />
          ) : (
            <AppButton title={t('Try again')} icon="refresh-cw" onPress={tryAgain} />
          )}
          {onSkip ? <AppButton title={t('Go on without it')} kind="quiet" onPress={onSkip} /> : null}
        </View>
      ) : (
        <AppText preset="PARAGRAPH_2R_14" style={styles.note} tx={note} />
      )}
    </ScrollView>
  );
}

function Failures({ steps }: { steps: readonly StepState[] }) {
  const { t } = useLanguage();
  const failed = steps.filter(({ state }) => state === 'failed');
  // Failed steps mostly share one reason, as a lost network: it is said once.
  const problems = new Set(failed.flatMap(({ problem }) => (problem ? t(problem) : [])));
  return (
    <View style={styles.failures} accessibilityRole="alert">
      <AppText
        preset="HEADING_B_14"
        color="red"
        style={styles.failed}
        tx={t('Not downloaded: {{names}}', { names: failed.map(({ name }) => t(name)).join(', ') })}
      />
      {[...problems].map((problem) => (
        <AppText key={problem} preset="PARAGRAPH_2R_14" color="text" style={styles.problem} tx={problem} />
      ))}
      <AppText preset="PARAGRAPH_2R_14" color="text" style={styles.problem} tx={t('What has come stays.')} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.l,
    padding: space.xl,
    backgroundColor: tone.surface,
  },
  sign: {
    width: rfv(88),
    height: rfv(88),
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.round,
    backgroundColor: tone.mainSoft,
  },
  wrongSign: { backgroundColor: tone.wrongSoft },
  title: { fontSize: FONT_SIZE.large, textAlign: 'center' },
  progress: { width: '100%', maxWidth: 480, alignItems: 'center', gap: space.s },
  count: { fontSize: FONT_SIZE.regular },
  track: {
    width: '100%',
    height: rfv(10),
    borderRadius: radius.round,
    overflow: 'hidden',
    backgroundColor: tone.hairline,
  },
  bar: { height: '100%', borderRadius: radius.round, backgroundColor: tone.main },
  current: { fontSize: FONT_SIZE.medium, textAlign: 'center' },
  note: { maxWidth: 480, fontSize: FONT_SIZE.medium, textAlign: 'center', color: tone.inkSoft },
  actions: { width: '100%', maxWidth: 480, gap: space.m },
  failures: { gap: space.s, padding: space.l, borderRadius: radius.m, backgroundColor: tone.wrongSoft },
  failed: { fontSize: FONT_SIZE.medium },
  problem: { fontSize: FONT_SIZE.medium },
});
