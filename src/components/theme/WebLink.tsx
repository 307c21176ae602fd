import { StyleSheet, type StyleProp, type TextStyle } from 'react-native';

import { openWebLink } from '@/base/links';

import { AppText } from './AppText';
import { tone } from './look';

type Props = {
  text: string;
  /** As the server gave it. Anything but a web address opens nothing. */
  address: string;
  /** Told of each press, as where presses are counted. */
  onPress?: () => void;
  style?: StyleProp<TextStyle>;
};

/** A text of the server that leads to a web page. */
export function WebLink({ text, address, onPress, style }: Props) {
  return (
    <AppText
      preset="LINK_R_18"
      accessibilityRole="link"
      onPress={() => {
        onPress?.();
        void openWebLink(address);
      }}
      style={[styles.link, style]}
      tx={text}
    />
  );
}

const styles = StyleSheet.create({ link: { color: tone.mainDark } });
