import { RecordList } from '@/lists/RecordList';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goToStart, openScreen, resetTo, type ScreenProps } from '@/routes';

import { grievance, historyOf } from './grievance';
import { history, pendingTab } from './history';

const raiseNew = () => resetTo('GrivenceFormScreen', { formId: 20, approval: false });

/** The user's own grievances, as the server lists them. */
export function GrievenceFormListScreen({ route: { params } }: ScreenProps<'GrievenceFormListScreen'>) {
  const approval = params?.approval;
  const source = useServerList(historyOf(), grievance);
  return (
    <RecordList
      list={history}
      firstTab={params?.isRaised ? pendingTab : undefined}
      source={source}
      onOpen={(formData) => openScreen('GrivenceFormEditScreen', { formData, approval })}
      onAdd={approval ? undefined : raiseNew}
      onBack={approval ? backToApproval : goToStart}
    />
  );
}
