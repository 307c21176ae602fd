import { useRef } from 'react';
import {
  Image,
  Pressable,
  StyleSheet,
  Text,
  View,
  type GestureResponderEvent,
  type ImageSourcePropType,
} from 'react-native';

import type { Position } from './position';

interface MapMarker extends Position {
  title?: string;
  description?: string;
  /** A picture in a round badge, in place of the pin. */
  picture?: ImageSourcePropType;
}

export interface MapProps {
  /** What a screen reader calls it. */
  label: string;
  /** The map moves to each new object, also where it names the same place: keep it in a constant or a state. */
  center: Position;
  /** The degrees from one edge to the other, about a kilometre unless told. */
  span?: { latitudeDelta: number; longitudeDelta: number };
  markers: readonly MapMarker[];
  /** Called with the place that she taps on. */
  onPick?: (position: Position) => void;
}

/** The degrees from one edge of a map to the other: about a kilometre. */
export const SPAN = 0.01;

export const Badge = ({ picture }: { picture: ImageSourcePropType }) => (
  <View style={styles.badge}>
    <Image source={picture} style={styles.picture} alt="" />
  </View>
);

/** A panel with the markers where they lie to one another, and no streets. It needs no key and no network. */
export function PlainMap({ label, center, markers, onPick }: MapProps) {
  const panel = useRef<View>(null);
  const offsets = markers.flatMap((one) => [
    one.latitude - center.latitude,
    one.longitude - center.longitude,
  ]);
  const span = Math.max(SPAN, ...offsets.map((offset) => 4 * Math.abs(offset)));
  const share = (offset: number) => `${50 + (100 * offset) / span}%` as const;
  const pick = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) =>
    panel.current?.measure((_x, _y, width, height, left, top) =>
      onPick?.({
        latitude: center.latitude + (0.5 - (pageY - top) / height) * span,
        longitude: center.longitude + ((pageX - left) / width - 0.5) * span,
      }),
    );
  return (
    <Pressable ref={panel} role="group" aria-label={label} onPress={pick} style={styles.panel}>
      {markers.map(({ title, description, picture, latitude, longitude }, place) => (
        <View
          key={place}
          style={[
            styles.marker,
            { left: share(longitude - center.longitude), top: share(center.latitude - latitude) },
          ]}
        >
          {picture ? <Badge picture={picture} /> : <View style={styles.dot} />}
          {title ? <Text style={styles.text}>{title}</Text> : null}
          {description ? <Text style={styles.text}>{description}</Text> : null}
          <Text style={styles.text}>{`${latitude.toFixed(5)}, ${longitude.toFixed(5)}`}</Text>
        </View>
      ))}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, overflow: 'hidden', backgroundColor: '#E7F5EC' },
  marker: { position: 'absolute', width: 160, marginLeft: -80, marginTop: -8, alignItems: 'center' },
  dot: { width: 16, height: 16, borderRadius: 8, backgroundColor: '#B3261E' },
  badge: {
    width: 30,
    height: 30,
    borderRadius: 15,
    borderWidth: 4,
    borderColor: '#F5C400',
    backgroundColor: '#1565C0',
    overflow: 'hidden',
  },
  picture: { width: '100%', height: '100%' },
  text: { fontSize: 13, color: '#1B2430', textAlign: 'center' },
});
