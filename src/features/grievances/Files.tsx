import { Image, StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { fileTypeOf, PDF } from '@/base/fileTypes';
import { openServerLink } from '@/base/links';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { space } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { showFile } from '@/platform/showFile';

import { filesOf, type Grievance, type ListedGrievance, type StoredFile } from './grievance';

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

/** Shows and opens the file that she has just attached. */
export function PickedFileButton() {
  const { t } = useLanguage();
  const file = useFormHand<Grievance, unknown>().values.attachment;
  if (!file) return null;
  const open = () => void showFile(file).catch(() => AppOkAlert(t('The file could not be opened.')));
  return (
    <>
      {file.type.startsWith('image/') ? (
        <Image source={{ uri: file.uri }} style={styles.picture} resizeMode="contain" alt={t('Attachment')} />
      ) : null}
      <Viewer isPdf={file.type === PDF} onPress={open} />
    </>
  );
}

function Stored({ title, file }: { title: string; file?: StoredFile }) {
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
  const { t } = useLanguage();
  const files = filesOf(useFormHand<Grievance, { opened: ListedGrievance }>().given.opened);
  return (
    <>
      <Stored title={t('File of the grievance')} file={files.ISSUE_SUBMISSION} />
      <Stored title={t('File of the resolution')} file={files.SUBMISSION_OF_RESOLUTION} />
    </>
  );
}

const styles = StyleSheet.create({
  viewer: { marginVertical: space.xs },
  picture: { width: '100%', height: 180 },
});
