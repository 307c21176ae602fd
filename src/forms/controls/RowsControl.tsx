import { Fragment, use, useMemo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkCancelAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';

import { isRemoved, marked, resolve, rowsOf, type AnyValues } from '../check';
import type { RowsField } from '../declaration';
import { PlaceContext, useFact, useOpenForm } from '../useFormHand';

import type { ControlProps } from './ControlProps';

/** Repeated rows, each with the same fields. */
export function RowsControl(props: ControlProps<RowsField<AnyValues, unknown>>) {
  const { field, path, at, label, star, error, locked, pick, within } = props;
  const { rowTitle, removedKey, most = Infinity } = field;
  const { t } = useLanguage();
  const { form, about } = useOpenForm();
  const own = use(PlaceContext);
  const rowsNow = () => rowsOf(field, { ...form.situation(own), ...about });
  // The list is drawn anew when a row comes, goes or has to stay, not at each letter that she types in one.
  useFact((now) =>
    rowsOf(field, now)
      .map((row) => [isRemoved(field, row), field.stays?.(row)])
      .join(';'),
  );
  const rows = rowsNow();
  const addButton = resolve(field.addButton, at);
  const fixed = locked || field.count !== undefined;

  const takeOut = (place: number) => {
    const all = rowsNow();
    pick([
      ...all.slice(0, place),
      ...marked(all.slice(place, place + 1), removedKey),
      ...all.slice(place + 1),
    ]);
    form.forgetRows(path);
  };
  const remove = (place: number) =>
    field.removeQuestion ? AppOkCancelAlert(t(field.removeQuestion), () => takeOut(place)) : takeOut(place);

  if (fixed && rows.length === 0) return null;
  return (
    <FieldFrame title={label} mandatory={star} error={error}>
      {rows.map((row, place) =>
        isRemoved(field, row) ? null : (
          <Row key={place} path={`${path}.${place}.`} index={place} framed={!!rowTitle}>
            {rowTitle ? (
              <View style={styles.head}>
                <AppText
                  preset="HEADING_B_16"
                  color="text"
                  style={styles.title}
                  tx={`${t(rowTitle)} ${place + 1}`}
                />
                {fixed || field.stays?.(row) ? null : (
                  <AppButton
                    title={field.removeButton ? t(field.removeButton) : t('Remove')}
                    kind="quiet"
                    onPress={() => remove(place)}
                  />
                )}
              </View>
            ) : null}
            {field.fields.map((one, order) => (
              <Fragment key={order}>{within(one)}</Fragment>
            ))}
          </Row>
        ),
      )}
      {fixed || rows.length >= most ? null : (
        <AppButton
          title={addButton ? t(addButton) : [t('Add'), rowTitle && t(rowTitle)].filter(Boolean).join(': ')}
          kind="quiet"
          icon="plus"
          onPress={() => pick([...rowsNow(), field.newRow?.() ?? {}])}
        />
      )}
    </FieldFrame>
  );
}

interface RowProps {
  path: string;
  index: number;
  framed: boolean;
  children: ReactNode;
}

function Row({ path, index, framed, children }: RowProps) {
  const place = useMemo(() => ({ path, index }), [path, index]);
  return (
    <PlaceContext value={place}>
      <View style={[styles.row, framed && styles.framed]}>{children}</View>
    </PlaceContext>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m },
  framed: {
    marginBottom: space.m,
    padding: space.m,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  head: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
});
