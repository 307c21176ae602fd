import { requireNativeModule } from 'expo';
import { useEffect, useState } from 'react';
import { WebView } from 'react-native-webview';

/** Cookies and storage, of all pages. */
const clearTraces = async () => requireNativeModule<{ clear(): Promise<void> }>('WebTraces').clear();

/**
 * A page of the web inside a screen. The app tells it nothing and hears nothing from it. Many people are shown such
 * pages on one phone: each opening begins without the last one's session, and none outlives its screen. Android asks
 * the user, once for the whole app, before a page gets the camera or the microphone.
 */
export function WebPage({ address }: { address: string; talks?: boolean }) {
  const [isClean, setClean] = useState(false);
  useEffect(() => {
    let isOpen = true;
    const show = () => isOpen && setClean(true);
    clearTraces().then(show, show);
    return () => {
      isOpen = false;
      clearTraces().catch(() => undefined);
    };
  }, []);
  return isClean ? <WebView source={{ uri: address }} /> : null;
}
