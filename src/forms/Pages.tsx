import { useEffect, useRef, useState, type ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone, TOUCH } from '@/components/theme/look';

import { FormField } from './FormField';
import { isEmpty, isShown, resolve, type AnyField, type AnySituation } from './check';
import { useDrawnGradually } from './drawing';
import { flatFields, type AnyPage } from './layout';
import { FirstPageContext, useSituation } from './useFormHand';

interface CardProps {
  fields: readonly AnyField[];
  busy: boolean;
  /** Leaves out the card, which would stand empty while no field shows. */
  bare?: boolean;
}

/** Fields on their card. */
export function FieldCard(props: CardProps) {
  const drawn = useDrawnGradually(props.fields);
  if (drawn.length === 0) return null;
  return (
    <View style={[styles.fields, !props.bare && styles.card]} pointerEvents={props.busy ? 'none' : 'auto'}>
      {drawn.map((field, place) => (
        <FormField key={'name' in field ? `${field.name}/${place}` : place} field={field} />
      ))}
    </View>
  );
}

interface Props {
  pages: readonly AnyPage[];
  /** The place of the open page among all, hidden ones too. */
  open: number;
  onOpen: (place: number) => void;
  /** Whether she may go on from a step. Without it, the pages are tabs. */
  mayLeave?: (page: AnyPage) => Promise<boolean>;
  inOneLine?: boolean;
  busy: boolean;
  button: ReactNode;
}

/** The first field of a page that is required and still empty. */
const firstEmpty = (page: AnyPage, at: AnySituation) =>
  flatFields(page.fields)
    .filter((field) => 'name' in field)
    .find((field) => isShown(field, at) && isEmpty(at.values[field.name]) && resolve(field.required, at));

/** The open page of a form and the way to the others, which are not drawn at all. */
export function Pages({ pages, open, onOpen, mayLeave, inOneLine, busy, button }: Props) {
  const { t } = useLanguage();
  const at = useSituation();
  const shown = pages.filter((one) => isShown(one, at));
  const page = shown.find((one) => one === pages[open]) ?? shown[0];
  if (!page) return button;
  const step = shown.indexOf(page);
  // A tab without fields stands for what the form has elsewhere: "Next" and "Previous" pass it over.
  const isFilled = ({ fields }: AnyPage) => fields.length > 0;
  const [before, next] = [shown.slice(0, step).findLast(isFilled), shown.slice(step + 1).find(isFilled)];
  const turn = (to: AnyPage) => onOpen(pages.indexOf(to));
  const goOn = async () => next && (!mayLeave || (await mayLeave(page))) && turn(next);
  const lacking = mayLeave && page.holdsNext && firstEmpty(page, at);
  const canEnd = (!mayLeave || !next) && !page.withoutButton;

  return (
    <>
      {mayLeave ? (
        <AppText
          preset="HEADING_B_16"
          color="black"
          role="heading"
          tx={`${t('Step {{step}} of {{all}}', { step: step + 1, all: shown.length })}: ${t(resolve(page.label, at))}`}
        />
      ) : (
        <Tabs
          titles={shown.map((one) => t(resolve(one.label, at)))}
          open={step}
          onOpen={(place) => turn(shown[place]!)}
          inOneLine={inOneLine}
        />
      )}
      <FirstPageContext value={() => onOpen(0)}>
        <FieldCard key={pages.indexOf(page)} fields={page.fields} busy={busy} />
      </FirstPageContext>
      <View style={styles.turns}>
        {before ? (
          <AppButton title={t('Previous')} kind="quiet" onPress={() => turn(before)} style={styles.turn} />
        ) : null}
        {next ? (
          <AppButton
            title={t('Next')}
            kind={mayLeave ? 'main' : 'quiet'}
            disabled={!!lacking}
            onPress={goOn}
            style={styles.turn}
          />
        ) : null}
      </View>
      {lacking ? (
        <AppText
          preset="PARAGRAPH_2M_14"
          color="text"
          tx={t('To go on, fill in: {{field}}', { field: t(resolve(lacking.label, at)) })}
        />
      ) : null}
      {canEnd ? button : null}
    </>
  );
}

interface TabsProps {
  titles: readonly string[];
  open: number;
  onOpen: (place: number) => void;
  inOneLine?: boolean;
}

function Tabs({ titles, open, onOpen, inOneLine }: TabsProps) {
  const line = useRef<ScrollView>(null);
  const [widths, setWidths] = useState<Readonly<Record<number, number>>>({});
  const left = titles.slice(0, open).reduce((sum, _, place) => sum + (widths[place] ?? 0) + space.xs, 0);
  // The end of the tab before stays in sight: so she sees that the line goes on.
  useEffect(() => line.current?.scrollTo({ x: Math.max(0, left - TOUCH) }), [left]);

  const tabs = (
    <View style={[styles.tabs, !inOneLine && styles.wrapping]} role="tablist">
      {titles.map((title, place) => (
        <Pressable
          key={place}
          onPress={() => onOpen(place)}
          onLayout={
            inOneLine
              ? ({ nativeEvent: { layout } }) => setWidths((known) => ({ ...known, [place]: layout.width }))
              : undefined
          }
          role="tab"
          aria-selected={place === open}
          style={[styles.tab, inOneLine && styles.narrow, place === open && styles.open]}
        >
          <AppText
            preset="HEADING_B_14"
            color={place === open ? 'white' : 'text'}
            style={styles.center}
            tx={title}
          />
        </Pressable>
      ))}
    </View>
  );
  return inOneLine ? (
    <ScrollView ref={line} horizontal persistentScrollbar keyboardShouldPersistTaps="handled">
      {tabs}
    </ScrollView>
  ) : (
    tabs
  );
}

const styles = StyleSheet.create({
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m },
  card: {
    padding: space.m,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  tabs: { flexDirection: 'row', gap: space.xs },
  wrapping: { flexWrap: 'wrap' },
  narrow: { maxWidth: 200 },
  tab: {
    flexGrow: 1,
    maxWidth: '100%',
    minHeight: TOUCH,
    justifyContent: 'center',
    paddingHorizontal: space.m,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.edge,
    borderRadius: radius.m,
  },
  open: { backgroundColor: tone.main, borderColor: tone.main },
  center: { textAlign: 'center' },
  turns: { flexDirection: 'row', gap: space.m },
  turn: { flex: 1 },
});
