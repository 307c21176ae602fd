import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';

import { subscribe } from '@/base/events';
import { t, text, useLanguage } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { RecordList } from '@/lists/RecordList';
import { isAt } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { endActing } from '@/records/acting';
import { KorvelSathiScreenData, type KorvelSathiCountRow } from '@/records/approvalCounts';
import { APPROVAL_TILE, isWorker } from '@/records/chain';
import { storedWorkers } from '@/records/workers';
import { goToStart, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useOnline } from '@/server/useOnline';
import { actions, store } from '@/state';

import { OfflineNotice } from './OfflineNotice';
import { getUserProfileById, PROFILE } from './openWorker';
import type { Person } from './people';

type Row = Person & KorvelSathiCountRow;

/** At these levels the supervisor may correct a profile. */
const isEditable = (sathi: Row) => isAt([2, 4, 8, 12], sathi);

const sathis = (openWorkers: (sathi: Row) => void, edit: (sathi: Row) => void): ListDeclaration<Row> => ({
  title: text('Korvel Sathi List'),
  look: 'table',
  located: true,
  unnumbered: true,
  columns: [
    { title: text('User Code'), value: 'userCode', width: 0.24 },
    { title: text('Korvel Sathi Name'), value: 'name', width: 0.3, stays: true },
    { title: text('Korvel Count'), value: 'totalRecords', press: openWorkers, width: 0.18 },
    {
      title: text('Action'),
      value: (sathi, { levelText }) => (isEditable(sathi) ? t('Edit') : levelText(sathi.approvedLevelId)),
      press: edit,
      canPress: isEditable,
      width: 0.24,
    },
    {
      title: text('Approved Level'),
      value: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId),
    },
  ],
  // The row does what its count does, so that a count which has not come hides no worker.
  taps: [{ open: 'view' }],
});

/** Takes the newer rows, and keeps the known counts for rows that came without them. */
const over = (known: readonly Row[] = [], newer: readonly Row[]): readonly Row[] =>
  newer.map((row) => ({ ...known.find(({ id }) => id === row.id), ...row }));

/**
 * The Korvel Sathis of a block: at once as the phone knows them, then with the number of workers in each
 * one's cluster. What the server does not tell leaves its place empty, and hides nobody.
 */
function useKorvelSathis() {
  const { t } = useLanguage();
  const isOnline = useOnline();
  const [rows, setRows] = useState<readonly Row[]>();
  const [loading, during] = useLoading();

  const refresh = useCallback(
    () =>
      void during(async () => {
        // The phone also holds the workers whose profiles she has opened.
        const people = (await storedWorkers()).filter(({ roleId }) => !isWorker(Number(roleId)));
        setRows((known) => over(known, people as readonly Row[]));
        await KorvelSathiScreenData(people);
      }),
    [during],
  );
  useEffect(
    () => subscribe('KS_LIST', ({ ksData }) => setRows((known) => over(known, ksData as readonly Row[]))),
    [],
  );
  useFocusEffect(refresh);
  const problem = isOnline === false ? t('No Internet Connection') : undefined;
  return { records: rows ?? [], loading: loading || !rows, problem, refresh };
}

/** A block supervisor finds her Korvel Sathis here, and through them their workers. */
export function KorvelSathiListPage({ route }: ScreenProps<'KorvelSathiListPage'>) {
  const { approval = false } = route.params;
  const source = useKorvelSathis();
  const [loading, during] = useLoading();
  useFocusEffect(useCallback(() => endActing(), []));
  useBackQuestion();

  const openWorkers = useCallback(
    (sathi: Row) => {
      store.dispatch(actions.saveKorvelSathi(sathi));
      openScreen('KorvelListPage', { formId: approval ? APPROVAL_TILE : PROFILE, approval });
    },
    [approval],
  );
  const list = useMemo(
    () => sathis(openWorkers, (sathi) => void during(() => getUserProfileById(sathi, PROFILE))),
    [openWorkers, during],
  );
  return (
    <>
      <RecordList list={list} source={source} onOpen={openWorkers} onBack={goToStart} />
      <Loader loading={loading} />
      <OfflineNotice />
    </>
  );
}
