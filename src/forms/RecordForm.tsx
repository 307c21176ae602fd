import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { rejectRemark } from '@/records/chain';
import { decide } from '@/records/decide';
import type { AnyRecord, RecordKind } from '@/records/kinds';
import type { Marks } from '@/records/rows';
import { saveRecord } from '@/records/save';
import { backToApproval, backToList, type FormParams } from '@/routes';
import { captalizeFirstLetter } from '@/state/labels';

import { Form } from './Form';
import { OwnerNumbers } from './OwnerNumbers';
import type { FormDeclaration, FormMode } from './declaration';

const modeOf = ({ formData, iSApprovalList, approval }: FormParams): FormMode => {
  if (!formData) return 'new';
  if (iSApprovalList) return 'view';
  return approval ? 'approve' : 'edit';
};

interface Props<Rec extends object, Given> {
  kind: RecordKind;
  title: string;
  form: FormDeclaration<Rec, Given>;
  params?: FormParams<Rec>;
  /** The values of a new record, or those with which an opened one is shown. */
  start: (opened?: Rec) => Rec;
  given: Given;
  /** Records that can only be looked at from now on. */
  isFinal?: (opened: Rec) => boolean;
  /** Leaves the screen after a save; for the list of its kind unless told. */
  onSaved?: () => void;
  /** Where the back arrow and the phone's back key lead; one step back unless told. */
  onBack?: () => void;
  onBackKey?: () => void;
  /** Stands between the place of work and the fields. */
  children?: ReactNode;
}

/** The screen of one record, which is entered here, corrected, looked at or decided on. */
export function RecordForm<Rec extends object, Given = undefined>(props: Props<Rec, Given>) {
  const { kind, title, form, params = {}, start, given, isFinal, onSaved, children } = props;
  const { t } = useLanguage();
  const record = params.formData;
  const [values] = useState(() => start(record));
  const asked = modeOf(params);
  const mode = asked === 'edit' && record && isFinal?.(record) ? 'view' : asked;
  // What a report brought straight from the server lies on the phone under its id, if it is there.
  const { rowKey, id } = (record ?? {}) as AnyRecord;
  const opened = record && { ...record, rowKey: Number(rowKey ?? id) };

  const reason = record && captalizeFirstLetter(rejectRemark(record));
  // What a supervisor wrote, and what the server said to the last attempt to send it.
  const problems = [
    reason && `${t('Reject Reason')} : ${reason}`,
    (record as AnyRecord | undefined)?.refusal,
  ];
  const problem = problems.filter(Boolean).join('\n');

  const leave = () => {
    if (mode === 'approve') backToApproval();
    else if (onSaved) onSaved();
    else if (kind.mode) backToList(kind.mode);
  };

  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(title)} onBack={props.onBack} />
      <Form
        form={form}
        start={values}
        mode={mode}
        given={given}
        opened={opened}
        onSubmit={(typed, editor) => saveRecord(kind, typed, opened as Marks | undefined, editor)}
        onDecide={(decision) => decide(kind, record ?? {}, decision)}
        onDone={leave}
        onBackKey={props.onBackKey}
      >
        <Datashow formData={record} />
        {problem && mode === 'edit' ? (
          <AppText preset="PARAGRAPH_1M_16" style={styles.problem} tx={problem} />
        ) : null}
        {children}
        <OwnerNumbers kind={kind} />
      </Form>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  problem: { marginTop: space.m, padding: space.m, color: tone.wrong, backgroundColor: tone.wrongSoft },
});
