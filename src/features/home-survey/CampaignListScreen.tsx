import { useMemo } from 'react';

import { text } from '@/base/texts';
import { RecordList, type OpenMode } from '@/lists/RecordList';
import { useAsTheyStand } from '@/records/asTheyStand';
import type { AnyRecord } from '@/records/kinds';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goHome, openScreen, type ScreenProps } from '@/routes';

import { campaignVisit, homeSurvey } from './kinds';
import { campaignVisits } from './lists';
import { isCampaign, type Survey } from './record';
import { allSurveys } from './useSurveys';

const none: readonly never[] = [];
const isVisit = (survey: AnyRecord) => isCampaign(survey);
const waitingVisits = { kind: campaignVisit, keep: isVisit, isRow: true };

const open = (memberData: Survey, mode: OpenMode) =>
  openScreen('ORSDiarrheaRegistrationScreen', {
    memberData,
    approval: mode === 'approve',
    iSApprovalList: mode === 'view',
  });

/** A worker's visits of the diarrhoea campaign, or those of them that wait for a decision. */
export function ORSDiarrheaModuleListScreen({ route }: ScreenProps<'ORSDiarrheaModuleListScreen'>) {
  const { approval, formData } = route.params ?? {};
  const source = useServerList(!approval && allSurveys());
  const handed = useAsTheyStand(homeSurvey.mode, (formData ?? none) as readonly Survey[]);
  const records = useMemo(() => source.records.filter(isCampaign).reverse(), [source.records]);
  return (
    <RecordList
      list={campaignVisits}
      source={{ ...source, records }}
      handed={approval ? handed : undefined}
      onOpen={open}
      onItsWay={waitingVisits}
      onAdd={() => openScreen('ORSFamilyListScreen')}
      addText={text('ADD Family Members')}
      onBack={approval ? backToApproval : goHome}
    />
  );
}
