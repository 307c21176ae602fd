import { useState } from 'react';
import { Image, Pressable, StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import {
  canBeTakenOut,
  fileTypeOf,
  imageTypes,
  PDF,
  type FileValue,
  type PickedFile,
} from '@/base/fileTypes';
import { isWebAddress, openServerLink } from '@/base/links';
import { text, useLanguage } from '@/base/texts';
import { AttachmentPicker, IMAGE_SLOT } from '@/components/attachments/AttachmentPicker';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { ReadLine, useIsLine } from '@/components/fields/ReadLine';
import { PopupViewNew } from '@/components/frames/Popups';
import { AppText } from '@/components/theme/AppText';
import { radius, space } from '@/components/theme/look';
import { keepFile } from '@/platform/files';
import { showFile } from '@/platform/showFile';

import type { FileField } from '../declaration';
import { noteCamera } from '../lostPicture';
import { useOpenForm } from '../useFormHand';

import type { ControlProps } from './ControlProps';

const ANY_FILE = 0;

export function FileControl(props: ControlProps<FileField>) {
  const { field, path, label, star, value, error, locked, pick } = props;
  const { t } = useLanguage();
  const { form } = useOpenForm();
  const file = value as FileValue | null | undefined;
  // No request deletes the server's file: it shows again when she takes out the one that was to replace it.
  const stored = (form.start[path] as FileValue | undefined)?.held ? form.start[path] : null;
  const photo = field.kind === 'photo';
  const { types = photo ? imageTypes : [PDF, ...imageTypes] } = field;
  const draft = form.draftKey;
  const isLine = useIsLine(locked);

  const take = async ({ uri, type }: PickedFile) => {
    const ending = types.includes(type) && fileTypeOf(type)?.ending;
    if (!ending) {
      const endings = [...new Set(types.map((one) => fileTypeOf(one)?.ending))].join(', ');
      return AppOkAlert(
        t('This type of file cannot be sent. Please choose one of these: {{endings}}', { endings }),
      );
    }
    // The next start of the app clears the folder in which the picker leaves a file.
    pick({ uri: await keepFile(uri, `${Date.now()}_${field.name}.${ending}`), type });
  };

  if (isLine && !file && !field.shownBy) return <ReadLine title={label} />;
  return (
    <FieldFrame title={label} mandatory={star} error={error}>
      {field.shownBy ? (
        <field.shownBy uri={file?.uri} />
      ) : file ? (
        <Preview file={file} label={label} />
      ) : null}
      {!locked && canBeTakenOut(file) ? (
        <AppButton
          title={t('Remove file')}
          kind="quiet"
          icon="trash-2"
          onPress={() => pick(stored)}
          style={styles.name}
        />
      ) : null}
      {locked ? null : (
        <AttachmentPicker
          buttonText={t(field.button)}
          heading={field.chooser ? t(field.chooser.heading) : label}
          slot={photo ? IMAGE_SLOT : ANY_FILE}
          accept={[...(field.chooser?.offers ?? types)]}
          mayPick={field.chooser?.mayPick}
          withCamera={types.includes('image/jpeg')}
          cameraOnly={field.cameraOnly}
          cameraFailure={field.cameraFailure && t(field.cameraFailure)}
          onCamera={(isOpen) => noteCamera(isOpen && draft ? { draft, field: path } : undefined)}
          onPicked={take}
        />
      )}
    </FieldFrame>
  );
}

/** A press shows a picture large, and opens any other file outside the app. */
function Preview({ file, label }: { file: FileValue; label: string }) {
  const { t } = useLanguage();
  const [isLarge, setLarge] = useState(false);
  if (file.type.startsWith('image/')) {
    return (
      <>
        <Pressable role="button" aria-label={t('View File')} onPress={() => setLarge(true)}>
          <Image source={{ uri: file.uri }} style={styles.picture} resizeMode="contain" alt={label} />
        </Pressable>
        {isLarge ? <PopupViewNew visible setVisible={setLarge} imageData={file.uri} /> : null}
      </>
    );
  }
  const isOnServer = isWebAddress(file.uri);
  const open = () =>
    isOnServer
      ? openServerLink(file.uri, text('file not available'))
      : showFile(file).catch(() => AppOkAlert(t('The file could not be opened.')));
  return (
    <>
      {isOnServer ? null : (
        <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.name} tx={t('A document is attached')} />
      )}
      <AppButton
        title={t('View File')}
        kind="quiet"
        icon="file-text"
        onPress={() => void open()}
        style={styles.name}
      />
    </>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: 180, marginBottom: space.s, borderRadius: radius.m },
  name: { marginBottom: space.s },
});
