import { Fragment, memo, use, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AutofillBorder } from '@/components/fields/AutofillBorder';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';

import {
  isLocked,
  isShown,
  messageOf,
  resolve,
  type AnyField,
  type AnySituation,
  type AnyValueField,
  type AnyValues,
} from './check';
import { controls } from './controls';
import { PlaceContext, useOpenForm, useSituation } from './useFormHand';

/** One entry of a form's declaration on the screen, drawn again only when a value that it reads changes. */
export const FormField = memo(function FormField({ field }: { field: AnyField }) {
  const at = useSituation();
  const { t } = useLanguage();
  if (!isShown(field, at)) return null;
  if (field.kind === 'own') return <field.part />;
  if (field.kind === 'heading') {
    return (
      <AppText preset="HEADING_B_16" color="black" role="heading" style={styles.heading}>
        {t(resolve(field.label, at))}
      </AppText>
    );
  }
  return <ValueField field={field} at={at} />;
});

/** In milliseconds. */
const TAP = 200;

const drawField = (field: AnyField) => <FormField field={field} />;

function ValueField({ field, at }: { field: AnyValueField; at: AnySituation }) {
  const { form } = useOpenForm();
  const place = use(PlaceContext);
  const { t } = useLanguage();
  const path = place.path + field.name;
  const Control = controls[field.kind];
  const message = form.message(path);
  // The fields of rows have borders of their own, and none may lie within another.
  const Border = field.kind === 'rows' ? Fragment : AutofillBorder;

  // The same functions at each drawing: a control is drawn again only when what it shows has changed.
  const hands = useMemo(() => {
    const check = () => form.say(path, messageOf(field, form.situation(place)));
    const change = (value: unknown, more?: AnyValues) => {
      form.change({ [field.name]: value, ...more }, place);
      // While she types, a message would only be in the way: it comes when she leaves the field.
      form.say(path, undefined);
      field.onChange?.(form.hand(place));
    };
    return {
      change,
      pick(value: unknown, more?: AnyValues) {
        change(value, more);
        check();
      },
      // Shown at once, the message would push away what she leaves the field for, and a browser lose the tap.
      leave: () => void setTimeout(check, TAP),
    };
  }, [form, field, place, path]);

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
        <Control
          field={field}
          path={path}
          at={at}
          label={t(resolve(field.label, at))}
          star={resolve(field.required, at) ? '*' : undefined}
          value={at.values[field.name]}
          error={message && t(message)}
          locked={isLocked(field, at)}
          {...hands}
          within={drawField}
        />
      </Border>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { width: '100%', marginTop: space.l },
  whole: { width: '100%' },
  half: { flexGrow: 1, flexBasis: '40%' },
});
