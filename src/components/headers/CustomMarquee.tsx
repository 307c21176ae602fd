import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useState, type ReactNode } from 'react';
import { AccessibilityInfo, Animated, Easing, Platform, Pressable, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';

import { useKit } from '../kit';
import { AppText } from '../theme/AppText';
import { WebLink } from '../theme/WebLink';
import { space, tone, TOUCH } from '../theme/look';
import { rfv } from '../theme/sizing';

/** The programme's notices, passing by in one line under a header. Without any, nothing is drawn. */
export function CustomMarquee() {
  const { t } = useLanguage();
  const { events = [], openEvents, onEventLink } = useKit();
  if (events.length === 0) return null;
  return (
    <View style={styles.frame}>
      {/* Under the notices, not around them: a button cannot hold links. */}
      <Pressable
        onPress={openEvents}
        accessibilityRole="button"
        accessibilityLabel={t('Events')}
        style={StyleSheet.absoluteFill}
      />
      <MarqueeFrame>
        {events.map(({ id, eventDetails, eventURL }) => (
          <View key={id} style={styles.event} pointerEvents="box-none">
            <View pointerEvents="none">
              <AppText color="text" style={styles.text} tx={`${id}. ${eventDetails ?? ''}`} />
            </View>
            <WebLink
              text={`${t('Link :')}${eventURL ?? ''}`}
              address={eventURL ?? ''}
              onPress={() => onEventLink?.(id)}
              style={[styles.text, styles.link]}
            />
          </View>
        ))}
      </MarqueeFrame>
    </View>
  );
}

const PER_SECOND = rfv(40);
const READING_TIME = 3000;

/** Nothing moves on a covered screen, nor for a user who has asked for less motion: a tap shows all notices. */
function useMayMove(): boolean {
  const navigation = use(NavigationContext);
  const [isInFront, setInFront] = useState(navigation?.isFocused() ?? true);
  const [isCalm, setCalm] = useState(false);
  useEffect(() => {
    void AccessibilityInfo.isReduceMotionEnabled().then((wanted) => wanted && setCalm(true));
    const stops = [
      navigation?.addListener('focus', () => setInFront(true)),
      navigation?.addListener('blur', () => setInFront(false)),
    ];
    return () => stops.forEach((stop) => stop?.());
  }, [navigation]);
  return isInFront && !isCalm;
}

/** Lets a row that is wider than the screen pass through it, over and over. */
function MarqueeFrame({ children }: { children: ReactNode }) {
  const [place] = useState(() => new Animated.Value(0));
  const [room, setRoom] = useState(0);
  const [width, setWidth] = useState(0);
  const mayMove = useMayMove();

  useEffect(() => {
    if (!mayMove || !room || width <= room) return;
    const move = (from: number) =>
      Animated.timing(place, {
        toValue: -width,
        duration: ((from + width) / PER_SECOND) * 1000,
        easing: Easing.linear,
        useNativeDriver: Platform.OS !== 'web',
      });
    place.setValue(0);
    const again = Animated.sequence([
      Animated.timing(place, { toValue: room, duration: 0, useNativeDriver: Platform.OS !== 'web' }),
      move(room),
    ]);
    // The line begins at rest, so that the first notice can be read.
    const run = Animated.sequence([Animated.delay(READING_TIME), move(0), Animated.loop(again)]);
    run.start();
    return () => run.stop();
  }, [mayMove, place, room, width]);

  return (
    <View
      pointerEvents="box-none"
      style={styles.passage}
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}
    >
      <Animated.View
        pointerEvents="box-none"
        style={[styles.row, { transform: [{ translateX: place }] }]}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      >
        {children}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { height: TOUCH, backgroundColor: tone.waitingSoft },
  // A row layout lets the content be wider than the container.
  passage: { flex: 1, flexDirection: 'row', overflow: 'hidden' },
  row: {
    position: 'absolute',
    height: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xl,
    paddingHorizontal: space.m,
  },
  event: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  text: { fontSize: rfv(17) },
  link: { color: tone.wrong, fontWeight: 'bold', paddingVertical: space.s },
});
