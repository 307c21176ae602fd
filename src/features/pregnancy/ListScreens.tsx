import { useMemo } from 'react';

import { Datashow } from '@/components/headers/Datashow';
import { RecordsScreen, type RecordsParams } from '@/lists/RecordsScreen';
import type { ListDeclaration } from '@/lists/declaration';
import { APPROVAL_TILE, RoleId } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';

import { anc } from './anc';
import { delivery } from './delivery';
import { ancCards, ancTables, deliveryCards, deliveryTables, registrationTables, reportOf } from './lists';
import { pregnantWoman, type OfWoman } from './pregnantWoman';

const byVisitDate = { byDate: 'visitDate' } as const;

function listScreen<Row extends OfWoman>(
  kind: RecordKind<Row>,
  listFor: (formId?: number) => ListDeclaration<Row>,
) {
  return function ListScreen({ route: { params } }: { route: { params?: RecordsParams } }) {
    const formId = params?.formId;
    const list = useMemo(
      () => ({
        ...listFor(formId),
        closedTo: formId === APPROVAL_TILE ? Object.values(RoleId) : [RoleId.ANM],
      }),
      [formId],
    );
    return (
      <RecordsScreen kind={kind} list={list} params={params} back="entryForms" report={byVisitDate}>
        <Datashow monthOnly />
      </RecordsScreen>
    );
  };
}

export const PregnantWomenListScreen = listScreen(pregnantWoman, () => registrationTables);
export const ANCDetailsFormListScreen = listScreen(anc, () => ancTables);
export const DeliveryDetailsListScreen = listScreen(delivery, () => deliveryTables);

export const ANCDetailsFormListContainer = listScreen(anc, ancCards);
export const DeliveryDetailsListContainer = listScreen(delivery, () => deliveryCards);

export const PregnantWomanReportListContainer = listScreen(pregnantWoman, () => reportOf(registrationTables));
export const ANCReportListContainer = listScreen(anc, () => reportOf(ancTables));
export const DeliveryReportListContainer = listScreen(delivery, () => reportOf(deliveryTables));
