import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';

import { subscribe } from '@/base/events';
import { t, text, useLanguage } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { Datashow } from '@/components/headers/Datashow';
import { RecordList } from '@/lists/RecordList';
import type { ListDeclaration } from '@/lists/declaration';
import { endActing } from '@/records/acting';
import { KorvelSathiScreenData, type KorvelSathiCountRow } from '@/records/approvalCounts';
import { storedWorkers } from '@/records/workers';
import { goToStart, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useOnline } from '@/server/useOnline';
import { actions, store } from '@/state';

import { APPROVAL, getUserProfileById, PROFILE } from './openWorker';
import type { Person } from './people';

type Row = Person & KorvelSathiCountRow;

/** Levels at which the supervisor may correct a profile. */
const editable = [2, 4, 8, 12];

const sathis = (edit: (sathi: Row) => void): ListDeclaration<Row> => ({
  title: text('Korvel Sathi List'),
  look: 'cards',
  columns: [
    { title: text('User Code'), value: 'userCode' },
    { title: text('Korvel Sathi Name'), value: 'name' },
    { title: text('Korvel Count'), value: 'totalRecords' },
    {
      title: text('Approved Level'),
      value: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId),
    },
    {
      title: text('Action'),
      value: ({ approvedLevelId }) => (editable.includes(Number(approvedLevelId)) ? t('Edit') : undefined),
      press: edit,
    },
  ],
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
        const people = await storedWorkers();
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
      openScreen('KorvelListPage', { formId: approval ? APPROVAL : PROFILE, approval });
    },
    [approval],
  );
  const list = useMemo(
    () => sathis((sathi) => void during(() => getUserProfileById(sathi, PROFILE))),
    [during],
  );
  return (
    <>
      <RecordList list={list} source={source} onOpen={openWorkers} onBack={goToStart}>
        <Datashow />
      </RecordList>
      <Loader loading={loading} />
    </>
  );
}
