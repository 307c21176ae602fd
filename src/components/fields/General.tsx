import { StyleSheet, View } from 'react-native';

import { AppText } from '../theme/AppText';
import { space } from '../theme/look';

import { AppTextField } from './AppTextField';
import type { FieldIcon } from './FieldFrame';

type InputProps = {
  statetitle?: string;
  stateplaceHolder?: string;
  stateIcon?: FieldIcon;
  districtTitle?: string;
  districtPlaceHolder?: string;
  districtIcon?: FieldIcon;
  villageTitle?: string;
  villagePlaceHolder?: string;
  villageIcon?: FieldIcon;
};

/** State, district and village, to be read only. Only the gallery shows them. */
export function GeneralAppInputField(props: InputProps) {
  const place = (title?: string, placeHolder?: string, iconType?: FieldIcon) => (
    <AppTextField
      title={title}
      placeHolder={placeHolder}
      iconType={iconType}
      disabled
      placeholderTextColor="black"
      containerStyle={styles.half}
    />
  );
  return (
    <View style={styles.rows}>
      {place(props.statetitle, props.stateplaceHolder, props.stateIcon)}
      {place(props.districtTitle, props.districtPlaceHolder, props.districtIcon)}
      {place(props.villageTitle, props.villagePlaceHolder, props.villageIcon)}
    </View>
  );
}

type TextProps = {
  defaultText1?: string;
  label1?: string;
  defaultText2?: string;
  label2?: string;
  defaultText3?: string;
  label3?: string;
};

/** The same three in one row of texts. Only the gallery shows them. */
export function GeneralAppText({
  defaultText1,
  label1,
  defaultText2,
  label2,
  defaultText3,
  label3,
}: TextProps) {
  const texts = [
    [defaultText1, label1],
    [defaultText2, label2],
    [defaultText3, label3],
  ].map((pair) => pair.join(''));
  return (
    <View style={styles.texts}>
      {texts.map((text, place) => (
        <View key={place} style={styles.text}>
          <AppText preset="PARAGRAPH_2M_12" color="black" style={styles.centred} tx={text} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  half: { width: '48%' },
  texts: { flexDirection: 'row', gap: space.xs },
  text: { flex: 1 },
  centred: { textAlign: 'center' },
});
