import { useMemo, useState, type ReactNode } from 'react';

import { text, useLanguage } from '@/base/texts';
import { ReadingSheet } from '@/components/frames/ReadingSheet';
import { CameBack } from '@/forms/CameBack';
import { DecisionDialog } from '@/forms/FormDialog';
import { useAsTheyStand } from '@/records/asTheyStand';
import type { AnyRecord, RecordKind, DecisionRules } from '@/records/kinds';
import { noRecords } from '@/records/useRecords';
import { backToApproval } from '@/routes';
import { isTurnedDown } from '@/server/api';

import { RecordList } from './RecordList';
import type { RecordsParams } from './RecordsScreen';
import type { RowAction } from './RowTools';
import type { ListDeclaration, ListedRecord } from './declaration';

type PopUp = 'view' | 'decide';

interface Props<Row extends ListedRecord> {
  kind: RecordKind;
  list: ListDeclaration<Row>;
  params?: RecordsParams;
  /** The buttons of a row, in their order. */
  buttons: readonly PopUp[];
  /** The title over what "View" shows. */
  infoTitle: string;
  info: (record: Row) => ReactNode;
  /** What she reads of the record above Approve and Reject. */
  summary: (record: Row) => ReactNode;
  /** What she is told after a decision, in place of the app's own words. */
  success?: DecisionRules<Row>['success'];
}

const looks = {
  view: { icon: 'eye', name: text('View') },
  decide: { icon: 'check-circle', name: text('Approve/Reject') },
} as const;

/** A request without a family member, and no notification. A decision that is turned down leaves the list, too. */
const fromList: DecisionRules<object> = {
  keys: ({ regNo, hashCode }: AnyRecord) => ({ regNo: regNo ?? undefined, hashCode: hashCode || null }),
  notice: () => null,
  afterRefusal(reply) {
    if (isTurnedDown(reply)) backToApproval();
  },
};

const none: readonly never[] = [];
const opensNothing = () => {};

/** The records that the hub handed over. They are read and decided on in pop-ups, without their form. */
export function ApprovalList<Row extends ListedRecord>(props: Props<Row>) {
  const { kind, list, params, buttons, infoTitle, info, summary, success } = props;
  const { t } = useLanguage();
  const [open, setOpen] = useState<{ popUp: PopUp; record: Row }>();
  const close = () => setOpen(undefined);
  const handed = useAsTheyStand(kind.mode, (params?.formData ?? none) as readonly Row[]);
  const actions = useMemo(
    () =>
      buttons.map((popUp): RowAction<Row> => ({
        ...looks[popUp],
        press: (record) => setOpen({ popUp, record }),
      })),
    [buttons],
  );
  return (
    <>
      <RecordList
        list={list}
        source={noRecords}
        handed={handed}
        onItsWay={{ kind }}
        actions={actions}
        emptyText=""
        onOpen={opensNothing}
        onBack={backToApproval}
      />
      {open?.popUp === 'view' ? (
        <ReadingSheet title={t(infoTitle)} onClose={close}>
          <CameBack record={open.record} />
          {info(open.record)}
        </ReadingSheet>
      ) : null}
      {open?.popUp === 'decide' ? (
        <DecisionDialog
          kind={kind}
          record={open.record}
          rules={{ ...fromList, success }}
          onClose={close}
          onDone={backToApproval}
        >
          {summary(open.record)}
        </DecisionDialog>
      ) : null}
    </>
  );
}
