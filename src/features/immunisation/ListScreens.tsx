import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { tone } from '@/components/theme/look';
import { RecordsScreen } from '@/lists/RecordsScreen';
import { TabBar } from '@/lists/TabBar';
import { WhileInFront } from '@/lists/WhileInFront';
import { isWorker } from '@/records/chain';
import type { Decision } from '@/records/decide';
import { backToApproval, goHome, goToStart, type ScreenProps } from '@/routes';
import { store } from '@/state';

import { CountsTab, GridTab } from './OverviewTabs';
import { DueListButton, OwnRecords, PendingRecords } from './RecordTab';
import { childVaccination } from './kinds';
import { recordCards, TITLE } from './lists';
import { useOverview } from './useOverview';
import type { VaccinationRecord } from './vaccination';

function Page({ onBack, children }: { onBack?: () => void; children: ReactNode }) {
  return (
    <View style={styles.screen}>
      <ScreenHeader title={useLanguage().t(TITLE)} onBack={onBack} />
      <Datashow />
      <WhileInFront>{children}</WhileInFront>
    </View>
  );
}

const recordTab = { title: text('Vaccination Records') };
const gridTab = { title: text('Vaccine Dashboard') };
const countsTab = { title: text('Vaccine Overview') };
const tabs = [recordTab, gridTab, countsTab];

/** Holds what each tab has loaded and what she typed there, so that both outlast a look at another tab. */
export function VaccinationsFormsListPage({
  route: { params },
  navigation,
}: ScreenProps<'VaccinationsFormsListPage'>) {
  const [visited, setVisited] = useState([recordTab]);
  const [tab = recordTab] = visited;
  const dashboard = useOverview('dashboard', visited.includes(gridTab));
  const overview = useOverview('overview', visited.includes(countsTab));
  const held = useState<Decision>({ reason: '' });
  const decision = params?.approval ? held : undefined;

  const back = () => {
    const { loginData, isDataEntry } = store.getState().auth;
    if (decision) backToApproval();
    else if (isDataEntry) goToStart();
    else if (!isWorker(loginData?.roleId ?? 0) && navigation.canGoBack()) navigation.goBack();
    else goHome();
  };

  const bar = (
    <TabBar tabs={tabs} open={tab} onOpen={(next) => setVisited([...new Set([next, ...visited])])} />
  );
  if (tab !== recordTab)
    return (
      <Page onBack={back}>
        {bar}
        {tab === gridTab ? (
          <GridTab overview={dashboard} decision={decision} />
        ) : (
          <CountsTab overview={overview} decision={decision} />
        )}
      </Page>
    );
  return decision ? (
    <PendingRecords
      pending={(params?.formData ?? []) as VaccinationRecord[]}
      decision={decision}
      onBack={back}
    >
      {bar}
    </PendingRecords>
  ) : (
    <OwnRecords onBack={back}>{bar}</OwnRecords>
  );
}

export const VaccinationsFormsListComponent = ({
  route: { params },
  navigation,
}: ScreenProps<'VaccinationsFormsListComponent'>) => (
  <RecordsScreen kind={childVaccination} list={recordCards} params={params} onBack={navigation.goBack}>
    {params?.approval ? null : (
      <View>
        <DueListButton />
      </View>
    )}
  </RecordsScreen>
);

export const ChildVaccinationDueListDashboardScreen = ({
  route,
}: ScreenProps<'ChildVaccinationDueListDashboardScreen'>) => (
  <Page>
    <GridTab overview={useOverview('dashboard')} opensWith={route.params} />
  </Page>
);

export const ChildVaccinationDashboardScreenContainerNew = () => (
  <Page>
    <CountsTab overview={useOverview('overview')} readOnly />
  </Page>
);

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: tone.ground } });
