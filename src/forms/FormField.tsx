import { Fragment, memo, use, useCallback, useMemo, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AutofillBorder } from '@/components/fields/AutofillBorder';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';

import {
  isEmpty,
  isLocked,
  isShown,
  problemWith,
  resolve,
  type AnyField,
  type AnySituation,
  type AnyValueField,
  type AnyValues,
} from './check';
import { controls, followsOwnValue } from './controls';
import { CellControl, GridContext, GridRowControl, isCellKind } from './controls/GridRow';
import { QueryControl } from './controls/QueryControl';
import type { OpenForm, Place } from './openForm';
import { PlaceContext, useFact, useOpenForm, useSituation } from './useFormHand';

/** One entry of a form's declaration on the screen, drawn again only when a value that it reads changes. */
export const FormField = memo(function FormField({ field }: { field: AnyField }) {
  const at = useSituation();
  const { t } = useLanguage();
  if (field.kind === 'page' || !isShown(field, at)) return null;
  if (field.kind === 'own') return <field.part />;
  if (field.kind === 'gridRow') {
    return <GridRowControl row={field} label={t(resolve(field.label, at))} within={drawField} />;
  }
  if (field.kind === 'heading') {
    return (
      <AppText preset="HEADING_B_16" color="black" role="heading" style={styles.heading}>
        {t(resolve(field.label, at))}
      </AppText>
    );
  }
  return <ValueField field={field} at={at} />;
});

/** How long a tap takes, in milliseconds. */
const TAP = 200;

const drawField = (field: AnyField) => <FormField field={field} />;

/** Has the server look at a typed value, and takes it out where it is refused. */
function verify(form: OpenForm, field: AnyValueField, place: Place, value: unknown): void {
  const isValue = (other: unknown) => String(other) === String(value);
  if (!field.verify || isEmpty(value) || isValue(form.before(place)?.values[field.name])) return;
  const verifying = field
    .verify(value, form.situation(place))
    .catch(() => undefined)
    .then((message) => {
      form.verifying.delete(verifying);
      // She may have typed on in the meantime.
      if (!message || !isValue(form.situation(place).values[field.name])) return true;
      form.change({ [field.name]: null }, place);
      AppOkAlert(message);
      return false;
    });
  form.verifying.add(verifying);
}

function ValueField({ field, at }: { field: AnyValueField; at: AnySituation }) {
  const { form } = useOpenForm();
  const place = use(PlaceContext);
  const { t } = useLanguage();
  const path = place.path + field.name;
  const isCell = use(GridContext) !== undefined && isCellKind(field);
  const Control = controls[field.kind];
  const message = useSyncExternalStore(
    useCallback((redraw: () => void) => form.followName(path, redraw), [form, path]),
    () => form.message(path),
  );
  const hasStar = useFact((now) => resolve(field.star, now) ?? !!resolve(field.required, now));
  // The fields of rows have borders of their own, and none may lie within another.
  const Border = field.kind === 'rows' ? Fragment : AutofillBorder;

  // These functions stay the same, so that a control is drawn again only when what it shows has changed.
  const hands = useMemo(() => {
    const check = () => form.say(path, problemWith(field, form.situation(place), form.before(place)));
    const change = (value: unknown, more?: AnyValues) => {
      if (!form.answer(field, value, place, more)) return;
      verify(form, field, place, value);
    };
    return {
      change,
      pick(value: unknown, more?: AnyValues) {
        change(value, more);
        check();
      },
      // A message that came at once would push away what she taps on next, and a browser would lose that tap.
      leave: () => void setTimeout(check, TAP),
    };
  }, [form, field, place, path]);

  // A value that is read here has the whole field drawn again with each of its changes.
  const followsItself = isCell || followsOwnValue(field);
  const control = {
    field,
    path,
    at,
    label: t(resolve(field.label, at)),
    star: hasStar ? '*' : undefined,
    value: followsItself ? undefined : at.values[field.name],
    error: message && t(message),
    locked: isLocked(field, at),
    ...hands,
    within: drawField,
  };
  if (isCell) return <CellControl {...control} />;
  return (
    <View
      style={field.half ? styles.half : styles.whole}
      ref={(view) => {
        if (view) form.views.set(path, view);
        return () => {
          form.views.delete(path);
        };
      }}
    >
      <Border>
        {'query' in field && field.query ? (
          <QueryControl {...control} Control={Control} />
        ) : (
          <Control {...control} />
        )}
      </Border>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { width: '100%', marginTop: space.l },
  whole: { width: '100%' },
  half: { flexGrow: 1, flexBasis: '40%' },
});
