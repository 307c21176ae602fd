// A form that stands on something from the server: its questions, its rates, its stored answers.
import { Fragment, useEffect, useEffectEvent, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { space, tone } from '@/components/theme/look';
import type { NoQuery, ServerQuery } from '@/records/queries';
import { useServerQuery, type QueryAnswer } from '@/records/useServerQuery';

import type { AnyValues } from './check';
import type { Field, Hand, Situation } from './declaration';
import { top } from './openForm';
import { useOpenForm, useSituation } from './useFormHand';

interface Props<Value> {
  query: ServerQuery<Value>;
  /** The title of the screen until the form is there. */
  title?: string;
  children: (answer: Value) => ReactNode;
}

/** For a form whose fields or starting values come from the server: it is drawn once they are there. */
export function WhenAnswered<Value>({ query, title, children }: Props<Value>) {
  const { t } = useLanguage();
  const { answer, problem, refresh } = useServerQuery(query, { once: true });
  if (answer !== undefined) return <Fragment key={JSON.stringify(query.key)}>{children(answer)}</Fragment>;
  return (
    <View style={styles.screen}>
      {title ? <ScreenHeader title={t(title)} /> : null}
      <View style={styles.line}>
        <AnswerLine problem={problem} onRetry={refresh} />
      </View>
    </View>
  );
}

/** Keeps the form in which it stands from being saved until the answer is there, and says so. */
export function Awaited({ answer, problem, refresh }: QueryAnswer<unknown>) {
  const { form } = useOpenForm();
  const isMissing = answer === undefined;
  useEffect(
    () => (isMissing ? form.hold({ problem, refresh }) : undefined),
    [form, isMissing, problem, refresh],
  );
  return isMissing ? <AnswerLine problem={problem} onRetry={refresh} /> : null;
}

/**
 * A field with a query that depends on what is chosen in the form, as the rates of a month. The form cannot be saved
 * until the answer is there; `take` then writes it into the values. In a form with pages it stands ahead of the first.
 */
export function waitFor<Values, Given, Value>(
  queryOf: (at: Situation<Values, Given>) => ServerQuery<Value> | NoQuery,
  take?: (answer: Value, hand: Hand<Values, Given>) => void,
): Field<Values, Given> {
  function Waiting() {
    const { form } = useOpenForm();
    const query = queryOf(useSituation() as unknown as Situation<Values, Given>);
    const state = useServerQuery(query, { once: true });
    const { answer } = state;
    const arrive = useEffectEvent((value: Value) => {
      // The server's answer is nothing that she typed: it begins no draft.
      const hand = { ...form.situation(top), set: (changes: AnyValues) => form.set(changes) };
      take?.(value, hand as unknown as Hand<Values, Given>);
    });
    useEffect(() => {
      if (answer !== undefined) arrive(answer);
    }, [answer]);
    return query ? <Awaited {...state} /> : null;
  }
  return { kind: 'own', part: Waiting };
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  line: { padding: space.m },
});
