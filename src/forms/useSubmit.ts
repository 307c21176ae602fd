import { NavigationContext } from '@react-navigation/native';
import { use, useLayoutEffect, useRef, useState, type RefObject } from 'react';

import { AppOkAlert, isAlertDue } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import type { Decision } from '@/records/decide';
import { openEditor, type Editor, type Outcome } from '@/records/save';
import { useStillHere } from '@/routes/useStillHere';

import { withoutHiddenFiles, type AnyForm, type Surroundings } from './check';
import type { Complaint } from './declaration';
import type { OpenForm } from './openForm';
import type { useChecks } from './useChecks';
import type { useDraft } from './useDraft';

/** What becomes of the values and of the decision. */
export interface Submitting<Values extends object> {
  /** As a rule `(values, editor) => saveRecord(kind, values, opened, editor)`. Only a decision needs none. */
  onSubmit?: (values: Values, editor: Editor) => Promise<Outcome>;
  /** As a rule `(decision) => decide(kind, opened, decision)`. Gives nothing where she took it back. */
  onDecide?: (decision: Decision, values?: Values) => Promise<Outcome | undefined>;
  /**
   * Approve and Reject also stand in a form that she can change. Once she has chosen one of them, the button decides,
   * and `onDecide` gets the values. What is checked before that:
   * - `true`: all, as at a save. An empty field that is required stops the decision.
   * - `unchecked`: nothing, since the decision does not save them. Where she has changed some, she is asked first.
   * - `changes`: what she has changed, since the decision saves that first, as on a profile.
   *
   * With the last two, "Cancel" at a question also takes her choice back.
   */
  decides?: boolean | 'unchecked' | 'changes';
  withoutReason?: boolean;
  /** The user has read that the record was saved or decided: the screen can close. */
  onDone: (outcome: Outcome) => void;
}

interface Parts {
  form: OpenForm;
  declaration: AnyForm;
  about: Surroundings;
  decision: Decision;
  setDecision: (decision: Decision) => void;
  setBusy: (busy: boolean) => void;
  /** Keeps the reason for a decision, for when she has read the record again; or forgets it. */
  holdReason: (isHeld: boolean) => void;
  /** Notes whether the phone has what she has saved. */
  setKept: (isKept: boolean) => void;
  draft: ReturnType<typeof useDraft>;
  checks: ReturnType<typeof useChecks>;
  /** Whether the form has left the screen. */
  closed: RefObject<boolean>;
  /** Folds the sections of the form. */
  fold?: () => void;
}

/** What she reads where her decision would close the form, and send nothing of what she has typed. */
const unsaved = text(
  'What you have changed here is not saved with your decision. To save it, leave out "Approve" and "Reject" first.',
);

/** The press on a form's button: checks, asks, then saves the record or decides on it. */
export function useSubmit<Values extends object>(props: Submitting<Values>, parts: Parts) {
  const { onSubmit, onDecide, onDone, decides } = props;
  const { form, declaration, about, decision, setDecision, setBusy, setKept, draft, checks, closed } = parts;
  const { t } = useLanguage();
  const navigation = use(NavigationContext);
  const ifStillHere = useStillHere();
  const pressed = useRef(false);
  const [opened] = useState(() => openEditor(() => closed.current));
  const editor = useRef<Editor>(opened);
  const decidesOnly = about.mode === 'approve';
  const isUnchecked = typeof decides === 'string' && !!decision.choice;

  /** The values that go out, and what she is asked before. Nothing where something stands in the way. */
  const prepared = (): { values?: Values; questions?: readonly Complaint[] } | undefined => {
    // Nobody approves what she has not seen.
    const approves = decision.choice === 'approve' && (decidesOnly || isUnchecked);
    if (approves && checks.isHeld(t('This cannot be approved until all of it has come from the server.')))
      return undefined;
    if (decidesOnly) return {};
    const asTyped = () =>
      withoutHiddenFiles(declaration.fields, { ...about, values: form.all(), index: -1 }) as Values;
    if (isUnchecked && decides !== 'changes') {
      const agree = decision.choice === 'approve' ? text('Approve') : text('Reject');
      return { values: asTyped(), questions: draft.changed ? [{ how: 'ask', agree, texts: [unsaved] }] : [] };
    }
    const verdict = checks.checked(isUnchecked ? 'changes' : undefined);
    if (!verdict) return undefined;
    return { values: isUnchecked ? asTyped() : (verdict.values as Values), questions: verdict.questions };
  };

  const send = (values?: Values) => {
    if (!values) return onDecide?.(decision);
    return decides && decision.choice ? onDecide?.(decision, values) : onSubmit?.(values, editor.current);
  };

  /** Gives the form back to her. */
  const free = () => {
    if (closed.current) return;
    pressed.current = false;
    setBusy(false);
  };
  const takeBack = () => {
    free();
    if (isUnchecked && !closed.current) setDecision({ reason: decision.reason });
  };

  const finish = (outcome: Outcome, isKept: boolean) => {
    // The draft goes even where she has left the form meanwhile: it would be offered as a second record.
    if (outcome.staysInDraft) draft.hold();
    else if (!isKept) draft.forget();
    setKept(false);
    parts.holdReason(!!outcome.staysInDraft);
    const leave = ifStillHere(() => onDone(outcome));
    const { called, message } = outcome;
    const overAnother = called && !message.includes(called) ? `${called}\n${message}` : message;
    if (closed.current) {
      outcome.ifLeft?.();
      return showToast(overAnother);
    }
    // The phone's back key leads home, and leaves the form where it was.
    if (navigation?.isFocused() === false) {
      showToast(overAnother);
      return leave();
    }
    // The form stays busy until the screen closes: a press now would save a second record.
    if (message) AppOkAlert(message, leave);
    else leave();
  };

  const press = async () => {
    // The button shows that it works only after the next drawing: a quick second tap comes before that.
    if (pressed.current || isAlertDue()) return;
    const ready = prepared();
    // She may have other work to do before it can be saved. What is only on its way keeps her here.
    if (!ready && !decidesOnly && form.isStuck()) draft.hold();
    if (!ready) return;
    parts.fold?.();
    pressed.current = true;
    setBusy(true);
    setKept(false);
    try {
      let isKept = false;
      editor.current.whenKept = () => {
        isKept = true;
        setKept(true);
        draft.forget();
      };
      editor.current.begun = form.begun;
      editor.current.stood = form.stood;
      editor.current.brought = form.brought;
      const { questions } = ready;
      if ((questions || form.verifying.size > 0) && !(await checks.confirmed(questions))) return takeBack();
      const outcome = await send(ready.values);
      if (outcome && outcome.state !== 'refused') return finish(outcome, isKept);
      if (outcome) free();
      else takeBack();
      // Who has left the form just before its answer came finds there what she had typed.
      if (outcome ? !outcome.isKept : !closed.current) draft.keep();
      if (outcome?.staysInDraft) draft.hold();
      // It leads out of this form: where she has left that, it would close what she does by then.
      if (outcome) AppOkAlert(outcome.message, closed.current ? undefined : ifStillHere(outcome.afterRead));
    } catch (error) {
      console.error(error);
      free();
      if (!closed.current) draft.keep();
      AppOkAlert(t('That did not work. What you typed is still here: please try again.'));
    }
  };

  useLayoutEffect(() => form.submitsBy(press));
  return press;
}
