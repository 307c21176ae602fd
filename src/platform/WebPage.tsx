import { WebView } from 'react-native-webview';

/** A page of the web inside a screen. The app tells it nothing and hears nothing from it. */
export const WebPage = ({ address }: { address: string }) => <WebView source={{ uri: address }} />;
