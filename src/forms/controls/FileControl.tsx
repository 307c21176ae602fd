import { Image, StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AttachmentPicker, IMAGE_SLOT } from '@/components/attachments/AttachmentPicker';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { AppText } from '@/components/theme/AppText';
import { radius, space } from '@/components/theme/look';
import type { PickedFile } from '@/platform/documents';
import { keepFile } from '@/platform/files';

import type { FileField } from '../declaration';

import type { ControlProps } from './ControlProps';

const ANY_FILE = 0;

export function FileControl({ field, label, star, value, error, locked, pick }: ControlProps<FileField>) {
  const { t } = useLanguage();
  const file = value as PickedFile | null | undefined;
  const photo = field.kind === 'photo';
  return (
    <FieldFrame title={label} mandatory={star} error={error}>
      {file?.type.startsWith('image/') ? (
        <Image source={{ uri: file.uri }} style={styles.picture} resizeMode="contain" alt={label} />
      ) : file ? (
        <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.name} tx={t('A document is attached')} />
      ) : null}
      {locked ? null : (
        <AttachmentPicker
          buttonText={t(field.button)}
          heading={label}
          slot={photo ? IMAGE_SLOT : ANY_FILE}
          accept={photo ? ['image/*'] : ['application/pdf', 'image/*']}
          onPicked={async ({ uri, type }) =>
            // Where the picker leaves it, the next start of the app would clear it away.
            pick({ uri: await keepFile(uri, `${Date.now()}_${field.name}.${type.split('/').pop()}`), type })
          }
        />
      )}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', height: 180, marginBottom: space.s, borderRadius: radius.m },
  name: { marginBottom: space.s },
});
