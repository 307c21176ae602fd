import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';

import { isWebAddress, openWebLink } from '@/base/links';
import { useLanguage } from '@/base/texts';
import { PopupViewNew as PopupViewNewCase } from '@/components/frames/Popups';
import { AppText } from '@/components/theme/AppText';
import { radius, space } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { useFormHand } from '@/forms/useFormHand';

import type { Report } from './report';

/** The picked case study: its path, and of a picture a small view. */
export function CaseStudy() {
  const { t } = useLanguage();
  const { caseStudy: file } = useFormHand<Report>().values;
  const [isLarge, setLarge] = useState(false);
  if (!file) return null;
  const { uri, type } = file;
  // A browser keeps the file's content in place of a path.
  const path = uri.startsWith('data:') ? t('A document is attached') : uri;
  const line = <AppText preset="PARAGRAPH_2M_14" color="text" tx={`${t('File Path:')} ${path}`} />;
  return (
    <View style={styles.file}>
      {isWebAddress(uri) ? (
        <Pressable role="link" onPress={() => void openWebLink(uri)}>
          {line}
        </Pressable>
      ) : (
        line
      )}
      {type.startsWith('image/') ? (
        <>
          <Pressable role="button" aria-label={t('View File')} onPress={() => setLarge(true)}>
            <Image source={{ uri }} style={styles.thumbnail} />
          </Pressable>
          <PopupViewNewCase visible={isLarge} setVisible={setLarge} imageData={uri} />
        </>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  file: { gap: space.s, marginBottom: space.s },
  thumbnail: { width: rfv(80), height: rfv(80), borderRadius: radius.m },
});
