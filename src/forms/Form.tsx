import { useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { radius, space, tone } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import type { Decision } from '@/records/decide';
import { isUrban } from '@/records/places';
import type { Editor, Outcome } from '@/records/save';

import { DecisionBlock } from './DecisionBlock';
import { FormField } from './FormField';
import { LeaveGuard } from './LeaveGuard';
import { checkForm, type AnyForm, type AnyValues } from './check';
import type { Complaint, FormDeclaration, FormMode } from './declaration';
import { draftKey } from './draft';
import { useDrawnGradually, useSame } from './drawing';
import { OpenForm } from './openForm';
import { useDraft } from './useDraft';
import { FormContext } from './useFormHand';

export interface FormProps<Values extends object, Given> {
  form: FormDeclaration<Values, Given>;
  /** The values when the form opens. Later changes of them are not seen. */
  start: Values;
  mode: FormMode;
  given: Given;
  /** The listed record that is open; without it, the record is new. */
  opened?: { rowKey: number };
  /** As a rule `(values, editor) => saveRecord(kind, values, opened, editor)`. */
  onSubmit: (values: Values, editor: Editor) => Promise<Outcome>;
  /** As a rule `(decision) => decide(kind, opened, decision)`. */
  onDecide?: (decision: Decision) => Promise<Outcome>;
  /** The user has read that it was saved or decided: the screen can close. */
  onDone: (outcome: Outcome) => void;
  /** Where the phone's back key leads, as `goHome`; one step back unless told. */
  onBackKey?: () => void;
  /** Stands above the fields and scrolls with them. */
  children?: ReactNode;
}

export function Form<Values extends object, Given = undefined>(props: FormProps<Values, Given>) {
  const { mode, opened, onSubmit, onDecide, onDone, children } = props;
  const declaration = props.form as unknown as AnyForm;
  const { t } = useLanguage();
  const { user, userCode } = useActing();
  const role = user?.roleId ?? 0;
  const urban = isUrban(user);
  const [busy, setBusy] = useState(false);
  // Frozen during the save: the saved record changes the lists, and the form would show the next visit's number.
  const given = useSame(props.given, busy);
  const about = useMemo(() => ({ mode, role, urban, given }), [mode, role, urban, given]);
  const [form] = useState(() => new OpenForm(props.start as unknown as AnyValues, about));
  useLayoutEffect(() => form.surround(about), [form, about]);
  const context = useMemo(() => ({ form, about }), [form, about]);

  const drawn = useDrawnGradually(declaration.fields);
  const isOpen = mode === 'new' || mode === 'edit';
  const draft = useDraft(
    form,
    declaration.fields,
    isOpen ? draftKey(declaration.name, `${user?.userCode}/${userCode}`, opened?.rowKey) : undefined,
  );
  const [decision, setDecision] = useState<Decision>({ reason: '' });
  const pressed = useRef(false);
  const closed = useRef(false);
  useEffect(() => {
    closed.current = false;
    return () => {
      closed.current = true;
    };
  }, []);
  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);

  const bringIntoView = (name: string | undefined) => {
    const view = name === undefined ? undefined : form.views.get(name);
    if (view && content.current) {
      view.measureLayout(content.current, (_, y) => scroll.current?.scrollTo({ y: y - space.l }));
    }
  };

  const complain = ({ how, texts }: Complaint, wrong: string | undefined) => {
    const text = texts.map((one) => t(one)).join('\n');
    if (how === 'toast') showToast(text);
    // A browser goes back to the pressed button when the alert closes.
    else AppOkAlert(text, () => setTimeout(() => bringIntoView(wrong)));
  };

  /** The values, where nothing stands in the way of saving them. */
  const checked = (): Values | undefined => {
    const { values, messages, complaint } = checkForm(declaration, about, form.all());
    form.sayAll(messages);
    const wrong = complaint?.field ?? Object.keys(messages)[0];
    if (complaint) complain(complaint, wrong);
    bringIntoView(wrong);
    return complaint || wrong !== undefined ? undefined : (values as unknown as Values);
  };

  const press = async () => {
    // The button shows that it works only after the next drawing: a quick second tap comes before that.
    if (pressed.current) return;
    const values = mode === 'approve' ? undefined : checked();
    if (mode !== 'approve' && !values) return;
    pressed.current = true;
    setBusy(true);
    const free = () => {
      if (closed.current) return;
      pressed.current = false;
      setBusy(false);
      draft.keep();
    };
    try {
      const editor = { whenKept: draft.forget, hasClosed: () => closed.current };
      const outcome = await (values ? onSubmit(values, editor) : onDecide?.(decision));
      if (!outcome || outcome.state === 'refused') {
        free();
        if (outcome) AppOkAlert(outcome.message);
        return;
      }
      // She has left the form in the meantime.
      if (closed.current) return showToast(outcome.message);
      // It stays busy until the screen closes: a press now would save a second record.
      draft.forget();
      AppOkAlert(outcome.message, () => onDone(outcome));
    } catch (error) {
      console.error(error);
      free();
      AppOkAlert(t('That did not work. What you typed is still here: please try again.'));
    }
  };

  return (
    <FormContext value={context}>
      <LeaveGuard active={draft.changed && !busy} onLeave={draft.forget} backKey={props.onBackKey} />
      <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" style={styles.screen}>
        <View ref={content} style={styles.content}>
          {children}
          <View style={styles.card} pointerEvents={busy ? 'none' : 'auto'}>
            {drawn.map((field, place) => (
              <FormField key={'name' in field ? field.name : place} field={field} />
            ))}
            {mode === 'approve' ? <DecisionBlock decision={decision} onChange={setDecision} /> : null}
          </View>
          {mode === 'view' ? null : (
            <AppButton title={t(buttonText[mode])} busy={busy} onPress={press} style={styles.button} />
          )}
        </View>
      </ScrollView>
    </FormContext>
  );
}

const buttonText = { new: 'Save', edit: 'Update', approve: 'Submit' } as const;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, gap: space.m },
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: space.m,
    padding: space.m,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  button: { marginBottom: space.xl },
});
