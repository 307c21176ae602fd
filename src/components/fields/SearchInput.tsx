import {
  StyleSheet,
  TextInput,
  View,
  type StyleProp,
  type TextInputProps,
  type ViewStyle,
} from 'react-native';

import { useLanguage } from '@/base/texts';

import { Icon } from '../theme/Icon';
import { IconButton } from '../theme/IconButton';
import { radius, space, tone, TOUCH } from '../theme/look';
import { COLORS, FONT_SIZE, FONTS } from '../theme/palette';

type Props = Omit<TextInputProps, 'style' | 'value' | 'onChangeText'> & {
  value: string;
  onChangeText: (text: string) => void;
  style?: StyleProp<ViewStyle>;
};

/** The search field above a list. Its cross empties it. */
export function SearchInput({ value, onChangeText, style, ...input }: Props) {
  const { t } = useLanguage();
  return (
    <View style={[styles.box, style]}>
      <Icon name="search" size={20} />
      <TextInput
        placeholder={t('Search')}
        accessibilityLabel={t('Search')}
        placeholderTextColor={tone.inkSoft}
        autoCorrect={false}
        {...input}
        value={value}
        onChangeText={onChangeText}
        allowFontScaling={false}
        style={styles.text}
      />
      {value ? <IconButton icon="x" size={20} name={t('Clear')} onPress={() => onChangeText('')} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: TOUCH,
    paddingLeft: space.m,
    gap: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  text: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    color: COLORS.black,
    fontFamily: FONTS.primaryFont,
    fontSize: FONT_SIZE.medium,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
