// No screen has this set of drop-downs, which stays for code outside the app: take `ChoiceField`.
import { StyleSheet, View } from 'react-native';

import { space } from '../theme/look';

import { AppDropDownNew } from './AppDropDownNew';

type Place = string | { label: string; labelHindi?: string | null; language?: string };
type OnSelect = (text: string, position: number) => void;

type Props = {
  array: readonly Place[];
  /** The chosen village. */
  value?: string | null;
  districtLabel?: string;
  districtDefaultText?: string;
  blockLabel?: string;
  blockDefaultText?: string;
  clusterlabel?: string;
  clusterDefaultText?: string;
  villageLabel?: string;
  villageDefaultText?: string;
  /** Told the district and the cluster. */
  onVillageSelect?: OnSelect;
  /** Told the block. */
  onAshaSelect?: OnSelect;
  /** Told the village. */
  onSubCenterSelect?: OnSelect;
};

const nameOf = (place: Place) =>
  typeof place === 'string' ? place : (place.language === 'hi' && place.labelHindi) || place.label;

/** District, block, cluster and village in two rows. */
export function GeneralDropDown(props: Props) {
  const names = props.array.map(nameOf);
  const half = { items: names, containerStyle: styles.half };
  return (
    <View style={styles.rows}>
      <AppDropDownNew
        {...half}
        label={props.districtLabel}
        defaultText={props.districtDefaultText}
        onSelect={props.onVillageSelect}
      />
      <AppDropDownNew
        {...half}
        label={props.blockLabel}
        defaultText={props.blockDefaultText}
        onSelect={props.onAshaSelect}
      />
      <AppDropDownNew
        {...half}
        label={props.clusterlabel}
        defaultText={props.clusterDefaultText}
        onSelect={props.onVillageSelect}
      />
      <AppDropDownNew
        {...half}
        label={props.villageLabel}
        defaultText={props.villageDefaultText}
        value={props.value}
        onSelect={props.onSubCenterSelect}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m },
  half: { flexBasis: '40%', flexGrow: 1 },
});
