import { useState, type Ref } from 'react';
import {
  StyleSheet,
  TextInput,
  View,
  type KeyboardTypeOptions,
  type StyleProp,
  type TextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import { useLanguage } from '@/base/texts';

import { AppText } from '../theme/AppText';
import { IconButton } from '../theme/IconButton';
import { radius, space, tone } from '../theme/look';
import { COLORS, FONT_SIZE, FONTS } from '../theme/palette';
import { rfv } from '../theme/sizing';

type Props = {
  /** Handed back with each change. */
  attrName: string;
  title: string;
  value: string;
  updateMasterState: (attrName: string, text: string) => void;
  /** The eye was pressed: the caller holds whether the text is masked. */
  updateIconState: () => void;
  keyboardType?: KeyboardTypeOptions;
  titleActiveSize?: number;
  titleInActiveSize?: number;
  titleActiveColor?: string;
  titleInactiveColor?: string;
  textInputStyles?: StyleProp<TextStyle>;
  otherTextInputProps?: TextInputProps & { ref?: Ref<TextInput> };
  enableViewPassword?: boolean;
  viewPassword?: boolean;
  secureTextEntry?: boolean;
  container?: StyleProp<ViewStyle>;
};

/** A bordered box with its title inside, as the sign-in form has them. */
export function FloatingTitleTextInputField({
  attrName,
  title,
  value,
  updateMasterState,
  updateIconState,
  keyboardType = 'default',
  titleActiveSize = 11.5,
  titleInActiveSize = 15,
  titleActiveColor = 'black',
  titleInactiveColor = 'dimgrey',
  textInputStyles,
  otherTextInputProps,
  enableViewPassword = false,
  viewPassword = false,
  secureTextEntry = false,
  container,
}: Props) {
  const { t } = useLanguage();
  const [active, setActive] = useState(false);
  return (
    <View style={[styles.box, active && styles.active, container]}>
      <View style={styles.texts}>
        <AppText
          preset="PARAGRAPH_2M_14"
          style={{
            fontSize: rfv(active ? titleActiveSize : titleInActiveSize),
            color: active ? titleActiveColor : titleInactiveColor,
          }}
          tx={title}
        />
        <TextInput
          accessibilityLabel={title}
          value={value}
          onChangeText={(text) => updateMasterState(attrName, text)}
          onFocus={() => setActive(true)}
          onBlur={() => setActive(!!value)}
          keyboardType={keyboardType}
          secureTextEntry={secureTextEntry}
          allowFontScaling={false}
          style={[styles.input, textInputStyles]}
          {...otherTextInputProps}
        />
      </View>
      {enableViewPassword ? (
        <IconButton
          icon={viewPassword ? 'eye' : 'eye-slash'}
          name={viewPassword ? t('Hide') : t('Show what is hidden')}
          onPress={updateIconState}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: 'grey',
    borderRadius: radius.m,
    backgroundColor: tone.surface,
  },
  active: { borderColor: tone.main },
  texts: { flex: 1, paddingHorizontal: space.m, paddingTop: space.xs },
  input: {
    minHeight: 36,
    padding: 0,
    color: COLORS.black,
    fontFamily: FONTS.primaryMediumFont,
    fontSize: FONT_SIZE.medium,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
