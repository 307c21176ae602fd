import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';

import { subscribe } from '@/base/events';
import { t, text, useLanguage } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { RecordList } from '@/lists/RecordList';
import { isAt } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { endActing } from '@/records/acting';
import { APPROVAL_TILE, isWorker } from '@/records/chain';
import { refreshList } from '@/records/lists';
import { useHeldRecords } from '@/records/useRecords';
import { storedWorkers } from '@/records/workers';
import { goToStart, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useOnline } from '@/server/useOnline';
import { actions, store, useAppSelector, type Worker } from '@/state';

import { korvelProfile } from '../profile/kinds';

import { OfflineNotice } from './OfflineNotice';
import { KorvelSathiScreenData } from './approvalCounts';
import { getUserProfileById, PROFILE } from './openWorker';
import type { Person } from './people';

interface Row extends Person {
  /** The number of workers in her cluster: it belongs to the list, not to her. */
  totalRecords?: number;
}
const personIn = ({ totalRecords: _ofList, ...sathi }: Row): Person => sathi;

/** At these levels the supervisor may correct a profile, and always one that she has not sent yet. */
const isEditable = (sathi: Row) => sathi.sync_status === 0 || isAt([2, 4, 8, 12], sathi);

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
  // A tap on the row opens the workers like one on their count, which may not have come.
  taps: [{ open: 'view' }],
});

// The phone also holds the workers whose profiles she has opened.
const isSathi = ({ roleId }: Worker) => !isWorker(Number(roleId));

/**
 * The Korvel Sathis of a block: at once as the phone knows them, with her own corrections, then with the number of
 * workers in each one's cluster. A number that the server does not tell stays empty, and hides nobody.
 */
function useKorvelSathis() {
  const { t } = useLanguage();
  const isOnline = useOnline();
  const own = useAppSelector(({ auth }) => auth.loginData?.userCode);
  const held = useHeldRecords(korvelProfile) as readonly Person[] | undefined;
  const [counts, setCounts] = useState<ReadonlyMap<unknown, number | undefined>>(new Map());
  const [loading, during] = useLoading();

  const refresh = useCallback(
    () => void during(async () => KorvelSathiScreenData((await storedWorkers()).filter(isSathi))),
    [during],
  );
  useEffect(
    () =>
      subscribe('KS_LIST', ({ ksData }) => {
        // Where a new count did not come, the last one stays.
        const come = ksData.filter(({ totalRecords }) => totalRecords !== undefined);
        setCounts(
          (known) =>
            new Map([
              ...known,
              ...come.map(({ userCode, totalRecords }) => [userCode, totalRecords] as const),
            ]),
        );
      }),
    [],
  );
  useFocusEffect(refresh);
  // The answer to a save does not tell the level of a profile,
  // and the app may have ended before the list came that does.
  const isUntold = !!held?.some((one) => isSathi(one) && one.userCode !== own && !one.approvedLevelId);
  useEffect(() => {
    if (isUntold && isOnline) void refreshList(korvelProfile);
  }, [isUntold, isOnline]);
  const records = useMemo(
    () =>
      (held ?? [])
        .filter((one) => one.userCode && one.userCode !== own && isSathi(one))
        .sort(
          (one, other) => Number(one.sync_status) - Number(other.sync_status) || one.rowKey! - other.rowKey!,
        )
        .map((one): Row => ({ ...one, totalRecords: counts.get(one.userCode) })),
    [held, own, counts],
  );
  const problem = isOnline === false ? t('No Internet Connection') : undefined;
  return { records, loading: loading || !held, problem, refresh };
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
      store.dispatch(actions.saveKorvelSathi(personIn(sathi)));
      openScreen('KorvelListPage', { formId: approval ? APPROVAL_TILE : PROFILE, approval });
    },
    [approval],
  );
  const list = useMemo(
    () => sathis(openWorkers, (sathi) => void during(() => getUserProfileById(personIn(sathi), PROFILE))),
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
