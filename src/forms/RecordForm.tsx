import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { SecondTap } from '@/base/doubleTap';
import { useLanguage } from '@/base/texts';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { tone } from '@/components/theme/look';
import { useActing } from '@/records/acting';
import { hasSeenList } from '@/records/attempts';
import { decide } from '@/records/decide';
import type { AnyRecord, DecisionRules, RecordKind } from '@/records/kinds';
import { refreshList } from '@/records/lists';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor, type Outcome } from '@/records/save';
import { backToApproval, backToList, type FormParams } from '@/routes';

import { CameBack } from './CameBack';
import { Form, type FormProps } from './Form';
import { KeptFiles } from './KeptFiles';
import { OwnerNumbers } from './OwnerNumbers';
import { useLateDecision } from './deciding';
import type { FormDeclaration, FormMode } from './declaration';

const modeOf = ({ formData, iSApprovalList, approval }: FormParams): FormMode => {
  if (!formData) return 'new';
  if (iSApprovalList) return 'view';
  return approval ? 'approve' : 'edit';
};

type Passed = 'subject' | 'waitsFor' | 'button' | 'footer' | 'below' | 'decides' | 'leaving';

interface Props<Rec extends object, Given> extends Pick<FormProps<Rec, Given>, Passed> {
  kind: RecordKind;
  /**
   * Saves the values in place of `saveRecord`, as after asking the server something. `opened` has the key of its row.
   */
  save?: (values: Rec, editor: Editor, opened?: Listed<Rec>) => Promise<Outcome>;
  /** This screen's own rules for a decision, over those of the kind. */
  decision?: DecisionRules<Rec>;
  /** Makes what a decision saves from the typed values, where it is not just these. */
  beforeDecision?: (typed: Rec) => Rec;
  /** Leaves the screen after a decision; for the approval hub unless told. */
  onDecided?: () => void;
  title: string;
  form: FormDeclaration<Rec, Given>;
  params?: FormParams<Rec>;
  /** The values of a new record, or those with which an opened one is shown. */
  start: (opened?: Rec) => Rec;
  given: Given;
  /** Whether a record can only be looked at from now on. */
  isFinal?: (opened: Rec) => boolean;
  /** Leaves the screen after a save; for the list of its kind unless told. */
  onSaved?: (outcome: Outcome) => void;
  /** Where the back arrow and the phone's back key lead; one step back unless told. */
  onBack?: () => void;
  onBackKey?: () => void;
  /** The form names the month of a new record: the place block above it then leaves out that of today. */
  ofMonth?: boolean;
  /** Stands between the place of work and the fields. */
  children?: ReactNode;
}

/**
 * Fetches the list of a kind that the phone does not hold while she fills in a new record, unless a screen has just
 * shown it. Should the answer be lost, that list tells the older records from the new one.
 */
function useListBefore(kind: RecordKind, isNew: boolean): void {
  useEffect(() => {
    if (isNew && kind.serverOnly && kind.list && !hasSeenList(kind)) void refreshList(kind);
  }, [kind, isNew]);
}

/** The screen of one record, which is entered here, corrected, looked at or decided on. */
export function RecordForm<Rec extends object, Given = undefined>(props: Props<Rec, Given>) {
  const { kind, title, form, params = {}, start, given, isFinal, onSaved, children } = props;
  const { t } = useLanguage();
  const record = params.formData;
  const [values] = useState(() => start(record));
  const openedAs = modeOf(params);
  const { roles, withoutReason } = { ...kind.decision, ...props.decision };
  const role = Number(useActing().user?.roleId);
  const mayDecide = !roles || roles.includes(role);
  const isRead = openedAs === 'approve' ? !mayDecide : openedAs === 'edit' && record && isFinal?.(record);
  const mode = isRead ? 'view' : openedAs === 'approve' && props.decides ? 'edit' : openedAs;
  // A record straight from the server, as from a report, has no `rowKey`: the phone may hold it under its id.
  const { rowKey, id } = (record ?? {}) as AnyRecord;
  const opened = record && ({ ...record, rowKey: Number(rowKey ?? id) } as Listed<Rec>);

  useListBefore(kind, openedAs === 'new');

  const leave = (outcome: Outcome) => {
    if (openedAs === 'approve') (props.onDecided ?? backToApproval)();
    else if (onSaved) onSaved(outcome);
    else if (kind.mode) backToList(kind);
  };

  useLateDecision(kind, record, () => leave({ state: 'sent', message: '' }));

  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(title)} onBack={props.onBack} />
      <Form
        form={form}
        start={values}
        mode={mode}
        given={given}
        opened={opened}
        kind={kind}
        onSubmit={(typed, editor) =>
          props.save ? props.save(typed, editor, opened) : saveRecord(kind, typed, opened, editor)
        }
        onDecide={(decision, typed) =>
          decide(
            kind,
            record ?? values,
            decision,
            props.decision,
            typed && (props.beforeDecision?.(typed) ?? typed),
          )
        }
        decides={mayDecide && !!record && props.decides}
        withoutReason={withoutReason}
        subject={props.subject}
        waitsFor={props.waitsFor}
        button={props.button}
        footer={props.footer}
        leaving={props.leaving}
        below={props.below}
        onDone={leave}
        onBackKey={props.onBackKey}
      >
        <Datashow formData={record} withoutMonth={props.ofMonth || !!record} />
        <CameBack record={record} />
        {children}
        <OwnerNumbers kind={kind} />
        {opened?.rowKey && kind.files ? <KeptFiles kind={kind} rowKey={opened.rowKey} /> : null}
      </Form>
      {record ? <SecondTap /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
});
