import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { AppOkAlert, question } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { ReadingContext } from '@/components/fields/ReadLine';
import { space, tone } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import type { Answer } from '@/records/asking';
import type { Decision } from '@/records/decide';
import { isUrban } from '@/records/places';
import type { Editor, Outcome } from '@/records/save';

import { DecisionBlock } from './DecisionBlock';
import { LeaveGuard } from './LeaveGuard';
import { FieldCard, Pages } from './Pages';
import { Sections } from './Sections';
import { checkForm, isShown, withoutHiddenFiles, type AnyForm, type AnyValues } from './check';
import type { Complaint, FormDeclaration, FormMode } from './declaration';
import { draftKey } from './draft';
import { useSame } from './drawing';
import { isOnPage, pagesOf, type AnyPage } from './layout';
import { OpenForm, top } from './openForm';
import { useDecisionPlace } from './useDecisionPlace';
import { useDraft } from './useDraft';
import { FormContext, PlaceContext, useSituation } from './useFormHand';
import { Awaited } from './waiting';

export interface FormProps<Values extends object, Given> {
  form: FormDeclaration<Values, Given>;
  /** The values when the form opens. Later changes of them are not seen. */
  start: Values;
  mode: FormMode;
  given: Given;
  /** The listed record that is open; without it, the record is new. */
  opened?: { rowKey: number };
  /** Its lists of rows, each with the field that tells one row from another; their id unless told. */
  rows?: Readonly<Record<string, string | undefined>>;
  /** As a rule `(values, editor) => saveRecord(kind, values, opened, editor)`. Only a decision needs none. */
  onSubmit?: (values: Values, editor: Editor) => Promise<Outcome>;
  /** As a rule `(decision) => decide(kind, opened, decision)`. Nothing: she took it back when asked. */
  onDecide?: (decision: Decision, values?: Values) => Promise<Outcome | undefined>;
  /**
   * Approve and Reject also stand in a form that she can change. With a choice, `onDecide` gets the checked values.
   * With `unchecked` it gets them as they are, and the choice counts for that one press. So it does with `changes`, where
   * the decision saves them first: then only what she left alone is not checked.
   */
  decides?: boolean | 'unchecked' | 'changes';
  withoutReason?: boolean;
  /** The screen holds Approve, Reject and the reason, where they outlast the form: its `useState`. */
  heldDecision?: readonly [Decision, (decision: Decision) => void];
  /** The child or month that a new record is begun for: one's draft is never offered for another. */
  subject?: string | number;
  /** It cannot be saved until this answer is there. */
  waitsFor?: Answer<unknown>;
  /** The text of its button, where that is not "Save" or "Update". For a decision it is always "Submit". */
  button?: string;
  /** Stays in view under the fields, as a total. It can use `useFormHand`. */
  footer?: ReactNode;
  /** Follows the form's button, and scrolls with it: what stays in view would cover that on a small phone. */
  below?: ReactNode;
  /** It has no draft and does not guard the screen: see `FormDialog`. */
  inDialog?: boolean;
  /** Told in a dialog when she has changed something. */
  onTyped?: () => void;
  /** The user has read that it was saved or decided: the screen can close. */
  onDone: (outcome: Outcome) => void;
  /** Asked, translated, before she leaves it with changes: where not all that she typed is lost then. */
  leaving?: (values: Values) => string | undefined;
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
  const isOpen = mode === 'new' || mode === 'edit';
  const name = [declaration.name, props.subject].filter((part) => part !== undefined).join('/');
  const key =
    isOpen && !props.inDialog ? draftKey(name, `${user?.userCode}/${userCode}`, opened?.rowKey) : undefined;
  const [form] = useState(() => new OpenForm(props.start as unknown as AnyValues, about, key));
  useLayoutEffect(() => form.surround(about), [form, about]);
  const context = useMemo(() => ({ form, about }), [form, about]);

  const { head, pages } = useMemo(() => pagesOf(declaration.fields), [declaration.fields]);
  const [page, setPage] = useState(0);
  const [unfolded, setUnfolded] = useState<readonly number[]>([]);
  const folds = declaration.pagesAs === 'sections';
  const draft = useDraft(form, declaration.fields, key, props.rows);
  const tellTyped = useEffectEvent(() => props.onTyped?.());
  useEffect(() => (props.inDialog ? form.whenTyped(() => tellTyped()) : undefined), [form, props.inDialog]);
  const ownDecision = useState<Decision>({ reason: '' });
  const [decision, setDecision] = props.heldDecision ?? ownDecision;
  const changeDecision = (changed: Decision) => {
    setDecision(changed);
    if (changed.reason && !props.heldDecision) props.onTyped?.();
  };
  const pressed = useRef(false);
  const closed = useRef(false);
  const editor = useRef<Editor>({ whenKept() {}, hasClosed: () => closed.current });
  useEffect(() => {
    closed.current = false;
    return () => {
      closed.current = true;
    };
  }, []);
  const scroll = useRef<ScrollView>(null);
  const content = useRef<View>(null);

  const scrollTo = (name: string, tries = 40) => {
    const view = form.views.get(name);
    if (view && content.current) {
      view.measureLayout(content.current, (_, y) => scroll.current?.scrollTo({ y: y - space.l }));
    } else if (pages.length > 0 && tries > 0 && !closed.current) {
      // Its page is still being drawn.
      setTimeout(() => scrollTo(name, tries - 1), 50);
    }
  };

  const bringIntoView = (name: string | undefined) => {
    if (name === undefined) return;
    const home = pages.findIndex((one) => isShown(one, form.situation(top)) && isOnPage(one, name));
    if (home >= 0) setPage(home);
    if (!folds) return scrollTo(name);
    setUnfolded([home]);
    // The sections above it close first.
    setTimeout(() => scrollTo(name), 50);
  };

  const complain = ({ how, texts }: Complaint, wrong: string | undefined) => {
    const text = texts.map((one) => t(one)).join('\n');
    if (how === 'toast') showToast(text);
    // A browser goes back to the pressed button when the alert closes.
    else AppOkAlert(text, () => setTimeout(() => bringIntoView(wrong)));
  };

  const agrees = ({ texts, agree = 'OK' }: Complaint) =>
    new Promise<boolean>((answer) =>
      question(t('Cancel'), t(agree))(
        texts.map((one) => t(one)).join('\n'),
        () => answer(true),
        () => answer(false),
      ),
    );

  /** Says what is still missing of a record that cannot do without it. */
  const isHeld = (why: string) => {
    const [hold] = form.holds;
    if (hold?.problem) question(t('Cancel'), t('Try again'))(`${why}\n${hold.problem}`, hold.refresh);
    else if (hold) AppOkAlert(why);
    return !!hold;
  };

  /** The values and what to ask first, where nothing stands in the way of saving them or of leaving a step. */
  const checked = (part?: AnyPage | 'changes') => {
    if (!part && isHeld(t('This form cannot be saved until its data has come from the server.')))
      return undefined;
    const verdict = checkForm(declaration, about, form.all(), form.before(top)?.values, part);
    const { messages, complaint } = verdict;
    form.sayAll(messages);
    const wrong = complaint?.field ?? Object.keys(messages)[0];
    if (complaint) complain(complaint, wrong);
    bringIntoView(wrong);
    return complaint || wrong !== undefined ? undefined : verdict;
  };

  /** Whether the server has nothing against what she typed, and she agrees to every question. */
  const confirmed = async (questions: readonly Complaint[] = []) => {
    if ((await Promise.all(form.verifying)).includes(false)) return false;
    for (const one of questions) if (!(await agrees(one))) return false;
    return !closed.current;
  };

  // Questions wait for the save, which asks them all.
  const mayLeave = async (step: AnyPage) => !!checked(step) && confirmed();

  const asTyped = () => withoutHiddenFiles(declaration.fields, { ...about, values: form.all(), index: -1 });

  const press = async () => {
    // The button shows that it works only after the next drawing: a quick second tap comes before that.
    if (pressed.current) return;
    const isUnchecked = typeof props.decides === 'string' && !!decision.choice;
    // Nobody approves what she has not seen.
    const approves = decision.choice === 'approve' && (mode === 'approve' || isUnchecked);
    if (approves && isHeld(t('This cannot be approved until all of it has come from the server.'))) return;
    const needsCheck = mode !== 'approve' && (!isUnchecked || props.decides === 'changes');
    const verdict = needsCheck ? checked(isUnchecked ? 'changes' : undefined) : undefined;
    if (needsCheck && !verdict) return;
    const values = (isUnchecked ? asTyped() : verdict?.values) as Values | undefined;
    if (folds) setUnfolded([]);
    pressed.current = true;
    setBusy(true);
    const lacksReason = decision.choice === 'reject' && !props.withoutReason && !decision.reason.trim();
    const free = (isKept = false) => {
      if (closed.current) return;
      pressed.current = false;
      setBusy(false);
      if (isUnchecked && !lacksReason) setDecision({ reason: decision.reason });
      if (!isKept) draft.keep();
    };
    try {
      let isKept = false;
      editor.current.whenKept = () => {
        isKept = true;
        draft.forget();
      };
      const isDecided = mode === 'approve' && decision.choice && !lacksReason;
      const questions = isDecided ? declaration.beforeDecision?.(form.situation(top)) : verdict?.questions;
      if ((questions || form.verifying.size > 0) && !(await confirmed(questions))) return free();
      const outcome = await (!values
        ? onDecide?.(decision)
        : props.decides && decision.choice
          ? onDecide?.(decision, values)
          : onSubmit?.(values, editor.current));
      if (!outcome || outcome.state === 'refused') {
        free(outcome?.isKept);
        if (outcome) AppOkAlert(outcome.message, outcome.afterRead);
        return;
      }
      // Also where she has left the form in the meantime: its draft would be offered as a second record.
      if (!isKept) draft.forget();
      if (closed.current) return showToast(outcome.message);
      // It stays busy until the screen closes: a press now would save a second record.
      if (outcome.message) AppOkAlert(outcome.message, () => onDone(outcome));
      else onDone(outcome);
    } catch (error) {
      console.error(error);
      free();
      AppOkAlert(t('That did not work. What you typed is still here: please try again.'));
    }
  };

  useLayoutEffect(() => form.submitsBy(press));

  const place = useDecisionPlace();
  const deciding =
    mode === 'approve' || (isOpen && props.decides) ? (
      <DecisionBlock
        decision={decision}
        onChange={changeDecision}
        withoutReason={props.withoutReason}
        isNarrow={place.isNarrow}
        onReason={place.onReason}
      />
    ) : null;
  const button =
    mode === 'view' ? null : (
      <While holds={declaration.showButton}>
        <AppButton
          title={t(
            decision.choice || mode === 'approve' ? buttonText.approve : (props.button ?? buttonText[mode]),
          )}
          busy={busy}
          onPress={press}
          style={folds || deciding ? styles.staying : styles.button}
        />
      </While>
    );
  // However long the record is, she decides on it from wherever she has read it.
  const staysInView = folds || !!deciding;
  const turnTo = (place: number) => {
    setPage(place);
    scroll.current?.scrollTo({ y: 0, animated: false });
  };

  return (
    <FormContext value={context}>
      {/* A dialog may open from a row of another form. */}
      <PlaceContext value={top}>
        {props.inDialog ? null : (
          <LeaveGuard
            active={draft.changed && !busy}
            onLeave={draft.forget}
            asks={() => props.leaving?.(form.all() as Values)}
            backKey={props.onBackKey}
          />
        )}

        <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" style={styles.screen}>
          <ReadingContext value={!isOpen}>
            <View ref={content} style={styles.content}>
              {children}
              {props.waitsFor ? <Awaited {...props.waitsFor} /> : null}
              <FieldCard fields={head} busy={busy} bare={pages.length > 0} />
              {folds ? (
                <Sections pages={pages} open={unfolded} onOpen={setUnfolded} busy={busy} />
              ) : pages.length > 0 ? (
                <Pages
                  pages={pages}
                  open={page}
                  onOpen={turnTo}
                  mayLeave={isOpen && declaration.pagesAs === 'steps' ? mayLeave : undefined}
                  inOneLine={declaration.tabsInOneLine}
                  busy={busy}
                  button={staysInView ? null : button}
                />
              ) : staysInView ? null : (
                button
              )}
              {deciding && !place.inView ? (
                <View>
                  {deciding}
                  {button}
                </View>
              ) : null}
              {props.below}
            </View>
          </ReadingContext>
        </ScrollView>
        {props.footer}
        {staysInView && (!deciding || place.inView) ? (
          <View style={styles.footer}>
            {deciding}
            {button}
          </View>
        ) : null}
      </PlaceContext>
    </FormContext>
  );
}

function While({ holds, children }: { holds: AnyForm['showButton']; children: ReactNode }) {
  const at = useSituation();
  return (holds?.(at) ?? true) ? children : null;
}

const buttonText = { new: 'Save', edit: 'Update', approve: 'Submit' } as const;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, gap: space.m },
  button: { marginBottom: space.xl },
  footer: { paddingHorizontal: space.m, backgroundColor: tone.surface },
  staying: { marginVertical: space.s },
});
