import { useEffect } from 'react';
import { Image, StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { fileTypeOf, imageTypes, PDF, type FileValue, type PickedFile } from '@/base/fileTypes';
import { isWebAddress, openServerLink } from '@/base/links';
import { text, useLanguage } from '@/base/texts';
import { AttachmentPicker, IMAGE_SLOT } from '@/components/attachments/AttachmentPicker';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { AppText } from '@/components/theme/AppText';
import { radius, space } from '@/components/theme/look';
import { keepFile } from '@/platform/files';

import type { FileField } from '../declaration';
import { lostPictureOf, noteCamera } from '../lostPicture';
import { useOpenForm } from '../useFormHand';

import type { ControlProps } from './ControlProps';

const ANY_FILE = 0;

export function FileControl(props: ControlProps<FileField>) {
  const { field, path, label, star, value, error, locked, pick } = props;
  const { t } = useLanguage();
  const { form } = useOpenForm();
  const file = value as FileValue | null | undefined;
  const photo = field.kind === 'photo';
  const { types = photo ? imageTypes : [PDF, ...imageTypes] } = field;
  const place = form.draftKey && `${form.draftKey}/${path}`;

  useEffect(() => {
    if (place) lostPictureOf(place).then((lost) => lost && pick(lost), console.warn);
  }, [place, pick]);

  const take = async ({ uri, type }: PickedFile) => {
    const ending = types.includes(type) && fileTypeOf(type)?.ending;
    if (!ending) {
      const endings = [...new Set(types.map((one) => fileTypeOf(one)?.ending))].join(', ');
      return AppOkAlert(
        t('This type of file cannot be sent. Please choose one of these: {{endings}}', { endings }),
      );
    }
    // Where the picker leaves it, the next start of the app would clear it away.
    pick({ uri: await keepFile(uri, `${Date.now()}_${field.name}.${ending}`), type });
  };

  return (
    <FieldFrame title={label} mandatory={star} error={error}>
      {field.shownBy ? (
        <field.shownBy uri={file?.uri} />
      ) : file?.type.startsWith('image/') ? (
        <Image source={{ uri: file.uri }} style={styles.picture} resizeMode="contain" alt={label} />
      ) : file && isWebAddress(file.uri) ? (
        <AppButton
          title={t('View File')}
          kind="quiet"
          icon="file-text"
          onPress={() => void openServerLink(file.uri, text('file not available'))}
          style={styles.name}
        />
      ) : file ? (
        <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.name} tx={t('A document is attached')} />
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
          onCamera={(isOpen) => noteCamera(isOpen ? place : undefined)}
          onPicked={take}
        />
      )}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: 180, marginBottom: space.s, borderRadius: radius.m },
  name: { marginBottom: space.s },
});
