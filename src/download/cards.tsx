import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { t, text, useLanguage } from '@/base/texts';
import { signOf, StatusCard, type DownloadState } from '@/components/frames/StatusCard';

/** The step that a download has come to. */
export interface ProgressEntry {
  id: number | string;
  name: string;
}

interface Progress {
  count?: ProgressEntry;
  /** Told when the download has come to its 37th entry. No caller in the app hands these two over. */
  setEligible?: (isEligible: boolean) => void;
}

interface Card extends Progress {
  /** An English wording, marked with `text()`. */
  title: string;
  downloading: DownloadState;
}

export interface Panel extends Progress {
  downloadingMaster: DownloadState;
}

const ELIGIBLE_AT = 37;

function useEligibility({ count, setEligible }: Progress): void {
  useEffect(() => {
    if (Number(count?.id) === ELIGIBLE_AT) setEligible?.(true);
  });
}

const running = (title: string) => t('{{title}} downloading', { title: t(title) });

export function DownloadItem({ title, downloading, ...progress }: Card) {
  useLanguage();
  useEligibility(progress);
  const isRunning = downloading === 'YES';
  return (
    <StatusCard words={isRunning ? running(title) : t('Downloaded')} sign={isRunning ? 'spinner' : 'check'} />
  );
}

export function DownloadItemNew({ title, ...progress }: Omit<Card, 'downloading'>) {
  useLanguage();
  useEligibility(progress);
  return <StatusCard words={t('{{title}}Initiated', { title: t(title) })} sign={signOf('0')} />;
}

export function DownloadPlainItem({ title, downloading }: Card) {
  useLanguage();
  const isRunning = downloading === 'YES';
  return <StatusCard words={isRunning ? running(title) : t(title)} sign={signOf(isRunning ? 'YES' : '0')} />;
}

const title = text('Data');

/** Says that a download is about to begin, runs, or is done. */
export const DownloadStatusPanel = memo(function DownloadStatusPanel({
  downloadingMaster,
  ...progress
}: Panel) {
  return (
    <View style={styles.panel}>
      {downloadingMaster === '0' ? (
        <DownloadItemNew title={title} {...progress} />
      ) : (
        <DownloadItem title={title} downloading={downloadingMaster} {...progress} />
      )}
    </View>
  );
});

/** Says only whether a download runs. */
export const DownloadPlainPanel = memo(function DownloadPlainPanel({ downloadingMaster }: Panel) {
  return (
    <View style={styles.panel}>
      <DownloadPlainItem title={title} downloading={downloadingMaster} />
    </View>
  );
});

const styles = StyleSheet.create({ panel: { width: '100%', maxWidth: 480 } });
