import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { KorvelImagePicker as CompactPicker } from '@/components/attachments/compactPicker';
import { KorvelImagePicker, MPRCaseStudy } from '@/components/attachments/profilePicker';
import { IconsImage } from '@/components/theme/images';

import { sample } from './samples';

export function Attaching() {
  const { language } = useLanguage();
  const words = sample(language);
  const [photo, setPhoto] = useState<string | null>(null);
  const told = (_address: string, slot: number, kind: number, type: string) =>
    showToast(`slot ${slot}, kind ${kind}, ${type}`);
  return (
    <View style={styles.page}>
      <KorvelImagePicker
        buttonText={words.photo}
        heading={words.photo}
        type={1}
        isProfile
        roleId={6}
        locationType={words.village}
        badgePath={IconsImage.IcSilverUser}
        imageSource={photo}
        setImageSource={setPhoto}
        setFileToUpload={told}
      />
      <MPRCaseStudy buttonText={words.caseStudy} heading={words.caseStudy} type={9} setFileToUpload={told} />
      <CompactPicker buttonText={words.photo} type={2} isProfile imageSource={photo} setFileToUpload={told} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { gap: 32 } });
