import Constants from 'expo-constants';
import { useEffect, useRef } from 'react';
import MapView, { Marker } from 'react-native-maps';

import { Badge, PlainMap, SPAN, type MapProps } from './PlainMap';

/** A map that fills its parent. Without a key of the maps service, Android's own would end the app. */
export const MapPanel = (props: MapProps) =>
  Constants.expoConfig?.extra?.hasMapKey ? <StreetMap {...props} /> : <PlainMap {...props} />;

/** In milliseconds. */
const MOVE = 1000;

function StreetMap({ center, span, markers, onPick, label }: MapProps) {
  const map = useRef<MapView>(null);
  const { latitudeDelta = SPAN, longitudeDelta = SPAN } = span ?? {};
  useEffect(() => {
    map.current?.animateToRegion({ ...center, latitudeDelta, longitudeDelta }, MOVE);
  }, [center, latitudeDelta, longitudeDelta]);
  return (
    <MapView
      ref={map}
      aria-label={label}
      style={fill}
      initialRegion={{ ...center, latitudeDelta, longitudeDelta }}
      onPress={({ nativeEvent }) => onPick?.(nativeEvent.coordinate)}
    >
      {markers.map(({ title, description, picture, latitude, longitude }, place) => (
        <Marker key={place} title={title} description={description} coordinate={{ latitude, longitude }}>
          {picture ? <Badge picture={picture} /> : null}
        </Marker>
      ))}
    </MapView>
  );
}

const fill = { flex: 1 };
