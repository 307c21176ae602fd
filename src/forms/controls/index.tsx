import { useCallback, useMemo, type ComponentType } from 'react';

import { DateHelper, toDate } from '@/base/dates';
import { useLanguage } from '@/base/texts';
import {
  countOf,
  digitsOf,
  numberOfCount,
  withinLength,
  withLatinDigits,
  withoutCountryCode,
} from '@/base/values';
import { AppDateTimePicker, DateField as DateBox } from '@/components/fields/AppDateTimePicker';
import { AppTextField } from '@/components/fields/AppTextField';
import { AppTextFieldAbha } from '@/components/fields/AppTextFieldAbha';
import { ChoiceField as ChoiceBox } from '@/components/fields/ChoiceField';
import { OptionButtons } from '@/components/fields/OptionButtons';
import { Stepper } from '@/components/fields/Stepper';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { labelOf, sameId } from '@/components/pickers/items';

import { resolve, type AnyValueField, type AnyValues } from '../check';
import type {
  AadhaarField,
  AbhaField,
  ChoiceField,
  CountField,
  DateField,
  ShownField,
  TextField,
  TimeField,
  YesNoField,
} from '../declaration';
import { useItems } from '../items';
import { useFact, useFormHand } from '../useFormHand';

import { ChoicesControl } from './ChoicesControl';
import type { ControlProps } from './ControlProps';
import { FileControl } from './FileControl';
import { RowsControl } from './RowsControl';
import { shownText, useLiveValue } from './useLiveValue';
import { useShownValue } from './useShownValue';

/** What the record keeps of a typed text. */
const kept: Record<TextField['kind'], (typed: string) => unknown> = {
  text: (typed) => typed,
  name: (typed) => typed,
  digits: countOf,
  mobile: digitsOf,
  number: numberOfCount,
  decimal: (typed) => withLatinDigits(typed).replace(/[^\d.]/g, ''),
  signed: (typed) => withLatinDigits(typed).replace(/[^\d.-]/g, ''),
};

/** Whether a control reads its value by itself, because that is worked out or changes with each letter. */
export const followsOwnValue = (field: AnyValueField): boolean =>
  field.kind === 'shown' ? !!field.value : field.kind in kept || ['aadhaar', 'rows'].includes(field.kind);

// A record that was never filled in holds 0 where a mobile number belongs.
const shownMobile = (value: unknown): string => (value === 0 ? '' : shownText(value));

function TypedControl({ field, path, label, star, error, locked, change, leave }: ControlProps<TextField>) {
  const { t } = useLanguage();
  const text = useLiveValue(path, field.kind === 'mobile' ? shownMobile : shownText);
  const words = field.kind === 'text' || field.kind === 'name';
  const isPhone = field.kind === 'mobile' || !!field.isPhone;
  const most = field.maxLength ?? (field.kind === 'mobile' ? 10 : undefined);
  // Cut by the box itself, a pasted number would lose its end to the blanks and the code ahead of it.
  const isCutHere = field.kind === 'mobile' || field.kind === 'digits';
  const type = useCallback(
    (typed: string) => {
      const value = kept[field.kind](typed);
      if (!isCutHere) return change(value);
      const digits = isPhone ? withoutCountryCode(String(value)) : String(value);
      const held = text.read();
      const fitting = withinLength(digits, held, most);
      if (fitting !== held) change(fitting);
    },
    [change, field.kind, isCutHere, isPhone, most, text],
  );
  return (
    <AppTextField
      title={label}
      mandatory={star}
      iconType={field.iconType}
      info={field.info && t(field.info)}
      placeHolder={field.placeholder && t(field.placeholder)}
      text={text}
      onChangeText={type}
      onBlur={leave}
      disabled={locked}
      touched
      error={error}
      maxLength={isCutHere ? undefined : most}
      multiline={(field.lines ?? 1) > 1}
      numberOfLines={field.lines}
      keyboardType={words ? 'default' : 'numeric'}
      autoCapitalize={field.kind === 'name' ? 'words' : 'sentences'}
      autoCorrect={false}
      autoComplete="off"
    />
  );
}

const AADHAAR_DIGITS = 12;

function AadhaarControl(props: ControlProps<AadhaarField>) {
  const { field, path, label, star, error, locked, change, leave } = props;
  const { t } = useLanguage();
  const text = useLiveValue(path, shownText);
  const encrypted = useFact(({ values }) => {
    const held = shownText(values[field.name]);
    return /^\d*$/.test(held) ? undefined : held;
  });
  return (
    <AppTextField
      title={label}
      mandatory={star}
      placeHolder={field.placeholder && t(field.placeholder)}
      iconType={field.iconType}
      enablePassword
      secureTextEntry
      showsEnd
      encCode={encrypted}
      text={text}
      onChangeText={(typed) => change(withinLength(digitsOf(typed), text.read(), AADHAAR_DIGITS))}
      onBlur={leave}
      disabled={locked}
      touched
      error={error}
      keyboardType="numeric"
      autoComplete="off"
    />
  );
}

function AbhaControl(props: ControlProps<AbhaField<AnyValues, unknown>>) {
  const { field, at, label, star, value, error, locked, change, leave } = props;
  const { t } = useLanguage();
  const hand = useFormHand<AnyValues, unknown>();
  const { text, press, creates } = resolve(field.button, at);
  const [loading, once] = useOneRequest();
  const pressOnce = () => once(() => press(hand));
  return (
    <>
      <AppTextFieldAbha
        onCreate={pressOnce}
        onVerify={pressOnce}
        title={label}
        mandatory={star}
        placeHolder={field.placeholder && t(field.placeholder)}
        enableCreate={creates}
        createText={t(text)}
        verifyText={t(text)}
        value={shownText(value)}
        onChangeText={(typed) => change(withLatinDigits(typed))}
        onBlur={leave}
        disabled={locked}
        touched
        error={error}
        maxLength={field.maxLength}
        keyboardType="numeric"
      />
      <Loader loading={loading} />
    </>
  );
}

function CountControl(props: ControlProps<CountField<AnyValues, unknown>>) {
  const { field, at, label, star, value, error, locked, pick } = props;
  if (locked) return <AppTextField title={label} mandatory={star} value={String(value ?? 0)} disabled />;
  return (
    <Stepper
      title={label}
      mandatory={star}
      value={value === '' ? null : Number(value ?? 0)}
      onChange={pick}
      min={field.min === undefined ? undefined : resolve(field.min, at)}
      max={field.max === undefined ? undefined : resolve(field.max, at)}
      tens={field.tens}
      error={error}
    />
  );
}

function DateControl(props: ControlProps<DateField<AnyValues, unknown>>) {
  const { field, at, label, star, value, error, locked, pick } = props;
  const write = field.keptAs ? DateHelper.formatToOnlyDate : DateHelper.formatToDateYYYYMMDD;
  return (
    <DateBox
      title={label}
      mandatory={star}
      iconType={field.iconType}
      value={value as string | null}
      onChange={(date) => pick(write(date))}
      from={field.from === undefined ? undefined : resolve(field.from, at)}
      to={field.to === undefined ? undefined : resolve(field.to, at)}
      opensOn={field.opensOn === undefined ? new Date() : resolve(field.opensOn, at)}
      disabled={locked}
      error={error}
    />
  );
}

function TimeControl({ label, star, value, error, locked, pick }: ControlProps<TimeField>) {
  const time = shownText(value);
  return (
    <AppDateTimePicker
      title={label}
      mandatory={star}
      mode="time"
      selectedDate={time}
      date={toDate(time && `2000-01-01 ${time}`) ?? new Date()}
      onDateSelected={(date) => pick(DateHelper.formatToOnlyTimeUpload(date).slice(0, 5))}
      disabled={locked}
      error={error}
    />
  );
}

function YesNoControl({ field, label, star, value, error, locked, pick }: ControlProps<YesNoField>) {
  const marked = value ?? field.presumed;
  const { t } = useLanguage();
  return (
    <OptionButtons
      title={label}
      mandatory={star}
      items={[
        { id: 'true', label: t('Yes') },
        { id: 'false', label: t('No') },
      ]}
      value={marked === undefined ? null : String(marked)}
      onChange={(answer) => pick(answer === 'true')}
      disabled={locked}
      error={error}
    />
  );
}

function ChoiceControl(props: ControlProps<ChoiceField<AnyValues, unknown>>) {
  const { field, at, label, star, value, error, locked, pick } = props;
  const { language, t } = useLanguage();
  const items = useItems(field.items, at);
  const choices = useMemo(
    () =>
      items.map((item) => ({
        id: item.id,
        label: labelOf(item, language),
        alias: item.label,
        disabled: item.disabled,
      })),
    [items, language],
  );
  const box = {
    title: label,
    mandatory: star,
    items: choices,
    value: value as string | number | null,
    disabled: locked,
    error,
    onChange(id: string | number) {
      const item = items.find((one) => sameId(one.id, id));
      pick(id, item && field.fill?.(item));
    },
  };
  if (field.kind === 'options') return <OptionButtons {...box} />;
  return <ChoiceBox {...box} placeholder={field.placeholder && t(resolve(field.placeholder, at))} />;
}

function ShownControl(props: ControlProps<ShownField<AnyValues, unknown>>) {
  const { field, at, label, star, error } = props;
  const { language, t } = useLanguage();
  const items = useItems(field.items, at);
  const value = useShownValue(props);
  const item = items.find((one) => sameId(one.id, value));
  const words = field.reads ? t(field.reads(at)) : item ? labelOf(item, language) : shownText(value);
  return (
    <AppTextField
      title={label}
      mandatory={star}
      value={words}
      disabled
      touched
      error={error}
      multiline={words.length > 30}
    />
  );
}

export const controls = {
  text: TypedControl,
  name: TypedControl,
  digits: TypedControl,
  mobile: TypedControl,
  number: TypedControl,
  decimal: TypedControl,
  signed: TypedControl,
  aadhaar: AadhaarControl,
  abha: AbhaControl,
  count: CountControl,
  date: DateControl,
  time: TimeControl,
  yesNo: YesNoControl,
  options: ChoiceControl,
  choice: ChoiceControl,
  choices: ChoicesControl,
  rows: RowsControl,
  photo: FileControl,
  file: FileControl,
  shown: ShownControl,
} as unknown as Record<AnyValueField['kind'], ComponentType<ControlProps<AnyValueField>>>;
