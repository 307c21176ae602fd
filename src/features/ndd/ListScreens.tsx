import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { question } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader } from '@/components/frames/Loader';
import { sameId } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { useListSituation, type RecordListProps } from '@/lists/RecordList';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { RowAction } from '@/lists/RowTools';
import { ButtonTable } from '@/lists/buttonTables';
import type { Tap } from '@/lists/declaration';
import { followTaps } from '@/lists/taps';
import { isHeldBack, type OnItsWay } from '@/lists/useWaitingRows';
import { ofUser } from '@/records/acting';
import { useAsTheyStand } from '@/records/asTheyStand';
import { isFromHub } from '@/records/chain';
import { useReportLink } from '@/records/openReport';
import type { ServerQuery } from '@/records/queries';
import { problemAmong, sourceOf } from '@/records/useRecords';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goHome, openScreen, paramsOfWaiting, type ScreenProps } from '@/routes';
import { api, dataOf, isOk } from '@/server/api';

import { nddRecord } from './kinds';
import { editTaps, followUpTable, followUpTableTaps, followUpTaps, sessionTable } from './lists';
import { ownRecords, rejectedRows, sessionRows } from './lookups';
import { nddMode } from './modes';
import type { Stored } from './record';

const none: readonly Stored[] = [];

const isRecord = ({ isObjectData }: Stored) => !isObjectData;

/** The server takes one record for each session: while that waits, her session leads to it. */
const waitingRecords: OnItsWay<Stored> = {
  kind: nddRecord,
  isOf: (record, row) =>
    sameId(record.fnYearId, row.fnYearId) &&
    sameId(record.monthId, row.monthId) &&
    !(isRecord(row) && isHeldBack(record)),
};

/** The rows that the hub handed over, or else the server's. `opens` makes a row's button open a form. */
function useRows(
  { formId, formData, approval = false, isNotKorvel }: RecordsParams,
  own: ServerQuery<readonly Stored[]>,
) {
  const isHanded = isFromHub(nddMode, formId);
  const listed = useServerList(!isHanded && own);
  const at = useListSituation(approval);
  const opens =
    (form: 'NDDRegistrationPage' | 'NDDFollowUPUpDatePage', taps: readonly Tap<Stored>[]) =>
    (row: Stored, waiting?: object) => {
      const opened = waiting ? paramsOfWaiting(nddRecord, waiting) : { formData: row };
      followTaps(taps, row, at, () => openScreen(form, { ...opened, approval, isNotKorvel }));
    };
  const handed = useAsTheyStand(nddMode, (isHanded && formData ? formData : none) as readonly Stored[]);
  return { source: isHanded ? sourceOf(handed) : listed, isHanded, opens };
}

type Source = RecordListProps<Stored>['source'];

/** Adds the records that were rejected after their session had ended: nowhere else could she correct them. */
function useRejectedToo(open: Source, isWanted: boolean): Source {
  const rejected = useServerList(isWanted && rejectedRows());
  const records = useMemo(() => {
    const isListed = ({ id }: Stored) => open.records.some((one) => sameId(one.id, id));
    return [...rejected.records.filter((one) => !isListed(one)), ...open.records];
  }, [open.records, rejected.records]);
  const refresh = () => {
    open.refresh?.();
    rejected.refresh();
  };
  const renew = () => {
    const coming = [open.renew?.(), rejected.renew?.()].filter((one) => !!one);
    return coming.length > 0 ? Promise.all(coming) : undefined;
  };
  return {
    records,
    loading: open.loading || rejected.loading,
    ...problemAmong(open, rejected),
    refresh,
    renew,
  };
}

/** The hub has picked what waits for her: the server need not say so once more. */
const toDecide = ({ formData, ...params }: RecordsParams): RecordsParams => ({
  ...params,
  formData: (formData as readonly Stored[] | undefined)?.map((one) => ({
    ...one,
    isApproval: one.isApproval ?? true,
  })),
});

async function reportOf(id: number) {
  const reply = await api.user.getNDDJasperReport(id, ofUser());
  const hasLink = isOk(reply) && dataOf(reply)?.downloadPath;
  return hasLink ? reply : { status: 'EXPECTATION_FAILED', message: t('Failed to fetch download link.') };
}

/** What the worker can enter or correct, or her records that wait for a decision. */
export function NDDListFormPage({ route: { params = {} } }: ScreenProps<'NDDListFormPage'>) {
  const { approval, isNotKorvel } = params;
  const { source: open, isHanded, opens } = useRows(params, sessionRows());
  const source = useRejectedToo(open, !isHanded);
  const { busy, openReport } = useReportLink();
  const download = ({ id }: Stored) =>
    id &&
    question(t('Cancel'), t('Download'))(
      t('Do you want to download this file?'),
      () => void openReport(() => reportOf(id)),
      undefined,
      t('Download Confirmation'),
    );
  const actions: RowAction<Stored>[] = [
    {
      icon: 'user-plus',
      name: text('Add NDD'),
      show: (row) => !isRecord(row),
      press: (addItem) => openScreen('NDDRegistrationPage', { approval, isNotKorvel, addItem }),
    },
    { icon: 'edit', name: text('Edit NDD'), show: isRecord, press: opens('NDDRegistrationPage', editTaps) },
    {
      icon: 'save',
      name: text('Follow-UP NDD'),
      show: (row) => isRecord(row) && !approval,
      press: opens('NDDFollowUPUpDatePage', followUpTaps),
      // Its doses have a day of their own, also where a correction of the session still waits.
      besides: true,
    },
    { icon: 'download', name: text('Download NDD'), show: isRecord, press: download, besides: true },
  ];
  return (
    <>
      <ButtonTable
        list={sessionTable}
        onItsWay={waitingRecords}
        source={source}
        handed={approval && isHanded ? source.records : undefined}
        actions={actions}
        // Sessions that have ended stand only there, and so does the document of a follow-up for whoever decides on it.
        footer={
          <AppButton
            title={t('NDD Follow-UP')}
            kind="quiet"
            icon="list"
            onPress={() => openScreen('NDDFollowUPPage', approval ? toDecide(params) : params)}
            style={styles.followUps}
          />
        }
        onBack={approval ? backToApproval : goHome}
      />
      <Loader loading={busy} />
    </>
  );
}

/** The records of all sessions that have children, the last first. */
export function NDDFollowUPPage({ route: { params = {} } }: ScreenProps<'NDDFollowUPPage'>) {
  const { source, isHanded, opens } = useRows(params, ownRecords());
  const records = useMemo(
    () => source.records.filter(({ nddDetails }) => nddDetails?.length).reverse(),
    [source.records],
  );
  const actions: RowAction<Stored>[] = [
    {
      icon: 'edit',
      name: text('Follow-UP NDD'),
      press: opens('NDDFollowUPUpDatePage', followUpTableTaps),
      besides: true,
    },
  ];
  return (
    <ButtonTable
      list={followUpTable}
      onItsWay={waitingRecords}
      source={{ ...source, records }}
      handed={params.approval && isHanded ? records : undefined}
      actions={actions}
      onBack={params.approval ? undefined : goHome}
    />
  );
}

const styles = StyleSheet.create({ followUps: { margin: space.xs } });
