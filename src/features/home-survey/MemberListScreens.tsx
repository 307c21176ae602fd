import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, text, useLanguage } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { RecordList, type OpenMode } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { ownerOf, useActing } from '@/records/acting';
import { isPendingFor } from '@/records/chain';
import { whenRecordsChange } from '@/records/lists';
import { isPhoneKey } from '@/records/needs';
import { outdateList } from '@/records/recent';
import { problemAmong, useRecords } from '@/records/useRecords';
import { openScreen, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { serverIdOf } from '@/store/road';

import type { Family } from '../families/family';

import { HomeSurveyHead } from './Details';
import { familyMember } from './kinds';
import { memberTable, surveyCards, surveysOf, withLatest } from './lists';
import { fromFamily, keyOfMember, membersShown, withDetails, type Member } from './member';
import { HOME_SURVEY, isCampaign, type Survey } from './record';
import { useSurveys } from './useSurveys';

/** Stands in for a screen that was opened without the family or the member that it is about. */
function ToFamilies({ approval = false, replace }: { approval?: boolean; replace: Replace }) {
  useEffect(
    () => replace('HomeSurveyFamilyListScreen', { formId: HOME_SURVEY, isNotKorvel: false, approval }),
    [approval, replace],
  );
  return null;
}
type Replace = ScreenProps<'KorvelHomeSurveyFormScreen'>['navigation']['replace'];

/** What can be done with a member of this family. */
function memberActions(headData: Family, approval: boolean, during: ReturnType<typeof useLoading>[1]) {
  const withProfile =
    (open: (found: Awaited<ReturnType<typeof withDetails>>) => void) => (member: Member) => {
      if (keyOfMember(member)) void during(() => withDetails(member)).then(open);
      else AppOkAlert(t('Please update your profile'));
    };
  const addService = withProfile(({ member: memberData, problem }) => {
    openScreen('HomeSurveyEntryScreen', { memberData, headData, formType: 1 });
    if (problem) AppOkAlert(problem);
  });
  const editService = withProfile(({ member: selectedMember }) => {
    const memberId = keyOfMember(selectedMember);
    openScreen('KorvelHomeSurveyListScreen', { memberId, headData, selectedMember, approval });
  });
  const editMember = async (member: Member) => {
    // A profile that was never saved is a new record.
    const found = keyOfMember(member) ? await during(() => withDetails(member)) : undefined;
    // What she cannot see now must come from the server before her correction goes there.
    if (found?.failure) outdateList(familyMember, ownerOf(familyMember), member);
    const memberData = found?.member ?? fromFamily(member, headData);
    openScreen('MemberScreen', { formData: found?.member, memberData, headData, formType: 2 });
  };
  const actions: RowAction<Member>[] = [
    { icon: 'plus-circle', name: text('ADD Survey/Program'), press: addService },
    { icon: 'edit', name: text('Edit Profile'), press: (member) => void editMember(member) },
  ];
  return { list: memberTable(editService), actions: approval ? undefined : actions };
}

function Members({ family, approval }: { family: Family; approval: boolean }) {
  const { t } = useLanguage();
  const held = useRecords(familyMember, { familyId: Number(family.familyMbrId) });
  const members = useMemo(() => membersShown(held.records), [held.records]);
  const surveys = useSurveys(members.map(keyOfMember));
  const records = useMemo(
    () => members.map((member) => withLatest(member, surveys.records)),
    [members, surveys.records],
  );
  const [loading, during] = useLoading();
  const { list, actions } = useMemo(
    () => memberActions(family, approval, during),
    [family, approval, during],
  );
  useBackQuestion();

  const addMember = () => {
    if (members.some((member) => member.isHof === true && keyOfMember(member))) {
      openScreen('MemberScreen', { headData: family, formType: 1 });
    } else AppOkAlert(t('Please edit mandatory details of head of the family and proceed'));
  };
  const refresh = () => {
    held.refresh();
    surveys.refresh();
  };
  return (
    <>
      <RecordList
        list={list}
        source={{ records, loading: held.loading, ...problemAmong(held, surveys), refresh }}
        actions={actions}
        onOpen={() => {}}
        onAdd={approval || members.length === 0 ? undefined : addMember}
        addText={text('Add Member')}
        emptyText={t('The members of this family are not on this phone yet. They come with a network.')}
        onBack={() => returnTo('HomeSurveyFamilyListScreen', { formId: HOME_SURVEY, approval })}
      >
        <View style={styles.family}>
          <HomeSurveyHead formData={family} />
        </View>
        {approval ? (
          <AppText
            preset="PARAGRAPH_1M_16"
            color="text"
            style={styles.hint}
            tx={t('Please click on name to approve')}
          />
        ) : null}
      </RecordList>
      <Loader loading={loading} />
    </>
  );
}

/** The members of one family, each with her latest survey. */
export function KorvelHomeSurveyFormScreen({ route, navigation }: ScreenProps<'KorvelHomeSurveyFormScreen'>) {
  const { formData, approval = false } = route.params ?? {};
  if (!formData?.familyMbrId) return <ToFamilies approval={approval} replace={navigation.replace} />;
  return <Members family={formData} approval={approval} />;
}

/** A member may be sent while her surveys are listed: from then on they name her by her id. */
function useMemberKey(opened: number): number {
  const [id, setId] = useState<number>();
  useEffect(() => {
    if (!isPhoneKey(opened)) return undefined;
    return whenRecordsChange(
      familyMember,
      () => void serverIdOf(familyMember, opened).then(setId, console.warn),
    );
  }, [opened]);
  return id ?? opened;
}

const none: readonly never[] = [];

type ListParams = NonNullable<ScreenProps<'KorvelHomeSurveyListScreen'>['route']['params']>;

function Surveys({
  memberId,
  selectedMember,
  headData,
  approval = false,
}: ListParams & { memberId: number }) {
  const key = useMemberKey(memberId);
  const source = useSurveys([key]);
  const role = useActing().user?.roleId ?? 0;
  const hers = useMemo(() => surveysOf(source.records, key), [source.records, key]);
  const records = useMemo(() => {
    const [unsent, sent] = [0, 1].map((status) => hers.filter(({ sync_status }) => sync_status === status));
    return approval ? sent! : [...unsent!, ...sent!];
  }, [hers, approval]);
  // Surveys that waited when she came stay in the list, and show what somebody else has decided since.
  const [waited, setWaited] = useState<readonly unknown[]>(none);
  const alsoWait = records.filter(
    (one) =>
      isPendingFor(role, isCampaign(one) ? 'orsCampaign' : 'homeSurvey', one) && !waited.includes(one.id),
  );
  if (approval && alsoWait.length > 0) setWaited([...waited, ...alsoWait.map(({ id }) => id)]);
  const shown = useMemo(
    () => (approval ? records.filter(({ id }) => waited.includes(id)) : records),
    [approval, records, waited],
  );
  useBackQuestion();

  const hasNone = source.hasNone && hers.length === 0;
  const told = useRef(false);
  useEffect(() => {
    if (!hasNone || told.current) return;
    told.current = true;
    AppOkAlert(t('No home survey available'));
  }, [hasNone]);

  const open = (survey: Survey, mode: OpenMode) => {
    const how = { approval, iSApprovalList: mode === 'view', headData };
    if (isCampaign(survey)) openScreen('ORSDiarrheaRegistrationScreen', { ...how, memberData: survey });
    else openScreen('HomeSurveyEntryScreen', { ...how, formData: survey, memberData: selectedMember });
  };
  return (
    <RecordList list={surveyCards} source={{ ...source, records: shown }} approval={approval} onOpen={open} />
  );
}

/** The surveys of one member. */
export function KorvelHomeSurveyListScreen({ route, navigation }: ScreenProps<'KorvelHomeSurveyListScreen'>) {
  const { memberId, approval } = route.params ?? {};
  if (!memberId) return <ToFamilies approval={approval} replace={navigation.replace} />;
  return <Surveys key={memberId} {...route.params} memberId={memberId} />;
}

const styles = StyleSheet.create({
  family: { margin: space.xs },
  hint: { padding: space.xs, textAlign: 'center' },
});
