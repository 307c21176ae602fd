import { useRef } from 'react';
import { Pressable, StyleSheet, Text, View, type GestureResponderEvent } from 'react-native';

import type { Position } from './position';

export interface MapProps {
  /** What a screen reader calls it. */
  label: string;
  center: Position;
  markers: readonly (Position & { title?: string })[];
  /** She has tapped on a place. */
  onPick?: (position: Position) => void;
}

/** The degrees from one edge of a map to the other: about a kilometre. */
export const SPAN = 0.01;

/** A panel with the markers where they lie to one another, and no streets. It needs no key and no network. */
export function PlainMap({ label, center, markers, onPick }: MapProps) {
  const panel = useRef<View>(null);
  const offsets = markers.flatMap((one) => [
    one.latitude - center.latitude,
    one.longitude - center.longitude,
  ]);
  const span = Math.max(SPAN, ...offsets.map((offset) => 3 * Math.abs(offset)));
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
      {markers.map(({ title, latitude, longitude }, place) => (
        <View
          key={place}
          style={[
            styles.marker,
            { left: share(longitude - center.longitude), top: share(center.latitude - latitude) },
          ]}
        >
          <View style={styles.dot} />
          {title ? <Text style={styles.text}>{title}</Text> : null}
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
  text: { fontSize: 13, color: '#1B2430', textAlign: 'center' },
});
