import { useEffect, useState } from 'react';

import { text, useLanguage } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { acting } from '@/records/acting';
import { backToApproval, returnTo, type ScreenProps } from '@/routes';
import { usePickList } from '@/state/pickLists';

import { cbacChecklist, type CbacRecord, type Person } from './cbac';
import { checklistBody, checklistOf, startOfChecklist, type ChecklistValues } from './checklist';
import { checklistForm, type Periods } from './checklistForm';
import { CBAC_HOME, CBAC_TILE } from './formIds';
import type { Questionnaire } from './questionnaire';
import { edit, followUp, plainPage, registration, type Variant } from './variants';

const title = text('CBAC Form');

interface Props {
  variant: Variant;
  person: Person;
  /** The record with whose answers the checklist begins. */
  saved?: CbacRecord;
  approval?: boolean;
  onSaved: () => void;
  goBack: () => void;
}

function Loaded({ questionnaire, ...props }: Props & { questionnaire: Questionnaire }) {
  const { variant, person, saved, approval, onSaved, goBack } = props;
  const { t } = useLanguage();
  const given = { years: usePickList('financialYearsList'), months: usePickList('monthsList') };
  const [{ checklist, form, kind }] = useState(() => {
    const made = checklistOf(variant, questionnaire, person, saved);
    const body = (values: ChecklistValues) => ({
      ...checklistBody(made, values, acting().user),
      bnfName: values.beneficiaryName,
    });
    return { checklist: made, form: checklistForm(made), kind: { ...cbacChecklist, body } };
  });
  // A follow-up begins a new record. Where a decision is asked for without a record, the checklist is only shown.
  const opened = approval || variant.keepsOwner ? (saved ?? person) : undefined;
  const { id, familyMbrId, beneficiaryName, dob } = person;
  return (
    <RecordForm<ChecklistValues, Periods>
      kind={kind}
      // The title names the person on every tab.
      title={[t(title), saved?.bnfName ?? beneficiaryName].filter(Boolean).join(' · ')}
      form={form}
      params={{
        formData: opened as ChecklistValues | undefined,
        approval,
        iSApprovalList: approval && !saved,
      }}
      start={() => startOfChecklist(checklist)}
      given={given}
      subject={[familyMbrId, id, beneficiaryName, dob].join()}
      button={text('Submit')}
      ofMonth
      decision={{
        ...variant.decision,
        afterRefusal(reply, approved) {
          const way = variant.leavesFor(reply, approved);
          if (way === 'hub') backToApproval();
          else if (way === 'back') goBack();
        },
      }}
      onSaved={onSaved}
    />
  );
}

const ChecklistScreen = (props: Props) => (
  <WhenAnswered query={props.variant.questionnaire()} title={title}>
    {(questionnaire) => <Loaded {...props} questionnaire={questionnaire} />}
  </WhenAnswered>
);

/** A first checklist. Only the list of members hands over the tile's number; a family's card opens the plain page. */
export function CBACRegistrationPage({ route, navigation }: ScreenProps<'CBACRegistrationPage'>) {
  const { formId, cbacfamilyformData, formData, approval } = route.params ?? {};
  const decidedOn = approval ? formData : undefined;
  const named = cbacfamilyformData ?? formData;
  const person = named?.familyId || named?.familyMbrId ? named : decidedOn;
  useEffect(() => {
    if (!person) navigation.replace('CBACFormFamilyListScreen', { formId: CBAC_HOME });
  }, [person, navigation]);
  return person ? (
    <ChecklistScreen
      variant={formId === CBAC_TILE ? registration : plainPage}
      person={person}
      saved={decidedOn}
      approval={approval}
      onSaved={navigation.goBack}
      goBack={navigation.goBack}
    />
  ) : null;
}

export function CBACEditPage({ route, navigation }: ScreenProps<'CBACEditPage'>) {
  const { memberData, approval, isNotKorvel, isEditCbac } = route.params;
  return (
    <ChecklistScreen
      variant={isEditCbac ? edit : followUp}
      person={memberData}
      saved={memberData}
      approval={approval}
      onSaved={() => returnTo('CBACFormFamilyListScreen', { formId: CBAC_HOME, isNotKorvel })}
      goBack={navigation.goBack}
    />
  );
}
