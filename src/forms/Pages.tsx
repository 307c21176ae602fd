import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone, TOUCH } from '@/components/theme/look';

import { FormField } from './FormField';
import { isShown, resolve, type AnyField } from './check';
import { useDrawnGradually } from './drawing';
import type { AnyPage } from './layout';
import { FirstPageContext, useSituation } from './useFormHand';

interface CardProps {
  fields: readonly AnyField[];
  busy: boolean;
  /** Without the card, which would stand empty while none of them shows. */
  bare?: boolean;
  children?: ReactNode;
}

/** Fields on their card, with what stands at its end. */
export function FieldCard(props: CardProps) {
  const drawn = useDrawnGradually(props.fields);
  if (drawn.length === 0 && !props.children) return null;
  return (
    <View style={[styles.fields, !props.bare && styles.card]} pointerEvents={props.busy ? 'none' : 'auto'}>
      {drawn.map((field, place) => (
        <FormField key={'name' in field ? `${field.name}/${place}` : place} field={field} />
      ))}
      {props.children}
    </View>
  );
}

interface Props {
  pages: readonly AnyPage[];
  /** The place of the open page among all, hidden ones too. */
  open: number;
  onOpen: (place: number) => void;
  /** For steps: whether she may go on from this one. */
  mayLeave?: (page: AnyPage) => Promise<boolean>;
  busy: boolean;
  decision: ReactNode;
  button: ReactNode;
}

/** The open page of a form and the way to the others, which are not drawn at all. */
export function Pages({ pages, open, onOpen, mayLeave, busy, decision, button }: Props) {
  const { t } = useLanguage();
  const at = useSituation();
  const shown = pages.filter((one) => isShown(one, at));
  const page = shown.find((one) => one === pages[open]) ?? shown[0];
  if (!page) return button;
  const step = shown.indexOf(page);
  const [before, next] = [shown[step - 1], shown[step + 1]];
  const turn = (to: AnyPage) => onOpen(pages.indexOf(to));
  const goOn = async () => next && (!mayLeave || (await mayLeave(page))) && turn(next);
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
        <View style={styles.tabs} role="tablist">
          {shown.map((one, place) => (
            <Pressable
              key={place}
              onPress={() => turn(one)}
              role="tab"
              aria-selected={one === page}
              style={[styles.tab, one === page && styles.open]}
            >
              <AppText
                preset="HEADING_B_14"
                color={one === page ? 'white' : 'text'}
                style={styles.center}
                tx={t(resolve(one.label, at))}
              />
            </Pressable>
          ))}
        </View>
      )}
      <FirstPageContext value={() => onOpen(0)}>
        <FieldCard key={pages.indexOf(page)} fields={page.fields} busy={busy}>
          {canEnd ? decision : null}
        </FieldCard>
      </FirstPageContext>
      <View style={styles.turns}>
        {before ? (
          <AppButton title={t('Previous')} kind="quiet" onPress={() => turn(before)} style={styles.turn} />
        ) : null}
        {next ? (
          <AppButton
            title={t('Next')}
            kind={mayLeave ? 'main' : 'quiet'}
            onPress={goOn}
            style={styles.turn}
          />
        ) : null}
      </View>
      {canEnd ? button : null}
    </>
  );
}

const styles = StyleSheet.create({
  fields: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m },
  card: {
    padding: space.m,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  tabs: { flexDirection: 'row', flexWrap: 'wrap', gap: space.xs },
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
