import { signOf, StatusCard, type DownloadState } from '@/components/frames/StatusCard';

/** A card whose title stays as it is: only its sign tells how far the work has come. Only the gallery shows it. */
export const DownloadItem = ({ title, downloading }: { title: string; downloading: DownloadState }) => (
  <StatusCard words={title} sign={signOf(downloading)} />
);
