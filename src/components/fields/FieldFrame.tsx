import { memo, type ReactNode } from 'react';
import { Image, StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';

import { AppText } from '../theme/AppText';
import { Common } from '../theme/images';
import { radius, space, tone, TOUCH } from '../theme/look';
import { FONT_SIZE } from '../theme/palette';
import { rfv } from '../theme/sizing';

const icons = {
  AADHAR: Common.AADHAR_ICON,
  CARD: Common.CARD_ICON,
  CASTE: Common.CASTE_ICON,
  EDIT: Common.EDIT_ICON,
  EDUCATION: Common.EDUCATION_ICON,
  EMAIL: Common.EMAIL,
  HEALTH: Common.HEALTH_ICON,
  LOCATION: Common.LOCATION_ICON,
  MARITALSTATUS: Common.MARITAL_STATUS_ICON,
  MOBILE: Common.PHONE_ICON,
  MONTH: Common.MONTH_ICON,
  NAME: Common.NAME_ICON,
  NUMBER: Common.NUMBER_ICON,
  RELIGION: Common.RELIGION_ICON,
  TIME: Common.TIME_ICON,
  VILLAGE: Common.VILLAGE_ICON,
  WEIGHT: Common.WEIGHT_ICON,
  YEAR: Common.YEAR_ICON,
};

export type FieldIcon = keyof typeof icons;

export type FieldFrameProps = {
  title?: string;
  /** Shown in red after the title, as a rule "*". */
  mandatory?: string;
  /** The picture ahead of the title. */
  iconType?: FieldIcon;
  /** The text of the error line; without it there is none. */
  error?: string | false;
  containerStyle?: StyleProp<ViewStyle>;
  headingStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  children: ReactNode;
};

/** What every field has around its box: the heading above it and the error under it. */
export function FieldFrame({
  title,
  mandatory,
  iconType,
  error,
  containerStyle,
  headingStyle,
  titleStyle,
  children,
}: FieldFrameProps) {
  return (
    <View style={[styles.field, containerStyle]}>
      <Heading
        title={title}
        mandatory={mandatory}
        iconType={iconType}
        headingStyle={headingStyle}
        titleStyle={titleStyle}
      />
      {children}
      {error ? (
        <AppText
          preset="PARAGRAPH_2R_12"
          color="red"
          style={styles.error}
          role="alert"
          accessibilityLiveRegion="polite"
        >
          {`* ${error}`}
        </AppText>
      ) : null}
    </View>
  );
}

type HeadingProps = Pick<FieldFrameProps, 'title' | 'mandatory' | 'iconType' | 'headingStyle' | 'titleStyle'>;

/** Memoised, so that it does not render again at each key press. */
const Heading = memo(function Heading({
  title,
  mandatory,
  iconType,
  headingStyle,
  titleStyle,
}: HeadingProps) {
  if (!title && !mandatory && !iconType) return null;
  return (
    <View style={[styles.heading, headingStyle]}>
      {iconType ? <Image source={icons[iconType]} style={styles.icon} resizeMode="contain" /> : null}
      <AppText
        preset="HEADING_B_14"
        color={title ? 'black' : 'red'}
        style={[styles.title, titleStyle]}
        tx={title || mandatory}
        // The required mark must not wrap onto a line of its own.
        mandatory={title && mandatory && `\u00a0${mandatory}`}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  field: { marginVertical: space.s },
  heading: { flexDirection: 'row', alignItems: 'center', marginBottom: space.xs, gap: space.xs },
  icon: { width: rfv(22), height: rfv(22), marginRight: space.xs },
  title: { fontSize: FONT_SIZE.medium, flexShrink: 1 },
  error: { marginTop: space.xs, marginLeft: rfv(24), fontSize: FONT_SIZE.small_medium },
});

/** The box that holds a field's value: the same for typed, chosen and picked ones. */
export const box = StyleSheet.create({
  base: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
    shadowColor: '#000',
    shadowOffset: { width: 0, height: 1 },
    shadowOpacity: 0.12,
    shadowRadius: 2,
    elevation: 1,
  },
  focused: { borderColor: tone.main, borderWidth: 2, margin: -1 },
  wrong: { borderColor: tone.wrong },
  locked: { backgroundColor: tone.locked, borderColor: tone.hairline, shadowOpacity: 0, elevation: 0 },
});
