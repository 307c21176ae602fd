import { LinearGradient } from 'expo-linear-gradient';
import { memo, use, useId } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { useLanguage, type Language } from '@/base/texts';

import { useKit } from '../kit';
import { AppText } from '../theme/AppText';
import { Icon, type IconName } from '../theme/Icon';
import { IconButton } from '../theme/IconButton';
import { describedBy } from '../theme/describedBy';
import { radius, space, TOUCH } from '../theme/look';
import { rfv } from '../theme/sizing';

export const HEADER_GRADIENT = ['#199D47', '#43B96C'] as const;

type Line = string | number | null;

type Props = {
  /** The icon of the button at the left. */
  name?: IconName;
  onPress?: () => void;
  title?: Line;
  title1?: Line;
  title2?: Line;
  /** The worker for whom a supervisor acts, and her code. */
  title3?: Line;
  title4?: Line;
  /** Makes room for the worker's two lines. */
  isNotKorvel?: boolean;
  /** Shows the language toggle, and is told the new language after each switch. */
  languagePressed?: (language: Language) => void;
  /** Leaves out the bell, where a page of the web takes the screen. */
  withoutBell?: boolean;
};

/** The green band at the top of a screen. It fetches nothing: the bell's count comes from the kit's provider. */
export const HeaderComponent = memo(function HeaderComponent({
  name,
  onPress,
  title,
  title1,
  title2,
  title3,
  title4,
  isNotKorvel = false,
  languagePressed,
  withoutBell = false,
}: Props) {
  const { language, t, setLanguage } = useLanguage();
  const insets = use(SafeAreaInsetsContext);

  const switchLanguage = async () => {
    const next = language === 'en' ? 'hi' : 'en';
    await setLanguage(next);
    languagePressed?.(next);
  };
  const more = [
    title1,
    title2,
    isGiven(title3) && `${t('Korvel Name')}: ${title3}`,
    isGiven(title4) && `${t('Code')}: ${title4}`,
  ].filter((line): line is string | number => line !== false && isGiven(line));

  return (
    // The text stands where the band is darkest.
    <LinearGradient
      colors={HEADER_GRADIENT}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 0 }}
      style={{ paddingTop: insets?.top }}
    >
      <View style={[styles.row, isNotKorvel && styles.tall]}>
        {name ? (
          <IconButton
            icon={name}
            size={28}
            color="white"
            name={name === 'arrowleft' || name === 'arrow-left' ? t('Back') : t('Menu')}
            onPress={onPress}
          />
        ) : null}
        <View style={styles.lines}>
          <AppText
            color="white"
            style={[styles.line, styles.first]}
            role="heading"
            {...oneLine}
            tx={title ?? ' '}
          />
          {more.map((line, place) => (
            <AppText key={place} color="white" style={styles.line} {...oneLine} tx={line} />
          ))}
        </View>
        {languagePressed ? (
          <Pressable
            onPress={switchLanguage}
            accessibilityRole="button"
            accessibilityLabel={t('Language')}
            style={styles.button}
          >
            <Icon name="globe" size={20} color="white" />
            <AppText color="white" style={styles.language} tx={t('Language')} />
          </Pressable>
        ) : null}
        {withoutBell ? null : <NavigationRightDrawerHeader />}
      </View>
    </LinearGradient>
  );
});

/** The band above a page of the web: no language button, no bell and no worker. */
export const HeaderComponentNew = (
  props: Pick<Props, 'name' | 'onPress' | 'title' | 'title1' | 'title2'>,
) => <HeaderComponent {...props} withoutBell />;

const oneLine = { numberOfLines: 1, adjustsFontSizeToFit: true, minimumFontScale: 0.8 };

const isGiven = (line: Line | undefined): boolean => line !== undefined && line !== null;

/** The bell with the count of notifications; it opens their history. */
export function NavigationRightDrawerHeader() {
  const { t } = useLanguage();
  const { notificationCount, openNotifications } = useKit();
  const countId = useId();
  return (
    <Pressable
      onPress={openNotifications}
      accessibilityRole="button"
      accessibilityLabel={t('Notifications')}
      accessibilityValue={{ text: String(notificationCount ?? '') }}
      {...describedBy(countId)}
      style={styles.button}
    >
      <Icon name="bell" size={24} color="white" />
      <View style={styles.badge}>
        <AppText id={countId} color="white" style={styles.count} tx={String(notificationCount ?? '')} />
      </View>
    </Pressable>
  );
}

/** The menu button at the left of the drawer's own title bars. */
export function NavigationDrawerHeader({
  navigationProps,
}: {
  navigationProps: { toggleDrawer: () => void };
}) {
  const { t } = useLanguage();
  return (
    <IconButton
      icon="menu"
      size={26}
      color="#1b9e49"
      name={t('Menu')}
      onPress={() => navigationProps.toggleDrawer()}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 80,
    paddingHorizontal: space.xs,
    paddingVertical: space.xs,
  },
  tall: { minHeight: 110 },
  button: { minWidth: TOUCH, minHeight: TOUCH, alignItems: 'center', justifyContent: 'center' },
  lines: { flex: 1 },
  line: {
    fontSize: rfv(13),
    lineHeight: rfv(18),
    fontWeight: 'bold',
    textShadowColor: 'rgba(0, 45, 18, 0.55)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 2,
  },
  first: { fontSize: rfv(17), lineHeight: rfv(24) },
  language: { fontSize: rfv(12), fontWeight: 'bold' },
  badge: {
    position: 'absolute',
    top: 2,
    right: 2,
    minWidth: rfv(20),
    height: rfv(20),
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#C4122F',
    borderRadius: radius.round,
  },
  count: { fontSize: rfv(11), fontWeight: 'bold' },
});
