import { Linking, Share } from 'react-native';

/** Hands a link to the app that opens such links. */
export const openLink = (link: string): Promise<void> => Linking.openURL(link);

export const canOpenLink = (link: string): Promise<boolean> => Linking.canOpenURL(link);

/** Opens the phone's own sheet for sharing a text. */
export const share = async (title: string, message: string): Promise<void> => {
  await Share.share({ title, message });
};
