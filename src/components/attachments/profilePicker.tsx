import {
  StyleSheet,
  View,
  type ImageSourcePropType,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { PDF } from '@/base/fileTypes';
import { isKorvelSathi, isWorker, RoleId } from '@/base/roles';
import { t as translate, text, useLanguage } from '@/base/texts';
import type { PickedFile } from '@/platform/documents';

import { AppText } from '../theme/AppText';
import { space } from '../theme/look';

import { AttachmentPicker, IMAGE_SLOT, ProfilePicture } from './AttachmentPicker';

const IMAGES = ['image/jpg', 'image/jpeg', 'image/png'];

export const IMAGE_KIND = 1;
export const PDF_KIND = 2;

/** Given the file's address, the screen's slot, 1 for an image or 2 for a PDF, and its MIME type. */
export type SetFileToUpload = (address: string, slot: number, kind: number, mimeType: string) => void;

/** Whether a file is taken in a slot, and as what. */
function kindOf(mimeType: string, slot: number): number | undefined {
  if (mimeType === PDF && slot !== IMAGE_SLOT) return PDF_KIND;
  return IMAGES.includes(mimeType) ? IMAGE_KIND : undefined;
}

type Props = {
  buttonText: string;
  heading: string;
  /** The screen's number for what is being attached; 1 takes images only. */
  type: number;
  setFileToUpload: SetFileToUpload;
  setImageSource?: (address: string) => void;
  imageSource?: string | null;
  /** Shows the picture and whose it is. */
  isProfile?: boolean;
  /** Told 1 when the picture is pressed. */
  showModal?: (one: number) => void;
  roleId?: number;
  addNew?: boolean;
  locationType?: string;
  mainView?: StyleProp<ViewStyle>;
  styleEditButton?: StyleProp<ViewStyle>;
  editText?: StyleProp<TextStyle>;
};

type KorvelProps = Props & {
  badgePath?: ImageSourcePropType;
  isKorvelSathi?: boolean;
  /** Meetings take PDF and JPEG. */
  isKorvelDiary?: boolean;
  /** Told 1 for a PDF and 0 for an image, in the slots 2, 3 and 4. */
  setAshaFileType?: (isPdf: number) => void;
  setFitnessFileType?: (isPdf: number) => void;
  setDisabilityFileType?: (isPdf: number) => void;
};

const roleWord = (props: Pick<KorvelProps, 'isKorvelSathi' | 'addNew' | 'roleId'>) => {
  const { addNew, roleId = 0 } = props;
  if (props.isKorvelSathi) return text('Korvel Sathi');
  if (addNew || isWorker(roleId)) return text('Korvel');
  if (isKorvelSathi(roleId)) return text('Korvel Sathi');
  return roleId === RoleId.BAF ? text('BAF') : text('UCF');
};

const roleWordOfCaseStudy = ({ addNew, roleId }: Props) => {
  if (addNew || roleId === RoleId.KORVEL_RURAL) return text('Korvel');
  return roleId === RoleId.KORVEL_SATHI_RURAL ? text('Korvel Sathi') : text('BAF');
};

type FramedProps = KorvelProps & { accept: string[]; withCamera: boolean; role: string };

function FramedPicker({ accept, withCamera, role, ...props }: FramedProps) {
  const { t } = useLanguage();
  const setFlag = { 2: props.setAshaFileType, 3: props.setFitnessFileType, 4: props.setDisabilityFileType }[
    props.type
  ];

  const take = ({ uri, type }: PickedFile) => {
    const kind = kindOf(type, props.type);
    if (!kind) {
      AppOkAlert(translate('Please upload jpg,png and jpeg files only'));
      return;
    }
    props.setImageSource?.(uri);
    props.setFileToUpload(uri, props.type, kind, type);
    setFlag?.(kind === PDF_KIND ? 1 : 0);
  };

  return (
    <View style={[styles.frame, props.mainView]}>
      {props.isProfile ? (
        <View style={styles.person}>
          <ProfilePicture
            imageSource={props.imageSource}
            badgePath={props.imageSource ? undefined : props.badgePath}
            onPress={() => props.showModal?.(1)}
          />
          <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.role}>
            {`${props.locationType ?? ''}  ${t(role)}`}
          </AppText>
        </View>
      ) : null}
      <AttachmentPicker
        buttonText={props.buttonText}
        heading={props.heading}
        slot={props.type}
        accept={accept}
        withCamera={withCamera}
        onPicked={take}
        buttonStyle={props.styleEditButton}
        textStyle={props.editText}
      />
    </View>
  );
}

/** Attaches a photo or a document to a profile, a meeting or a work plan. */
export const KorvelImagePicker = (props: KorvelProps) => (
  <FramedPicker
    {...props}
    role={roleWord(props)}
    withCamera
    accept={props.isKorvelDiary ? [PDF, 'image/jpeg'] : [PDF, 'image/*']}
  />
);

/** Attaches a case study: a PDF from the phone's files. No caller in the app: the monthly report has a `file` field. */
export const MPRCaseStudy = (props: Props) => (
  <FramedPicker {...props} role={roleWordOfCaseStudy(props)} withCamera={false} accept={[PDF]} />
);

/** No caller in the app. */
export const ChildInfo = MPRCaseStudy;

const styles = StyleSheet.create({
  frame: { gap: space.m },
  person: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  role: { flex: 1 },
});
