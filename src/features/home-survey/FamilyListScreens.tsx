import { useMemo, useState, type ReactNode } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { RecordList } from '@/lists/RecordList';
import { TabBar } from '@/lists/TabBar';
import { acting, useActing } from '@/records/acting';
import { useServerList } from '@/records/asking';
import { isFromHub, isWorker, RoleId } from '@/records/chain';
import { listFrom } from '@/records/questions';
import { backToApproval, goToStart, openScreen, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { actions, store } from '@/state';

import type { Family } from '../families/family';
import { familyMode } from '../families/modes';

import { campaignFamilies, followUpRows, followUps, surveyFamilies } from './lists';
import { withDetails, type Member } from './member';
import { HOME_SURVEY } from './record';
import { allSurveys, useApprovedFamilies } from './useSurveys';

const tabs = [{ title: text('Home Survey Family List') }, { title: text('Follow-up') }] as const;

function leave(approval: boolean) {
  const role = acting().user?.roleId ?? 0;
  const workers = { formId: HOME_SURVEY, approval: false };
  if (isWorker(role)) goToStart();
  else if (approval && (role === RoleId.BAF || role === RoleId.UCF)) backToApproval();
  else if (role === RoleId.BAF) returnTo('KorvelSathiListPage', workers);
  else returnTo('KorvelListPage', workers);
}

const noFamilies = () => t('A family stands here once it is fully approved.');

interface TabProps {
  approval: boolean;
  children: ReactNode;
}

function Families({
  approval,
  formId,
  handed,
  children,
}: TabProps & { formId?: number; handed?: readonly Family[] }) {
  const source = useApprovedFamilies();
  const open = (formData: Family) => {
    store.dispatch(actions.saveSelectedFamily({ ...formData }));
    openScreen('KorvelHomeSurveyFormScreen', { formId: HOME_SURVEY, formData, isNotKorvel: false, approval });
  };
  return (
    <RecordList
      list={surveyFamilies(formId)}
      source={source}
      handed={handed}
      onOpen={open}
      onBack={() => leave(approval)}
      emptyText={noFamilies()}
    >
      {children}
    </RecordList>
  );
}

function FollowUpScreen({ approval, children }: TabProps) {
  const source = useServerList(allSurveys());
  const role = useActing().user?.roleId ?? 0;
  const records = useMemo(
    () => followUpRows(source.records, approval ? role : undefined),
    [source.records, approval, role],
  );
  return (
    <RecordList
      list={followUps}
      source={{ ...source, records }}
      onOpen={({ rowKey: _, ...memberData }) => openScreen('FollowUpEnteryScreen', { memberData, approval })}
      onBack={() => leave(approval)}
    >
      {children}
    </RecordList>
  );
}

/** The families that can be surveyed, and beside them the surveys that can be followed up. */
export function HomeSurveyFamilyListScreen({ route }: ScreenProps<'HomeSurveyFamilyListScreen'>) {
  const { formId, formData, approval = false } = route.params ?? {};
  const [open, setOpen] = useState<(typeof tabs)[number]>(tabs[0]);
  useBackQuestion();
  const handed =
    isFromHub(familyMode, formId) && Array.isArray(formData) ? (formData as Family[]) : undefined;
  const bar = <TabBar tabs={tabs} open={open} onOpen={setOpen} inner />;
  return open === tabs[0] ? (
    <Families approval={approval} formId={formId} handed={handed}>
      {bar}
    </Families>
  ) : (
    <FollowUpScreen approval={approval}>{bar}</FollowUpScreen>
  );
}

/** The head in whose name a visit is recorded. Fails with the message for the user. */
async function headOf({ familyMbrId }: Family) {
  if (!(await isConnectedToInternet()))
    throw new Error(t('A campaign visit can only be entered with a network.'));
  const members = await listFrom<Member>(api.user.getFamilyMembersById(Number(familyMbrId)));
  const head = members.find(({ isHof }) => isHof === true);
  if (!head?.id) throw new Error(t('Please update your profile'));
  return withDetails(head);
}

/** The families to choose from for a new campaign visit. */
export function ORSFamilyListScreen() {
  const source = useApprovedFamilies();
  const [loading, during] = useLoading();
  const onSelectFamily = async (formList: Family) => {
    const found = await during(() => headOf(formList)).catch(({ message }: Error) => AppOkAlert(message));
    if (!found) return;
    openScreen('ORSDiarrheaRegistrationScreen', { formList, familyFormData: found.member });
    if (found.problem) AppOkAlert(found.problem);
  };
  return (
    <>
      <RecordList
        list={campaignFamilies}
        source={source}
        onOpen={(one) => void onSelectFamily(one)}
        onBack={() => returnTo('ORSDiarrheaModuleListScreen')}
        emptyText={noFamilies()}
      />
      <Loader loading={loading} />
    </>
  );
}
