import { useRef, useState, type ReactNode } from 'react';

import { text, useLanguage } from '@/base/texts';
import { Sheet } from '@/components/frames/Sheet';
import { useActing } from '@/records/acting';
import { decide } from '@/records/decide';
import type { RecordKind, DecisionRules } from '@/records/kinds';
import type { Editor, Outcome } from '@/records/save';

import { Form, type FormProps } from './Form';
import { askToLeave } from './LeaveGuard';
import { useLateDecision } from './deciding';
import type { FormDeclaration, FormMode } from './declaration';

interface Dialog {
  title: string;
  /** Called when she gives the dialog up, and when its values went through. */
  onClose: () => void;
  /** Called when the values went through, after `onClose`. */
  onDone?: (outcome: Outcome) => void;
}

type Props<Values extends object, Given> = Dialog &
  Omit<FormProps<Values, Given>, 'mode' | 'onSubmit' | 'onDone' | 'inDialog' | 'onTyped'> & {
    mode?: FormMode;
    /** Saves the values; or takes them into the screen below and gives nothing, which closes without a message. */
    onSubmit: (values: Values, editor: Editor) => Promise<Outcome> | void;
  };

const taken: Outcome = { state: 'kept', message: '' };

/** A form over the open screen. A refusal leaves it open with what she typed. Draw it only while it is open. */
export function FormDialog<Values extends object, Given = undefined>(props: Props<Values, Given>) {
  const { title, onClose, onDone, onSubmit, mode = 'new', ...form } = props;
  const { t } = useLanguage();
  const hasTyped = useRef(false);
  // A second row can be pressed before the dialog of the first stands there. What she has begun in it stays.
  const [isBegun, begin] = useState(false);
  const start = JSON.stringify(form.start);
  const [about, setAbout] = useState(start);
  if (!isBegun && about !== start) setAbout(start);
  const giveUp = () => (hasTyped.current ? askToLeave(onClose) : onClose());
  return (
    <Sheet ownScroll title={t(title)} onClose={giveUp} tall>
      <Form
        {...form}
        key={about}
        inDialog
        onTyped={() => {
          hasTyped.current = true;
          begin(true);
        }}
        mode={mode}
        onSubmit={async (values, editor) => {
          begin(true);
          const outcome = (await onSubmit(values, editor)) ?? taken;
          // What waits on the phone is not lost when she closes the dialog.
          if (outcome.isKept) hasTyped.current = false;
          return outcome;
        }}
        onDone={(outcome) => {
          onClose();
          onDone?.(outcome);
        }}
      />
    </Sheet>
  );
}

interface DecisionProps<Rec extends object>
  extends Omit<Dialog, 'title'>, Pick<FormProps<Rec, undefined>, 'heldDecision' | 'below'> {
  title?: string;
  kind: RecordKind;
  record: Rec;
  /** The screen's own rules for the decision, over those of the kind. */
  rules?: DecisionRules<Rec>;
  /** What she decides on. */
  children?: ReactNode;
}

const noFields: FormDeclaration<object> = { name: 'decision', fields: [] };

/** Approve, Reject and the reason over a list. */
export function DecisionDialog<Rec extends object>(props: DecisionProps<Rec>) {
  const { title = text('Approval'), kind, record, rules, ...dialog } = props;
  const { roles, withoutReason } = { ...kind.decision, ...rules };
  const role = Number(useActing().user?.roleId);
  useLateDecision(kind, record, () => {
    dialog.onClose();
    dialog.onDone?.({ state: 'sent', message: '' });
  });
  return (
    <FormDialog
      {...dialog}
      title={title}
      form={noFields}
      kind={kind}
      start={record}
      given={undefined}
      mode={!roles || roles.includes(role) ? 'approve' : 'view'}
      withoutReason={withoutReason}
      onSubmit={() => {}}
      onDecide={(decision) => decide(kind, record, decision, rules)}
    />
  );
}
