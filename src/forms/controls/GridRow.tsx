import {
  createContext,
  memo,
  use,
  useCallback,
  useEffect,
  useMemo,
  useSyncExternalStore,
  type ComponentType,
  type ReactNode,
} from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle } from 'react-native';

import { useLanguage } from '@/base/texts';
import { countOf, numberOfCount, withLatinDigits } from '@/base/values';
import { CellInput } from '@/components/fields/CellInput';
import { box } from '@/components/fields/FieldFrame';
import { LiveLabel } from '@/components/fields/LiveInput';
import { ReadingContext, ReadLine, useIsLine } from '@/components/fields/ReadLine';
import type { LiveText } from '@/components/fields/liveText';
import { ownLayout } from '@/components/fields/ownLayout';
import { AppText } from '@/components/theme/AppText';
import { space, tone, TOUCH } from '@/components/theme/look';
import { FONT_SIZE, FONTS } from '@/components/theme/palette';

import { resolve, type AnyField, type AnyValueField, type AnyValues } from '../check';
import type { CellBoxProps, GridRow as Declared } from '../declaration';
import { PlaceContext, useOpenForm, useSituation } from '../useFormHand';

import type { ControlProps } from './ControlProps';
import { shownText, useLiveValue } from './useLiveValue';

/** The title of the row of a grid in which a field stands. */
export const GridContext = createContext<string | undefined>(undefined);

interface Props {
  row: Declared<AnyValues, unknown>;
  label: string;
  within: (field: AnyField) => ReactNode;
}

/** A row whose title stands above its cells: so six cells fit a narrow phone, and nothing scrolls sideways. */
export function GridRowControl({ row, label, within }: Props) {
  const { form } = useOpenForm();
  const { path } = use(PlaceContext);
  const isRead = use(ReadingContext);
  // A wrong cell comes into view with its row: the title says what is counted in it.
  const standFor = (view: View | null) => {
    const names = row.cells.flatMap((cell) => (cell && isCellKind(cell) ? path + cell.name : []));
    if (view) for (const name of names) form.views.set(name, view);
    return () => names.forEach((name) => form.views.delete(name));
  };
  return (
    <View style={styles.row} ref={standFor}>
      <AppText preset="HEADING_B_14" color="black">
        {label}
        {row.star && !isRead ? <Text style={styles.star}> *</Text> : null}
      </AppText>
      <GridContext value={label}>
        <View style={isRead ? styles.facts : styles.cells}>
          {row.cells.map((cell, place) =>
            cell || !isRead ? (
              <View key={place} style={isRead ? undefined : styles.cell}>
                {cell && within(cell)}
              </View>
            ) : null,
          )}
        </View>
      </GridContext>
      <Messages row={row} />
    </View>
  );
}

/** The messages of a row's cells, which are too narrow for them. They are drawn anew when one of them changes. */
function Messages({ row }: Pick<Props, 'row'>) {
  const { form } = useOpenForm();
  const { path } = use(PlaceContext);
  const at = useSituation();
  const { t } = useLanguage();
  const names = useMemo(() => row.cells.flatMap((cell) => (cell ? path + cell.name : [])), [row, path]);
  useSyncExternalStore(
    useCallback((redraw: () => void) => form.follow({ reads: new Set(names), redraw }), [form, names]),
    () => names.map((name) => form.message(name)).join(),
  );
  return row.cells.map((cell) => {
    if (!cell || !isCellKind(cell)) return null;
    const message = form.message(path + cell.name);
    return message ? (
      <Text key={cell.name} role="alert" style={styles.message}>
        {`* ${t(resolve(cell.label, at))}: ${t(message)}`}
      </Text>
    ) : null;
  });
}

/** Whether a field is drawn as a small box in a grid; other kinds keep their own control. */
export const isCellKind = ({ kind }: AnyValueField): boolean =>
  ['number', 'count', 'digits', 'decimal', 'shown'].includes(kind);

function keptIn({ kind }: AnyValueField, typed: string): unknown {
  if (kind === 'decimal') return withLatinDigits(typed).replace(/[^\d.]/g, '');
  return kind === 'digits' ? countOf(typed) : numberOfCount(typed);
}

export function CellControl(props: ControlProps<AnyValueField>) {
  const { field, path, label, star, error, locked, change, leave } = props;
  const row = use(GridContext);
  const text = useLiveValue(path, shownText);
  const name = `${row}, ${label}`;
  const placeholder =
    'placeholder' in field && typeof field.placeholder === 'string' ? field.placeholder : undefined;
  const isFixed = field.kind === 'shown' || locked;
  const isLine = useIsLine(isFixed);
  const Own = !isFixed && 'box' in field ? field.box : undefined;
  if (isLine) return <Figure field={field} path={path} title={label} />;
  return (
    <>
      <Title text={star ? `${label} ${star}` : label} style={Own ? styles.title : titleWithRoom} />
      {isFixed ? (
        <View role="group" aria-label={name} style={error ? wrongFixed : fixed}>
          <Figure field={field} path={path} placeholder={placeholder} />
        </View>
      ) : Own ? (
        <OwnBox
          Own={Own}
          name={name}
          text={text}
          placeholder={placeholder}
          onChange={(typed) => change(keptIn(field, typed))}
        />
      ) : (
        <CellInput
          aria-label={name}
          aria-invalid={!!error}
          text={text}
          placeholder={placeholder}
          placeholderTextColor={tone.edge}
          onChangeText={(typed) => change(keptIn(field, typed))}
          onBlur={leave}
          maxLength={'maxLength' in field ? field.maxLength : undefined}
          keyboardType="numeric"
          autoCorrect={false}
          autoComplete="off"
          selectTextOnFocus
          allowFontScaling={false}
          style={error ? wrongInput : input}
        />
      )}
    </>
  );
}

type FigureProps = Pick<ControlProps<AnyValueField>, 'field' | 'path'> & {
  placeholder?: string;
  /** Draws the figure as a line, "title: figure". */
  title?: string;
};

/** A figure that nobody types. A total is kept in the record, where other fields may look at it. */
function Figure({ field, path, placeholder = '', title }: FigureProps) {
  const { form, about } = useOpenForm();
  const place = use(PlaceContext);
  const workOut = field.kind === 'shown' ? field.value : undefined;
  useEffect(
    () => workOut && form.keepWorkedOut(field.name, place, (at) => workOut({ ...at, ...about })),
    [form, about, place, field.name, workOut],
  );
  const text = useLiveValue(
    path,
    useCallback((value: unknown) => shownText(value) || placeholder, [placeholder]),
  );
  return title ? <ReadLine title={title} text={text} /> : <LiveLabel text={text} style={styles.figure} />;
}

type OwnBoxProps = Omit<CellBoxProps, 'value'> & { Own: ComponentType<CellBoxProps>; text: LiveText };

function OwnBox({ Own, text, ...props }: OwnBoxProps) {
  return <Own {...props} value={useSyncExternalStore(text.follow, text.read)} />;
}

const Title = memo(function Title({ text, style }: { text: string; style: StyleProp<TextStyle> }) {
  return (
    <Text style={style} aria-hidden>
      {text}
    </Text>
  );
});

const styles = StyleSheet.create({
  row: {
    width: '100%',
    paddingVertical: space.s,
    gap: space.xs,
    borderBottomWidth: 1,
    borderBottomColor: tone.hairline,
  },
  cells: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 3 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.l },
  cell: { flexGrow: 1, flexBasis: 48, minWidth: 48 },
  // Dozens of cells are in view, and their shadows would be painted at every key press.
  flat: { shadowColor: 'transparent', shadowOpacity: 0, shadowRadius: 0, elevation: 0 },
  // A box stands outside the flow, in the room under its title: a new figure does not lay out the whole grid anew.
  apart: { ...ownLayout, position: 'absolute', left: 0, right: 0, bottom: 0, height: TOUCH },
  room: { marginBottom: TOUCH },
  // A browser paints each positioned text by itself, and a grid has dozens of titles.
  title: {
    position: 'static',
    color: tone.inkSoft,
    fontFamily: FONTS.primaryFont,
    fontSize: 12,
    textAlign: 'center',
  },
  figure: {
    width: '100%',
    paddingHorizontal: 0,
    color: tone.ink,
    fontFamily: FONTS.primaryFont,
    fontSize: FONT_SIZE.medium,
    textAlign: 'center',
  },
  star: { color: tone.wrong },
  message: { color: tone.wrong, fontFamily: FONTS.primaryFont, fontSize: FONT_SIZE.small_medium },
});
const titleWithRoom = [styles.title, styles.room];
const input = [box.base, styles.flat, styles.apart, styles.figure];
const wrongInput = [...input, box.wrong];
const fixed = [box.base, styles.flat, styles.apart, box.locked];
const wrongFixed = [...fixed, box.wrong];
