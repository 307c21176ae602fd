import Constants from 'expo-constants';
import MapView, { Marker } from 'react-native-maps';

import { PlainMap, SPAN, type MapProps } from './PlainMap';

/** A map that fills its parent. Without a key of the maps service, Android's own would end the app. */
export function MapPanel(props: MapProps) {
  const { center, markers, onPick, label } = props;
  if (!Constants.expoConfig?.extra?.hasMapKey) return <PlainMap {...props} />;
  return (
    <MapView
      aria-label={label}
      style={fill}
      region={{ ...center, latitudeDelta: SPAN, longitudeDelta: SPAN }}
      onPress={({ nativeEvent }) => onPick?.(nativeEvent.coordinate)}
    >
      {markers.map(({ title, latitude, longitude }, place) => (
        <Marker key={place} title={title} coordinate={{ latitude, longitude }} />
      ))}
    </MapView>
  );
}

const fill = { flex: 1 };
