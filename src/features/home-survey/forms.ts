import { remove_years } from '@/base/dates';
import { text } from '@/base/texts';
import { rows } from '@/forms/builders';
import { alert, alertIfWrong, firstWrong } from '@/forms/check';
import type { Check, Field, FormDeclaration } from '@/forms/declaration';
import { genders } from '@/forms/options';
import { long, mobileNumber, twelveVariedDigits } from '@/forms/rules';

import { AddChild, MoreChildren } from './ChildrenPopUp';
import { EarlierFollowUps, FollowUpSwitch } from './FollowUpParts';
import {
  areComplete,
  campaignSwitch,
  careFields,
  careIsTold,
  childFields,
  enterDetails,
  hasRows,
  malariaSlide,
  reason,
  surveyDate,
  surveyedFields,
  topicFields,
  wasCured,
  type Given,
} from './fields';
import type { Member } from './member';
import {
  enteredChildren,
  isCampaign,
  newChild,
  newRow,
  type FollowUpDraft,
  type Survey,
  type SurveyRow,
} from './record';

type SurveyForm = FormDeclaration<Survey, Given>;

const surveyRows = (fields: readonly Field<SurveyRow, Given>[]) =>
  rows<Survey, SurveyRow, Given>({
    name: 'homeSurveyDiseaseList',
    label: '',
    rowTitle: text('S.No'),
    addButton: text('ADD Survey/Program'),
    removeButton: text('Remove Survey/Program'),
    removeQuestion: text('Do you want to remove this survey with all its follow-ups?'),
    newRow,
    fields,
  });

const reasonIsGiven = alertIfWrong<Survey, Given>('workingReasonOnbehalfOthers');

/** Refuses a survey that holds diseases and children of the campaign together. */
const campaignStandsAlone: Check<Survey, Given> = ({ values }) => {
  const all = values.homeSurveyDiseaseList ?? [];
  const campaignRows = all.filter(isCampaign);
  const children = enteredChildren(campaignRows, values.diarrheaCampaignList ?? []);
  if (campaignRows.length === 0 ? children.length > 0 : campaignRows.length < all.length) {
    return alert(text('Save the diarrhea campaign by itself, without other diseases or programs.'));
  }
  return campaignRows.length > 0 && (children.length === 0 || !areComplete(children)) && alert(enterDetails);
};

export const addSurveyForm: SurveyForm = {
  name: 'homeSurvey',
  fields: [
    surveyDate,
    surveyRows([
      ...topicFields(),
      ...careFields,
      malariaSlide,
      campaignSwitch,
      ...childFields,
      { kind: 'own', part: AddChild, show: ({ values }) => isCampaign(values) },
    ]),
    { kind: 'own', part: MoreChildren },
    reason,
  ],
  checks: [reasonIsGiven, campaignStandsAlone, careIsTold, hasRows, firstWrong],
};

export const editSurveyForm: SurveyForm = {
  name: 'homeSurvey',
  fields: [surveyDate, surveyRows([...topicFields(), ...careFields]), reason],
  checks: [reasonIsGiven, careIsTold, hasRows, firstWrong],
};

export const followUpForm: SurveyForm = {
  name: 'homeSurveyFollowUp',
  fields: [
    { ...surveyDate, lock: () => true },
    rows<Survey, SurveyRow, Given>({
      name: 'homeSurveyDiseaseList',
      label: '',
      rowTitle: text('S.No'),
      count: ({ values }) => values.homeSurveyDiseaseList?.length ?? 0,
      fields: [
        ...topicFields(true),
        ...surveyedFields,
        wasCured,
        { kind: 'own', part: EarlierFollowUps },
        rows<SurveyRow, FollowUpDraft, Given>({
          name: 'editFollowUpData',
          label: '',
          show: ({ mode }) => mode === 'edit',
          count: ({ values }) => values.editFollowUpData?.length ?? 0,
          fields: [
            { kind: 'heading', label: text('New Follow-Up') },
            { kind: 'date', name: 'followupDate', label: text('Follow-Up Date'), to: () => new Date() },
            ...careFields,
            malariaSlide,
          ],
        }),
        { kind: 'own', part: FollowUpSwitch, show: ({ mode }) => mode === 'edit' },
      ],
    }),
    reason,
  ],
  checks: [reasonIsGiven, careIsTold, hasRows],
};

export const campaignForm: SurveyForm = {
  name: 'orsCampaign',
  fields: [
    surveyDate,
    rows<Survey, SurveyRow, Given>({
      name: 'diarrheaCampaignList',
      label: '',
      rowTitle: text('Child'),
      addButton: ({ values }) => (values.diarrheaCampaignList?.length ? undefined : text('Add Family')),
      newRow: newChild,
      fields: childFields,
    }),
    reason,
  ],
  checks: [
    reasonIsGiven,
    ({ values }) => {
      const children = enteredChildren(values.diarrheaCampaignList ?? []);
      return (children.length === 0 || !areComplete(children)) && alert(enterDetails);
    },
    firstWrong,
  ],
};

const lettersOnly = text('name contains only character');
const twelveDigits = text('Aadhar Number Must be 12 Digits');
const tenDigits = text('Mobile No must  be 10 digit');

/** The message for an empty field. One that she has emptied is told what it must hold. */
const orEmptied =
  (name: keyof Member, missing: string, emptied: string) =>
  ({ values }: { values: Member }) =>
    values[name] === '' ? emptied : missing;

export const memberForm: FormDeclaration<Member, { isNew: boolean }> = {
  name: 'familyMember',
  fields: [
    { kind: 'heading', label: ({ given }) => (given.isNew ? text('Add Member') : text('Update Member')) },
    { kind: 'shown', name: 'id', label: text('Member Id'), show: ({ values }) => !!values.id },
    {
      kind: 'name',
      name: 'name',
      label: text('Beneficiary Name'),
      required: orEmptied('name', text('Please Enter Name'), lettersOnly),
    },
    {
      kind: 'aadhaar',
      name: 'aadharNo',
      label: text('Aadhar Number'),
      required: orEmptied('aadharNo', text('Please Enter Aadhar Number'), twelveDigits),
      rules: [
        (number) => (String(number).length === 13 ? undefined : long(12, twelveDigits)(number)),
        twelveVariedDigits,
      ],
    },
    {
      kind: 'mobile',
      name: 'mobNo',
      label: text('Contact Number'),
      required: orEmptied('mobNo', text('Please Enter Mobile Number'), tenDigits),
      rules: [mobileNumber(tenDigits, text('too long'))],
    },
    {
      kind: 'choice',
      name: 'genderId',
      label: text('Gender'),
      placeholder: text('Gender'),
      items: genders,
      required: text('Please Select gender'),
    },
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      to: () => new Date(),
      opensOn: ({ given }) => remove_years(new Date(), given.isNew ? 0 : 18),
      required: text('Please Select Date'),
    },
    reason,
  ],
  checks: [alertIfWrong('workingReasonOnbehalfOthers', 'name', 'mobNo', 'aadharNo', 'genderId', 'dob')],
};
