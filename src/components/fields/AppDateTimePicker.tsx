import { memo, useImperativeHandle, useRef, useState, type Ref } from 'react';
import type { StyleProp, TextStyle, View, ViewStyle } from 'react-native';

import { DateHelper, toDate, type DateInput } from '@/base/dates';
import { useLanguage } from '@/base/texts';

import type { IconName } from '../theme/Icon';

import { BoxButton, type FieldHandle } from './ChoiceField';
import { DateSheet } from './DateSheet';
import { FieldFrame, type FieldIcon } from './FieldFrame';
import { ReadLine, useIsLine } from './ReadLine';
import { TimeSheet } from './TimeSheet';
import { eighteenYearsAgo } from './calendar';

type AppDateTimePickerProps = {
  title?: string;
  mandatory?: string;
  iconType?: FieldIcon;
  /** The text in the box. DateField turns a kept date into it. */
  selectedDate?: string | null;
  placeholder?: string;
  icon?: IconName;
  mode?: 'date' | 'time';
  /** Where the picker opens; without it 18 years ago. */
  date?: Date | null;
  minimumDate?: Date | null;
  maximumDate?: Date | null;
  onDateSelected: (date: Date) => void;
  onBlur?: () => void;
  disabled?: boolean;
  /** The picker is open when the field is first shown. */
  showDate?: boolean;
  error?: string;
  ref?: Ref<FieldHandle>;
  containerStyle?: StyleProp<ViewStyle>;
  iconStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  viewStyle?: StyleProp<ViewStyle>;
};

/** The date field of every form and filter. It formats nothing: the caller says what the box shows. */
export const AppDateTimePicker = memo(function AppDateTimePicker({
  title,
  mandatory,
  iconType,
  selectedDate,
  placeholder,
  icon,
  mode = 'date',
  date,
  minimumDate,
  maximumDate,
  onDateSelected,
  onBlur,
  disabled,
  showDate = false,
  error,
  ref,
  containerStyle,
  iconStyle,
  textStyle,
  viewStyle,
}: AppDateTimePickerProps) {
  const [open, setOpen] = useState(showDate);
  const button = useRef<View>(null);
  useImperativeHandle(ref, () => ({ focus: () => button.current?.focus() }), []);

  const isLine = useIsLine(disabled);
  if (isLine) return <ReadLine title={title} value={selectedDate} />;

  const close = () => {
    setOpen(false);
    onBlur?.();
  };
  const picker = {
    title,
    start: date ?? eighteenYearsAgo(),
    onCancel: close,
    onConfirm: (picked: Date) => {
      setOpen(false);
      onDateSelected(picked);
      onBlur?.();
    },
  };
  return (
    <FieldFrame
      title={title}
      mandatory={mandatory}
      iconType={iconType}
      error={error}
      containerStyle={containerStyle}
      headingStyle={iconStyle}
      titleStyle={textStyle}
    >
      <BoxButton
        ref={button}
        name={title}
        text={selectedDate ?? ''}
        placeholder={placeholder}
        icon={icon ?? (mode === 'time' ? 'clock' : 'calendar')}
        expanded={open}
        disabled={disabled}
        wrong={!!error}
        onPress={() => setOpen(true)}
        style={viewStyle}
      />
      {!open ? null : mode === 'time' ? (
        <TimeSheet {...picker} />
      ) : (
        <DateSheet {...picker} bounds={{ from: minimumDate, to: maximumDate }} />
      )}
    </FieldFrame>
  );
});

type DateFieldProps = Omit<
  AppDateTimePickerProps,
  'selectedDate' | 'date' | 'onDateSelected' | 'mode' | 'minimumDate' | 'maximumDate'
> & {
  /** As records keep it: "YYYY-MM-DD". */
  value?: string | null;
  onChange: (value: string) => void;
  /** The first and the last day that can be picked. */
  from?: DateInput;
  to?: DateInput;
  /** Where the calendar opens while nothing is chosen; without it 18 years ago. */
  opensOn?: DateInput;
};

/** A date that is kept as "YYYY-MM-DD" and read as "DD-MM-YYYY". */
export const DateField = memo(function DateField({
  value,
  onChange,
  from,
  to,
  opensOn,
  ...field
}: DateFieldProps) {
  const { t } = useLanguage();
  return (
    <AppDateTimePicker
      placeholder={t('Choose a date')}
      {...field}
      selectedDate={DateHelper.formatToOnlyDate(value)}
      date={toDate(value) ?? toDate(opensOn)}
      minimumDate={toDate(from)}
      maximumDate={toDate(to)}
      onDateSelected={(date) => onChange(DateHelper.formatToDateYYYYMMDD(date))}
    />
  );
});
