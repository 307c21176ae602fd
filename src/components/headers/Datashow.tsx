import { LinearGradient } from 'expo-linear-gradient';
import {
  Image,
  StyleSheet,
  View,
  type ImageSourcePropType,
  type ImageStyle,
  type StyleProp,
  type TextStyle,
} from 'react-native';

import { DateUtils, getMonthName } from '@/base/dates';
import { isOfBlock } from '@/base/roles';
import { useLanguage } from '@/base/texts';

import { placeIn, useKit, type PlaceNames } from '../kit';
import { labelOf, sameId, type PickItem } from '../pickers/items';
import { AppText } from '../theme/AppText';
import { Common } from '../theme/images';
import { headingFont, space, textByHeight } from '../theme/look';
import { rfv } from '../theme/sizing';

import { HEADER_GRADIENT } from './HeaderComponent';

const now = () => {
  const today = DateUtils.getTodayDateNew();
  return { month: getMonthName(today.slice(5, 7)), year: today.slice(0, 4) };
};

type DatashowProps = {
  /** The record or worker that the screen is about: a block supervisor's cluster and village are hers. */
  formData?: PlaceNames | null;
  /** The work belongs to no place of the user's. */
  monthOnly?: boolean;
  /** The screen names a month of its own, which today's would contradict. */
  withoutMonth?: boolean;
};

/** Where and when the work on a screen belongs. A line without a value is left out. */
export function Datashow({ formData, monthOnly, withoutMonth }: DatashowProps) {
  const { language, t } = useLanguage();
  const { loginData, locationTypesList, blockTypesList } = useKit();
  const { month, year } = now();
  const nearby = isOfBlock(loginData?.roleId) ? formData : loginData;
  const typeOf = (list: readonly PickItem[], id?: number | null) => {
    const item = list.find((one) => sameId(one.id, id));
    return item && labelOf(item, language);
  };
  const when = { [`${t('Month')}/${t('Year')}`]: `${t(month)},${year}` };
  if (monthOnly) return <PlaceCard columns={[when]} />;
  const left = {
    [t('District')]: placeIn(language, loginData, 'district'),
    [t('Block/CHCs')]: placeIn(language, loginData, 'block'),
    [t('Cluster')]: placeIn(language, nearby, 'cluster'),
    [t('HSC/HWC')]: placeIn(language, loginData, 'hscHwc') ?? loginData?.hscHwcName,
  };
  // A town's committee has its ward where a village's has its village.
  const inTown = sameId(loginData?.locationTypeId, 2);
  const right = {
    ...(!withoutMonth && when),
    [inTown ? t('Ward') : t('Village')]: placeIn(language, nearby, 'village'),
    [t('Block Type')]: typeOf(blockTypesList, loginData?.blockTypeId),
    [t('Location Type')]: typeOf(locationTypesList, loginData?.locationTypeId),
  };
  return <PlaceCard columns={[left, right]} />;
}

/** The grey card of places: in each column, values by their labels. */
export function PlaceCard({ columns }: { columns: readonly Record<string, string | null | undefined>[] }) {
  return (
    <View style={[styles.ground, styles.columns]}>
      {columns.map((lines, place) => (
        <View key={place} style={styles.column}>
          {Object.entries(lines).map(([label, value]) => (
            <Line key={label} label={label} value={value} />
          ))}
        </View>
      ))}
    </View>
  );
}

function Line({ label, value }: { label: string; value?: string | null }) {
  if (value === undefined || value === null) return null;
  return (
    <AppText color="black" style={styles.line}>
      <AppText color="black" style={[styles.line, styles.bold]} tx={`${label}:`} /> {value}
    </AppText>
  );
}

type DataShowNewProps = {
  /** A monthly record, whose month is shown in place of the current one. */
  formData?: { monthName?: string | null; monthNameHn?: string | null } | null;
};

/** The user's name, the month of the screen's record and the current year. */
export function DataShowNew({ formData }: DataShowNewProps) {
  const { language, t } = useLanguage();
  const { loginData } = useKit();
  const { month, year } = now();
  const shownMonth = formData
    ? formData.monthName && ((language === 'hi' && formData.monthNameHn) || formData.monthName)
    : t(month);
  const pair = (label: string, value: string) => (
    <AppText color="black" style={styles.pair}>
      {label} : <AppText color="black" style={[styles.pair, styles.bold]} tx={value} />
    </AppText>
  );
  return (
    <View style={styles.ground}>
      <PersonIcon text={loginData?.name ?? ''} source={Common.PERSONAL_ICON} />
      <View style={styles.columns}>
        {shownMonth ? pair(t('Month'), shownMonth) : null}
        {pair(t('Year'), year)}
      </View>
    </View>
  );
}

type PersonProps = {
  text: string;
  source: ImageSourcePropType;
  imageStyle?: StyleProp<ImageStyle>;
  textStyle?: StyleProp<TextStyle>;
};

/** A small icon and a text beside it, as a rule a person's name. */
export function PersonIcon({ text, source, imageStyle, textStyle }: PersonProps) {
  return (
    <View style={styles.person}>
      <Image source={source} style={[styles.icon, styles.personIcon, imageStyle]} resizeMode="contain" />
      <AppText style={[styles.personText, textStyle]} tx={text} />
    </View>
  );
}

/** The green bar above a section of a worker's profile. Only the gallery shows it. */
export function KorvelProfileHeading({ text, source }: { text: string; source: ImageSourcePropType }) {
  return (
    <LinearGradient
      colors={HEADER_GRADIENT}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 0 }}
      style={styles.heading}
    >
      <Image source={source} style={styles.icon} tintColor="white" resizeMode="contain" />
      <AppText color="white" style={styles.headingText} role="heading" tx={text} />
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  ground: {
    width: '100%',
    paddingHorizontal: space.m,
    paddingVertical: space.xs,
    backgroundColor: '#DCDCDC',
  },
  columns: { flexDirection: 'row', columnGap: space.m },
  column: { flex: 1 },
  line: { fontSize: textByHeight(12) },
  bold: { fontWeight: 'bold' },
  pair: { flex: 1, fontSize: textByHeight(15) },
  person: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  icon: { width: rfv(25), height: rfv(25) },
  personIcon: { tintColor: '#5c5655' },
  personText: {
    flexShrink: 1,
    color: '#363636',
    fontFamily: headingFont,
    fontSize: rfv(16),
    fontWeight: '800',
  },
  heading: {
    width: '95%',
    minHeight: rfv(40),
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingVertical: space.xs,
  },
  headingText: { fontFamily: headingFont, fontSize: rfv(16), fontWeight: 'bold' },
});
