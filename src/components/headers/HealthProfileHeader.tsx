import { Pressable, StyleSheet, View, type ImageSourcePropType } from 'react-native';

import { useLanguage } from '@/base/texts';

import { placeIn, useKit, useRoleName } from '../kit';
import { AppText } from '../theme/AppText';
import { Icon } from '../theme/Icon';
import { IconsImage } from '../theme/images';
import { radius, space, tone, TOUCH } from '../theme/look';
import { rfv } from '../theme/sizing';

import { Portrait } from './Portrait';

type Props = {
  /** The name as stored at sign-in. */
  loginName?: string | null;
  /** The address of the user's photo. */
  picPath?: string | null;
  badgePath?: ImageSourcePropType | null;
  /** Fetches the latest profile and opens it. */
  onViewProfile: () => void;
  /** Why her profile came back: it stands under the button that opens it. */
  cameBack?: string;
};

/** The signed-in user's card on the home screen, white on its coloured ground. */
export function HealthProfileHeader({ loginName, picPath, badgePath, onViewProfile, cameBack }: Props) {
  const { language, t } = useLanguage();
  const { loginData } = useKit();
  const roleName = useRoleName();
  const places = (...names: Parameters<typeof placeIn>[2][]) =>
    names
      .map((name) => placeIn(language, loginData, name))
      .filter(Boolean)
      .join('-');
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <View style={styles.lines}>
          <AppText color="white" style={[styles.line, styles.name]} tx={loginName ?? loginData?.name} />
          <AppText color="white" style={styles.line} tx={roleName} />
          <AppText
            color="white"
            style={[styles.line, styles.bold]}
            tx={`${t('Code')} - ${loginData?.userCode ?? ''}`}
          />
          <AppText color="white" style={styles.line} tx={places('district', 'block')} />
          <AppText color="white" style={styles.line} tx={places('cluster', 'village')} />
        </View>
        <View style={styles.right}>
          <Portrait photo={picPath} placeholder={IconsImage.IcUser} badge={badgePath} />
          <Pressable onPress={onViewProfile} accessibilityRole="button" style={styles.button}>
            <AppText style={styles.buttonText} tx={t('View Profile')} />
          </Pressable>
        </View>
      </View>
      {cameBack ? (
        <View style={styles.mark}>
          <Icon name="x-circle" size={16} color={tone.wrong} />
          <AppText preset="PARAGRAPH_2M_14" style={styles.reason} tx={cameBack} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.s, padding: space.l },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: space.m },
  mark: {
    flexDirection: 'row',
    alignSelf: 'flex-end',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.s,
    paddingVertical: space.xs,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  reason: { flexShrink: 1, color: tone.wrong },
  lines: { flex: 1 },
  line: { fontSize: rfv(16) },
  name: { fontSize: rfv(21), fontWeight: 'bold' },
  bold: { fontWeight: 'bold' },
  right: { alignItems: 'center', gap: space.s },
  button: {
    minHeight: TOUCH,
    justifyContent: 'center',
    paddingHorizontal: space.l,
    backgroundColor: 'white',
    borderRadius: radius.round,
  },
  buttonText: { color: '#189C46', fontWeight: 'bold' },
});
