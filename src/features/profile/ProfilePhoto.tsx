import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { ProfilePicture } from '@/components/attachments/AttachmentPicker';
import { Sheet } from '@/components/frames/Sheet';
import { IconsImage } from '@/components/theme/images';
import { space } from '@/components/theme/look';
import { useFormHand } from '@/forms/useFormHand';
import { RoleId } from '@/records/chain';

import type { Profile } from './profile';

const badges = [
  IconsImage.IcGoldUser,
  IconsImage.IcSilverUser,
  IconsImage.IcBronzeUser,
  IconsImage.IcWhiteUser,
];

const getUserBadge = (role: number, badgeId: unknown) =>
  role === RoleId.KORVEL_URBAN || role === RoleId.KORVEL_SATHI_URBAN
    ? undefined
    : badges[Number(badgeId) - 1];

/** Her photo with her badge over it. A press shows it large. */
export function ProfilePhoto({ uri }: { uri?: string }) {
  const { t } = useLanguage();
  const { values, role } = useFormHand<Profile>();
  const [isLarge, setLarge] = useState(false);
  return (
    <View style={styles.frame}>
      <ProfilePicture
        imageSource={uri}
        badgePath={getUserBadge(role, values.korvelBadgeId)}
        onPress={() => setLarge(!!uri)}
      />
      {isLarge ? (
        <Sheet title={t('Photo')} onClose={() => setLarge(false)}>
          <Image source={{ uri }} style={styles.large} resizeMode="contain" alt={t('Photo')} />
        </Sheet>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignItems: 'center', marginBottom: space.s },
  large: { width: '100%', height: 320 },
});
