import { Image, StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { fileTypeOf, PDF, type PickedFile } from '@/base/fileTypes';
import { openServerLink } from '@/base/links';
import { t, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { space } from '@/components/theme/look';
import { useFilesOfRecord } from '@/forms/KeptFiles';
import { useFormHand } from '@/forms/useFormHand';
import { showFile } from '@/platform/showFile';

import { filesOf, grievance, type Grievance, type ListedGrievance, type StoredFile } from './grievance';

function Viewer({ isPdf, onPress }: { isPdf: boolean; onPress: () => void }) {
  const { t } = useLanguage();
  const title = isPdf ? t('Open PDF') : t('View File');
  return (
    <AppButton
      title={title}
      kind="quiet"
      icon={isPdf ? 'file-text' : 'eye'}
      onPress={onPress}
      style={styles.viewer}
    />
  );
}

const openPicked = (file: PickedFile) =>
  void showFile(file).catch(() => AppOkAlert(t('The file could not be opened.')));

/** Shows and opens the file that she has just attached. */
export function PickedFileButton() {
  const { t } = useLanguage();
  const file = useFormHand<Grievance, unknown>().values.attachment;
  if (!file) return null;
  return (
    <>
      {file.type.startsWith('image/') ? (
        <Image source={{ uri: file.uri }} style={styles.picture} resizeMode="contain" alt={t('Attachment')} />
      ) : null}
      <Viewer isPdf={file.type === PDF} onPress={() => openPicked(file)} />
    </>
  );
}

interface StoredProps {
  title: string;
  file?: StoredFile;
  /** The file that the phone has, while the server has none. */
  waiting?: PickedFile;
}

function Stored({ title, file, waiting }: StoredProps) {
  if (waiting && !file?.documentPath)
    return (
      <FieldFrame title={`${title} (${t('Not sent yet')})`}>
        <Viewer isPdf={waiting.type === PDF} onPress={() => openPicked(waiting)} />
      </FieldFrame>
    );
  const isPdf = Number(file?.fileTypeId) === fileTypeOf(PDF)?.id;
  const whenMissing = isPdf ? text('PDF file not available') : text('file not available');
  return (
    <FieldFrame title={title}>
      <Viewer isPdf={isPdf} onPress={() => void openServerLink(file?.documentPath, whenMissing)} />
    </FieldFrame>
  );
}

/** The two files that the server holds of a grievance. */
export function StoredFiles() {
  useLanguage();
  const { opened } = useFormHand<Grievance, { opened: ListedGrievance }>().given;
  const files = filesOf(opened);
  const [waiting] = useFilesOfRecord(grievance, Number(opened.id));
  return (
    <>
      <Stored title={t('File of the grievance')} file={files.ISSUE_SUBMISSION} waiting={waiting} />
      <Stored title={t('File of the resolution')} file={files.SUBMISSION_OF_RESOLUTION} />
    </>
  );
}

const styles = StyleSheet.create({
  viewer: { marginVertical: space.xs },
  picture: { width: '100%', height: 180 },
});
