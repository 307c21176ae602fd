import { useMemo, useState, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader, useLoading } from '@/components/frames/Loader';
import { sameId } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { RecordList } from '@/lists/RecordList';
import { TabBar } from '@/lists/TabBar';
import type { OnItsWay } from '@/lists/useWaitingRows';
import { acting, useActing } from '@/records/acting';
import { isFromHub, isWorker, RoleId } from '@/records/chain';
import { listFrom } from '@/records/queries';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goToStart, openScreen, returnTo, returnToPeople, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';
import { actions, store } from '@/state';

import type { Family } from '../families/family';
import { familyMode } from '../families/modes';

import { homeSurvey } from './kinds';
import { campaignFamilies, followUpRows, followUps, surveyFamilies, type FollowUpRow } from './lists';
import { withDetails, type Member } from './member';
import { HOME_SURVEY, isCampaign } from './record';
import { allSurveys, useApprovedFamilies } from './useSurveys';

const tabs = [{ title: text('Home Survey Family List') }, { title: text('Follow-up') }] as const;

function leave(approval: boolean) {
  const role = acting().user?.roleId ?? 0;
  const workers = { formId: HOME_SURVEY, approval: false };
  if (isWorker(role)) goToStart();
  else if (approval && (role === RoleId.BAF || role === RoleId.UCF)) backToApproval();
  else returnToPeople(role === RoleId.BAF ? 'KorvelSathiListPage' : 'KorvelListPage', workers);
}

const onlyApproved = () => t('A family stands here once it is fully approved.');

interface TabProps {
  approval: boolean;
  children: ReactNode;
}

/** The tab under which something waits for her decision: it may be any of them. */
const tabWith = (rows: readonly FollowUpRow[]) =>
  followUps.tabs?.find(({ keep }) => rows.some((row) => keep?.(row)));

/** Leads a supervisor from the families, which are approved already, to the surveys that wait for her. */
function WaitingSurveys({ onOpen }: { onOpen: () => void }) {
  const { t } = useLanguage();
  const { records } = useServerList(allSurveys());
  const role = useActing().user?.roleId ?? 0;
  const count = new Set(followUpRows(records, role).map(({ id }) => id)).size;
  return count > 0 ? (
    <AppButton
      title={t('Surveys that wait for you: {{surveys}}', { surveys: count })}
      kind="quiet"
      icon="clipboard"
      onPress={onOpen}
      style={styles.waiting}
    />
  ) : null;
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
      hint={onlyApproved()}
      emptyText={onlyApproved()}
    >
      {children}
    </RecordList>
  );
}

/** A follow-up waits with its survey. She can enter another one all the same: this one goes first. */
const waitingFollowUps: OnItsWay<FollowUpRow> = {
  kind: homeSurvey,
  keep: (survey) => !!Number(survey.id) && !isCampaign(survey),
  isOf: (survey, { id }) => sameId(survey.id, id),
  opensRow: true,
};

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
      firstTab={approval ? tabWith(records) : undefined}
      source={{ ...source, records }}
      onItsWay={waitingFollowUps}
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
      {approval ? <WaitingSurveys onOpen={() => setOpen(tabs[1])} /> : null}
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
    const found = await during(() => headOf(formList)).catch(({ message }: Error) => AppOkAlert(t(message)));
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
        hint={onlyApproved()}
        emptyText={onlyApproved()}
      />
      <Loader loading={loading} />
    </>
  );
}

const styles = StyleSheet.create({ waiting: { margin: space.xs } });
