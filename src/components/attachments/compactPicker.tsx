import { StyleSheet, View, type ImageSourcePropType } from 'react-native';

import { useLanguage } from '@/base/texts';

import { space } from '../theme/look';

import { AttachmentPicker, ProfilePicture } from './AttachmentPicker';
import { IMAGE_KIND, PDF_KIND, type SetFileToUpload } from './profilePicker';

type Props = {
  buttonText: string;
  /** The screen's number for what is being attached. */
  type: number;
  /** Its third argument is 1 for a picture that was taken, 2 for any file that was picked. */
  setFileToUpload: SetFileToUpload;
  isProfile?: boolean;
  imageSource?: string | null;
  badgePath?: ImageSourcePropType;
  colorText?: string;
};

/** Attaches a photo or a document to a deworming follow-up or a training. Only the gallery shows it. */
export function KorvelImagePicker({
  buttonText,
  type: slot,
  setFileToUpload,
  isProfile = false,
  imageSource,
  badgePath,
  colorText = '#3AB364',
}: Props) {
  const { t } = useLanguage();
  return (
    <View style={styles.frame}>
      <AttachmentPicker
        buttonText={buttonText}
        heading={t('Choose an option')}
        slot={slot}
        accept={['application/pdf', 'image/*']}
        above={(open) =>
          isProfile ? <ProfilePicture imageSource={imageSource} badgePath={badgePath} onPress={open} /> : null
        }
        onPicked={({ uri, type }, from) =>
          setFileToUpload(uri, slot, from === 'camera' ? IMAGE_KIND : PDF_KIND, type)
        }
        buttonStyle={{ backgroundColor: colorText }}
        textStyle={styles.text}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: space.m },
  text: { color: 'white', fontWeight: 'bold' },
});
