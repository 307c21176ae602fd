import { useMemo } from 'react';

import { RecordsScreen, type RecordsParams } from '@/lists/RecordsScreen';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { useActing } from '@/records/acting';
import { isFromHub, APPROVAL_TILE, isWorker } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { goHome, goToStart, returnTo, type ScreenProps } from '@/routes';

import { backToMtc } from './BirthRegistrationScreen';
import { birth, death } from './kinds';
import { birthCards, birthTables, cardsFor, deathCards, deathReport, deathTables } from './lists';

interface Props<Row extends ListedRecord> {
  kind: RecordKind<Row>;
  list: ListDeclaration<Row>;
  params?: RecordsParams;
  onBack?: () => void;
}

const Tables = <Row extends ListedRecord>(props: Props<Row>) => (
  <RecordsScreen {...props} onBack={props.params?.approval ? undefined : goToStart} />
);

export const ChildBirthRegistrationsModuleListScreen = ({
  route,
}: ScreenProps<'ChildBirthRegistrationsModuleListScreen'>) => (
  <Tables kind={birth} list={birthTables} params={route.params} />
);

export const DeathModuleListScreen = ({ route }: ScreenProps<'DeathModuleListScreen'>) => (
  <Tables kind={death} list={deathTables} params={route.params} />
);

export const DeathModuleReportListContainer = ({ route }: ScreenProps<'DeathModuleReportListContainer'>) => (
  <RecordsScreen kind={death} list={deathReport} params={route.params} report={{ byDate: 'deathDate' }} />
);

function Cards<Row extends ListedRecord>({ kind, list, params, onBack }: Props<Row>) {
  const formId = params?.formId;
  const cards = useMemo(() => cardsFor(list, formId), [list, formId]);
  const approval = params?.approval || isFromHub(kind.mode, formId);
  return (
    <RecordsScreen kind={kind} list={cards} params={{ ...params, approval }} back="home" onBack={onBack} />
  );
}

const useIsWorker = () => isWorker(useActing().user?.roleId ?? 0);

export function BirthFormsListPage({ route: { params } }: ScreenProps<'BirthFormsListPage'>) {
  const isFromMtc = useIsWorker() && params?.isMtc && !params.approval;
  return <Cards kind={birth} list={birthCards} params={params} onBack={isFromMtc ? backToMtc : undefined} />;
}

export function DeathFormsListPage({ route: { params } }: ScreenProps<'DeathFormsListPage'>) {
  const approval = params?.approval;
  const toWorkers = () => returnTo('KorvelListPage', { formId: approval ? APPROVAL_TILE : 4, approval });
  return <Cards kind={death} list={deathCards} params={params} onBack={useIsWorker() ? goHome : toWorkers} />;
}
