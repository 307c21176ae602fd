import { useEffect, useEffectEvent, useLayoutEffect, useMemo, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { ReadingContext } from '@/components/fields/ReadLine';
import { space, tone } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import { lookAhead, type Decision } from '@/records/decide';
import type { RecordKind } from '@/records/kinds';
import { isUrban } from '@/records/places';
import type { QueryAnswer } from '@/records/useServerQuery';

import { DecisionBlock } from './DecisionBlock';
import { LeaveGuard } from './LeaveGuard';
import { FieldCard, Pages } from './Pages';
import { Sections } from './Sections';
import { StillSending } from './StillSending';
import type { AnyForm, AnyValues } from './check';
import type { FormDeclaration, FormMode } from './declaration';
import { draftKey, formerDraftKeys, type OpenedRow } from './draft';
import { useSame } from './drawing';
import { pagesOf, type AnyPage } from './layout';
import { OpenForm, top } from './openForm';
import { useChecks } from './useChecks';
import { useDecisionPlace } from './useDecisionPlace';
import { useDraft } from './useDraft';
import { FormContext, PlaceContext, useSituation } from './useFormHand';
import { useOpenPages } from './useOpenPages';
import { useSubmit, type Submitting } from './useSubmit';
import { Awaited } from './waiting';

export interface FormProps<Values extends object, Given> extends Submitting<Values> {
  form: FormDeclaration<Values, Given>;
  /** The values when the form opens. Later changes of them are not seen. */
  start: Values;
  mode: FormMode;
  given: Given;
  /** The listed record that is open; without it, the record is new. */
  opened?: OpenedRow;
  /** The kind of the record: its draft is found, and laid over it, also where the record has changed since. */
  kind?: RecordKind;
  /** The screen holds Approve, Reject and the reason, where they outlast the form: its `useState`. */
  heldDecision?: readonly [Decision, (decision: Decision) => void];
  /** The child or month that a new record is begun for: one's draft is never offered for another. */
  subject?: string | number;
  /** An answer of the server that must be there before the form is saved. */
  waitsFor?: QueryAnswer<unknown>;
  /** The text of the form's button, where that is not "Save" or "Update". For a decision it is always "Submit". */
  button?: string;
  /** What stays in view under the fields, as a total. It can use `useFormHand`. */
  footer?: ReactNode;
  /** What follows the form's button and scrolls with it: in view it would cover the button on a small phone. */
  below?: ReactNode;
  /** A form in a dialog has no draft and does not guard the screen: see `FormDialog`. */
  inDialog?: boolean;
  /** Called in a dialog when she has changed something. */
  onTyped?: () => void;
  /** The question before she leaves the form with changes, translated, where not all that she typed is lost then. */
  leaving?: (values: Values) => string | undefined;
  /** Where the phone's back key leads, as `goHome`; one step back unless told. */
  onBackKey?: () => void;
  /** What stands above the fields and scrolls with them. */
  children?: ReactNode;
}

/** The values of an open form with what surrounds them, for the fields that are drawn in it. */
function useOpened<Values extends object, Given>(props: FormProps<Values, Given>, busy: boolean) {
  const { mode } = props;
  const { user, userCode } = useActing();
  const role = user?.roleId ?? 0;
  const urban = isUrban(user);
  // Lists are frozen during the save: the saved record changes them, and the form would show the next visit's number.
  const given = useSame(props.given, busy);
  const about = useMemo(() => ({ mode, role, urban, given }), [mode, role, urban, given]);
  const name = [props.form.name, props.subject].filter((part) => part !== undefined).join('/');
  const key =
    isChangeable(mode) && !props.inDialog
      ? draftKey(name, `${user?.userCode}/${userCode}`, props.opened?.rowKey, props.opened?.sync_status === 0)
      : undefined;
  const [form] = useState(() => {
    const { kind, form: declared, subject, opened } = props;
    const formerKeys = kind && (() => formerDraftKeys(kind, declared.name, subject?.toString(), opened));
    return new OpenForm(props.start as unknown as AnyValues, about, key, formerKeys);
  });
  useLayoutEffect(() => form.surround(about), [form, about]);
  const tellTyped = useEffectEvent(() => props.onTyped?.());
  useEffect(() => (props.inDialog ? form.whenTyped(() => tellTyped()) : undefined), [form, props.inDialog]);
  return { context: useMemo(() => ({ form, about }), [form, about]), key };
}

/** Reasons that did not go out, since their record has to be read again first. */
const heldReasons = new Map<string, string>();

/** The choice between Approve and Reject, with its reason. */
function useDecision<Values extends object, Given>(props: FormProps<Values, Given>) {
  const { heldDecision, onTyped, kind, form, start } = props;
  // Another supervisor may sign in on the same phone: what she reads there would go out as her own words.
  const { user } = useActing();
  const subject = [user?.userCode, kind?.entity, form.name, (start as { id?: unknown }).id].join('/');
  const own = useState<Decision>(() => ({ reason: heldReasons.get(subject) ?? '' }));
  const [decision, setDecision] = heldDecision ?? own;
  const takeHeld = useEffectEvent(() => {
    const reason = heldReasons.get(subject);
    if (reason && !decision.reason) setDecision({ ...decision, reason });
  });
  // A decision that the screen keeps itself begins without the words.
  useEffect(() => takeHeld(), []);
  const change = (changed: Decision) => {
    setDecision(changed);
    if (kind && changed.choice && changed.choice !== decision.choice) lookAhead(kind, start);
    if (changed.reason && !heldDecision) onTyped?.();
  };
  const holdReason = (isHeld: boolean) =>
    isHeld ? heldReasons.set(subject, decision.reason) : heldReasons.delete(subject);
  return { decision, setDecision, change, holdReason };
}

export function Form<Values extends object, Given = undefined>(props: FormProps<Values, Given>) {
  const { mode, children } = props;
  const declaration = props.form as unknown as AnyForm;
  const { t } = useLanguage();
  const [busy, setBusy] = useState(false);
  const [isKept, setKept] = useState(false);
  const { context, key } = useOpened(props, busy);
  const { form, about } = context;
  const { head, pages } = useMemo(() => pagesOf(declaration.fields), [declaration.fields]);
  const { scroll, content, closed, folds, page, turnTo, unfolded, setUnfolded, bringIntoView } = useOpenPages(
    form,
    pages,
    declaration.pagesAs,
  );
  const draft = useDraft(form, declaration.fields, key, props.kind);
  const { decision, setDecision, change, holdReason } = useDecision(props);
  const checks = useChecks(form, declaration, about, { bringIntoView, closed });
  const fold = folds ? () => setUnfolded([]) : undefined;
  const parts = {
    form,
    declaration,
    about,
    decision,
    setDecision,
    setBusy,
    draft,
    checks,
    closed,
    fold,
    setKept,
    holdReason,
  };
  const press = useSubmit(props, parts);
  // A step asks no questions when she leaves it: the save asks them all.
  const mayLeave = async (step: AnyPage) => !!checks.checked(step) && checks.confirmed();

  const place = useDecisionPlace();
  const deciding =
    mode === 'approve' || (isChangeable(mode) && props.decides) ? (
      <DecisionBlock
        decision={decision}
        onChange={change}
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

  return (
    <FormContext value={context}>
      {/* A dialog may open from a row of another form: its fields do not stand in that row. */}
      <PlaceContext value={top}>
        {props.inDialog ? null : (
          <LeaveGuard
            active={draft.isAtRisk && !busy}
            onLeave={draft.forget}
            asks={() => props.leaving?.(form.all() as Values)}
            backKey={props.onBackKey}
          />
        )}

        <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" style={styles.screen}>
          <ReadingContext value={!isChangeable(mode)}>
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
                  mayLeave={isChangeable(mode) && declaration.pagesAs === 'steps' ? mayLeave : undefined}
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
        {busy && isKept ? <StillSending /> : null}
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

const isChangeable = (mode: FormMode) => mode === 'new' || mode === 'edit';

const buttonText = { new: 'Save', edit: 'Update', approve: 'Submit' } as const;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, gap: space.m },
  button: { marginBottom: space.xl },
  footer: { paddingHorizontal: space.m, backgroundColor: tone.surface },
  staying: { marginVertical: space.s },
});
