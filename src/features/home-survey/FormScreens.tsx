import { useMemo, useState } from 'react';

import { text, useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { RecordForm } from '@/forms/RecordForm';
import { backWhenTurnedDown } from '@/forms/deciding';
import { isRejected } from '@/records/chain';
import { backToApproval, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import type { Family } from '../families/family';

import { HomeSurveyHead, MemberDetails } from './Details';
import { isIncomplete, useGiven } from './fields';
import { addSurveyForm, campaignForm, editSurveyForm, followUpForm, memberForm } from './forms';
import { campaignVisit, familyMember, followedUp, homeSurvey, newSurvey } from './kinds';
import { whereToCorrect } from './lists';
import { savedText, startOfMember } from './member';
import { HOME_SURVEY } from './record';
import { saveFollowUp } from './saveFollowUp';
import { startOfCampaign, startOfFollowUp, startOfSurvey } from './starts';
import { useFamily } from './useSurveys';

const ownUse = { formId: HOME_SURVEY, isNotKorvel: false, approval: false };
const toMembers = (formData?: Family) => returnTo('KorvelHomeSurveyFormScreen', { ...ownUse, formData });

/** A new member of a family, or the profile of one. */
export function MemberScreen({ route: { params } }: ScreenProps<'MemberScreen'>) {
  const { formData, memberData = formData, headData, formType } = params;
  const isNew = formType === 1;
  const familyId = headData?.familyMbrId ?? memberData?.familyId ?? null;
  const family = useFamily(familyId, headData);
  const kind = useMemo(() => {
    const said = () => savedText(isNew);
    return { ...familyMember, success: said, keptMessage: said };
  }, [isNew]);
  useBackQuestion();
  return (
    <RecordForm
      kind={kind}
      title={text('Home Survey Member Registration')}
      form={memberForm}
      params={{ formData }}
      start={() => startOfMember(familyId, isNew ? undefined : memberData)}
      given={{ isNew }}
      subject={memberData?.standInKey ?? String(familyId)}
      button={isNew ? text('Save') : text('Update')}
      onSaved={() => toMembers(family)}
    >
      {family ? <HomeSurveyHead formData={family} /> : null}
    </RecordForm>
  );
}

/** The survey of one member: entered, corrected or decided on. */
export function HomeSurveyEntryScreen({ route: { params } }: ScreenProps<'HomeSurveyEntryScreen'>) {
  const { formData, memberData, headData } = params;
  const [start] = useState(() => startOfSurvey(formData, memberData, headData));
  const family = useFamily(start.familyId, headData);
  const given = useGiven();
  useBackQuestion();
  return (
    <RecordForm
      kind={formData ? homeSurvey : newSurvey}
      title={text('Home Survey')}
      form={formData ? editSurveyForm : addSurveyForm}
      params={params}
      start={() => start}
      given={given}
      subject={formData ? undefined : String(start.memberId)}
      decision={{ afterRefusal: backWhenTurnedDown() }}
      onSaved={() => toMembers(family)}
    >
      <MemberDetails survey={start} listed={{ ...memberData, ...formData }} family={family} />
    </RecordForm>
  );
}

const toFamilies = () => returnTo('HomeSurveyFamilyListScreen', ownUse);

/** One more follow-up for each row of a survey, or the decision on that survey. */
export function FollowUpEnteryScreen({ route: { params } }: ScreenProps<'FollowUpEnteryScreen'>) {
  const { memberData, approval } = params;
  const { t } = useLanguage();
  const [start] = useState(() => startOfFollowUp(memberData));
  const [incomplete] = useState(() => start.homeSurveyDiseaseList?.filter(isIncomplete).map(({ id }) => id));
  const family = useFamily(start.familyId);
  const given = { ...useGiven(), incomplete };
  return (
    <RecordForm
      kind={followedUp}
      title={text('Follow-up')}
      form={followUpForm}
      params={{ formData: memberData, approval }}
      start={() => start}
      given={given}
      // A survey can be opened at each of its diseases, and each has a draft of its own.
      subject={memberData?.filteredDisease?.id}
      save={(values, editor) => saveFollowUp(values, memberData ?? values, editor)}
      button={text('Submit')}
      decision={{ afterRefusal: backWhenTurnedDown() }}
      onSaved={toFamilies}
      onBack={approval ? backToApproval : toFamilies}
    >
      {memberData && !approval && isRejected(memberData) ? (
        <AppText preset="PARAGRAPH_1M_16" color="text" tx={t(whereToCorrect)} />
      ) : null}
      <MemberDetails survey={start} listed={memberData} family={family} />
    </RecordForm>
  );
}

/** The children of one family that the diarrhoea campaign has reached. */
export function ORSDiarrheaRegistrationScreen({
  route: { params },
  navigation,
}: ScreenProps<'ORSDiarrheaRegistrationScreen'>) {
  const { memberData: formData = params.formData, familyFormData, formList, headData, approval } = params;
  const [start] = useState(() => startOfCampaign(formData, familyFormData));
  const family = useFamily(start.familyId, formList ?? headData);
  const given = useGiven();
  const leave = () => (headData ? navigation.goBack() : returnTo('ORSDiarrheaModuleListScreen'));
  return (
    <RecordForm
      kind={campaignVisit}
      title={text('Diarrhea Campaign')}
      form={campaignForm}
      params={{ formData, approval, iSApprovalList: params.iSApprovalList }}
      start={() => start}
      given={given}
      subject={formData ? undefined : String(start.memberId)}
      button={text('Submit')}
      decision={{ afterRefusal: backWhenTurnedDown() }}
      onSaved={leave}
      onBack={approval ? backToApproval : leave}
    >
      <MemberDetails survey={start} listed={{ ...familyFormData, ...formData }} family={family} />
    </RecordForm>
  );
}
