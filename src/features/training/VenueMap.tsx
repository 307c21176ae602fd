import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { settings } from '@/base/settings';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Sheet } from '@/components/frames/Sheet';
import { Common } from '@/components/theme/images';
import { space } from '@/components/theme/look';
import { MapPanel } from '@/platform/MapPanel';
import type { Position } from '@/platform/position';

const defaultLocation = { latitude: settings.MAP_LATITUDE, longitude: settings.MAP_LONGITUDE };
const span = { latitudeDelta: 0.0922, longitudeDelta: 0.0421 };

/** A map to look at. It picks no place: the coordinates of a venue are typed. */
export function VenueMap({ myLocation, onClose }: { myLocation?: Position; onClose: () => void }) {
  const { t } = useLanguage();
  const [center, setCenter] = useState(defaultLocation);
  const markers = [
    { ...defaultLocation, title: t('Default location'), description: t('I am here') },
    ...(myLocation ? [{ ...myLocation, title: t('My current location'), picture: Common.NEW_LOGO }] : []),
  ];
  return (
    <Sheet title={t('Map')} onClose={onClose} tall ownScroll>
      <MapPanel label={t('Map')} center={center} span={span} markers={markers} />
      <AppButton
        title={t('Get Location')}
        icon="crosshair"
        onPress={() => myLocation && setCenter({ ...myLocation })}
        style={styles.button}
      />
    </Sheet>
  );
}

const styles = StyleSheet.create({ button: { position: 'absolute', bottom: space.xl, alignSelf: 'center' } });
