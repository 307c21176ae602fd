import { useState } from 'react';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { TickBox } from '@/components/fields/TickBox';
import { labelOf, type PickItem } from '@/components/pickers/items';
import { openPicker } from '@/components/pickers/openPicker';
import type { ReportMethod } from '@/lists/PeriodReport';
import { RecordsScreen } from '@/lists/RecordsScreen';
import {
  action,
  approvalColumns,
  approvedTab,
  offerToView,
  pendingTab,
  refuseApproved,
  reportTab,
  sayLevel,
} from '@/lists/chain';
import { familyId, home } from '@/lists/columns';
import type { Column, ListDeclaration } from '@/lists/declaration';
import type { ScreenProps } from '@/routes';
import { api } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import { eligibleCouple, type Couple } from './couple';

export const pregnant: Column<{ isPregnant: boolean | null }> = {
  title: text('Woman Pregnant'),
  value: ({ isPregnant }) => isPregnant === true,
  width: 0.22,
};

const woman: Column<Couple> = { title: text('Female Name'), value: 'femaleName', width: 0.3 };
const household: readonly Column<Couple>[] = [
  familyId,
  ...home,
  { title: text('Head Member'), value: 'hofName' },
];
const asTyped = ['familyMbrId', 'aadharNo', 'regNo'] as const;

const coupleTables: ListDeclaration<Couple> = {
  title: text('Eligible Couple Registrations'),
  look: 'table',
  columns: [woman, pregnant, ...household, ...approvalColumns, action],
  taps: offerToView,
  tabs: [pendingTab, approvedTab, reportTab],
  search: { anyCase: ['femaleName', 'hofName', 'villageName'], asTyped },
};

/** All couples of a worker on one list. */
const coupleCards: ListDeclaration<Couple> = {
  title: text('Eligible Couple Registrations'),
  look: 'cards',
  columns: [
    woman,
    { ...pregnant, warns: ({ isPregnant }) => isPregnant === true },
    ...household,
    ...approvalColumns,
  ],
  taps: sayLevel,
  arrowTaps: refuseApproved,
  search: { anyCase: ['hofName', 'villageName'], asTyped },
};

export function EligibleCoupleModuleListScreen({ route }: ScreenProps<'EligibleCoupleModuleListScreen'>) {
  const { language, t } = useLanguage();
  const all = usePickList('conMethodsList');
  const [isPregnant, setPregnant] = useState(false);
  const [methods, setMethods] = useState<readonly PickItem[]>([]);

  const chooseMethods = async () => {
    const title = t('Select Instruments');
    const checked = methods.map(({ id }) => id);
    setMethods(
      (await openPicker<PickItem>('PickerModalSymptomsContainerEcTrack', { title, items: all, checked })) ??
        methods,
    );
  };
  const report: ReportMethod = (query, body) =>
    api.user.getEcListByIdNew(
      { ...query, isPregnant },
      { ...body, conMethodIds: methods.map(({ id }) => id) },
    );

  return (
    <RecordsScreen
      kind={eligibleCouple}
      list={coupleTables}
      params={route.params}
      report={report}
      reportFilters={
        <>
          <TickBox label={t('Woman Pregnant')} checked={isPregnant} onChange={setPregnant} />
          <AppButton
            title={methods.map((method) => labelOf(method, language)).join(', ') || t('Select Instruments')}
            kind="quiet"
            onPress={chooseMethods}
          />
        </>
      }
    />
  );
}

export const EcFormsListPage = ({ route }: ScreenProps<'EcFormsListPage'>) => (
  <RecordsScreen kind={eligibleCouple} list={coupleCards} back="home" params={route.params} />
);
