import { useState, type ReactNode } from 'react';
import {
  Image,
  Pressable,
  StyleSheet,
  View,
  type ImageSourcePropType,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { log } from '@/base/log';
import { useLanguage } from '@/base/texts';
import { takePicture } from '@/platform/camera';
import { pickDocument, type PickedFile } from '@/platform/documents';

import { Sheet } from '../frames/Sheet';
import { Portrait } from '../headers/Portrait';
import { AppText } from '../theme/AppText';
import { Common } from '../theme/images';
import { radius, space, tone, TOUCH } from '../theme/look';
import { rfv } from '../theme/sizing';

/** The slot of a person's photo: it takes no document. */
export const IMAGE_SLOT = 1;

type Props = {
  buttonText: string;
  /** The text at the top of the options. */
  heading: string;
  /** The screen's number for what is being attached. */
  slot: number;
  /** The MIME types that the file option offers. */
  accept: string[];
  withCamera?: boolean;
  /** The button opens the camera, and offers no files. */
  cameraOnly?: boolean;
  /** Asked after either choice; nothing is picked unless it agrees. */
  mayPick?: () => Promise<boolean>;
  /** In place of the usual words for a camera that fails, translated. */
  cameraFailure?: string;
  /** Told before the camera opens and after it has closed. */
  onCamera?: (isOpen: boolean) => Promise<void>;
  onPicked: (file: PickedFile, from: 'camera' | 'files') => void | Promise<void>;
  /** Rendered above the button; it receives a function that opens the options. */
  above?: (open: () => void) => ReactNode;
  buttonStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/** A button that opens the choice between the camera and the phone's files. */
export function AttachmentPicker({
  buttonText,
  heading,
  slot,
  accept,
  withCamera = true,
  cameraOnly,
  mayPick,
  cameraFailure,
  onCamera,
  onPicked,
  above,
  buttonStyle,
  textStyle,
}: Props) {
  const { t } = useLanguage();
  const [open, setOpen] = useState(false);

  const pick = async (from: 'camera' | 'files') => {
    setOpen(false);
    if (mayPick && !(await mayPick())) return;
    try {
      if (from === 'camera' && onCamera) await onCamera(true);
      const file = await (from === 'camera' ? takePicture() : pickDocument(accept));
      if (file) await onPicked(file, from);
    } catch (failure) {
      log(`${from}: ${failure instanceof Error ? failure.message : 'failed'}`);
      AppOkAlert(
        from === 'camera'
          ? (cameraFailure ??
              t('The camera could not be used. Please allow it in the settings of the phone.'))
          : t('The file could not be read. Please choose another one.'),
      );
    }
    if (from === 'camera') await onCamera?.(false);
  };

  return (
    <>
      {above?.(() => setOpen(true))}
      <Pressable
        onPress={() => (cameraOnly ? void pick('camera') : setOpen(true))}
        accessibilityRole="button"
        style={[styles.button, buttonStyle]}
      >
        <AppText preset="HEADING_B_14" color="text" style={[styles.text, textStyle]} tx={buttonText} />
      </Pressable>
      {open ? (
        <Sheet title={heading} onClose={() => setOpen(false)}>
          <View style={styles.options}>
            {withCamera ? (
              <Option
                picture={Common.CAMERA_ICON}
                name={t('Take a Picture')}
                onPress={() => pick('camera')}
              />
            ) : null}
            <Option
              picture={Common.GALLERY_ICON}
              name={slot === IMAGE_SLOT ? t('Upload Image') : t('Upload File')}
              onPress={() => pick('files')}
            />
          </View>
        </Sheet>
      ) : null}
    </>
  );
}

function Option({
  picture,
  name,
  onPress,
}: {
  picture: ImageSourcePropType;
  name: string;
  onPress: () => void;
}) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      style={styles.option}
      android_ripple={{ color: tone.hairline }}
    >
      <Image source={picture} style={styles.picture} resizeMode="contain" />
      <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.text} tx={name} />
    </Pressable>
  );
}

type PictureProps = {
  /** The address of the current picture. */
  imageSource?: string | null;
  badgePath?: ImageSourcePropType;
  onPress: () => void;
};

/** The round picture beside the button on profile screens. */
export function ProfilePicture({ imageSource, badgePath, onPress }: PictureProps) {
  const { t } = useLanguage();
  return (
    <Pressable onPress={onPress} accessibilityRole="button" accessibilityLabel={t('Photo')}>
      <Portrait photo={imageSource} placeholder={Common.NOIMAGE_ICON} badge={badgePath} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.l,
    paddingVertical: space.s,
    backgroundColor: tone.hairline,
    borderRadius: radius.m,
  },
  text: { textAlign: 'center' },
  options: { flexDirection: 'row', gap: space.m, padding: space.l },
  option: {
    flex: 1,
    alignItems: 'center',
    gap: space.s,
    padding: space.l,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  picture: { width: rfv(40), height: rfv(40) },
});
