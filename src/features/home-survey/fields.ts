// The fields and checks that the forms of surveys, follow-ups, campaign visits and members share.
import { AppOkAlert } from '@/base/alerts';
import { currentLanguage, t, text } from '@/base/texts';
import { isBlank } from '@/base/values';
import { labelOf, sameId } from '@/components/pickers/items';
import { alert } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { Check, Field, Situation, ValueField } from '@/forms/declaration';
import { genders, Institution, institutions } from '@/forms/options';
import { acting } from '@/records/acting';
import { defineQuery, itemsFrom } from '@/records/queries';
import { api } from '@/server/api';
import { useOnline } from '@/server/useOnline';
import { usePickList, type PickListItem } from '@/state/pickLists';

import {
  DIARRHOEA,
  isCampaign,
  isComplete,
  OTHER_DISEASE,
  type Care,
  type Survey,
  type SurveyRow,
} from './record';

export interface Given {
  diseases: readonly PickListItem[];
  /** With a network the types of disease come from the server. */
  online?: boolean;
  /** The rows that were stored without a detail which every save needs: their follow-up asks for it. */
  incomplete?: readonly (number | undefined)[];
}

export const useGiven = (): Given => ({ diseases: usePickList('diseaseTypesList'), online: useOnline() });

export const enterDetails = text('Please Enter Survey Details');

export const reason = {
  ...reasonOnBehalf,
  show: ({ mode }) => (mode === 'new' || mode === 'edit') && !!acting().worker,
  required: text('Please Enter Reason for Working on behalf of Korvel'),
} satisfies typeof reasonOnBehalf;

export const surveyDate: ValueField<Survey, Given> = {
  kind: 'date',
  name: 'surveyDate',
  label: text('Survey Date'),
  star: true,
  to: () => new Date(),
};

const fetchDiseaseTypes = defineQuery(() => itemsFrom(api.master.getAllMasterDiseasesTypes(), 'name'), {
  own: true,
});

type At = Situation<SurveyRow, Given>;

const ofType = ({ values, given }: At) =>
  given.diseases.filter(({ diseaseTypeId }) => sameId(diseaseTypeId, values.diseaseTypeId));

/** In a new survey only the campaign's switch chooses diarrhoea. */
const getListD = (at: At) =>
  at.mode === 'new' && !isCampaign(at.values) ? ofType(at).filter(({ id }) => id !== DIARRHOEA) : ofType(at);

/** A row drops the names of its former disease: the lists would show them in place of the new one. */
const forgetName = ({ values }: At) =>
  values.diseaseName === undefined ? {} : { diseaseName: null, diseaseNameHn: null };

/** True for a row that she enters now. A stored one goes back as it came, also without a type. */
const isOwn = ({ mode, values }: At) => mode === 'new' || !values.id;

export const topicFields = (locked = false): Field<SurveyRow, Given>[] => [
  {
    kind: 'choice',
    name: 'diseaseTypeId',
    label: text('Program/Activity/Disease Type'),
    placeholder: text('Select Program/Activity/Disease'),
    items: 'diseaseMasterTypesList',
    query: ({ given }) => given.online && fetchDiseaseTypes(),
    lock: () => locked,
    star: true,
    required: (at) => (!locked && isOwn(at) ? enterDetails : undefined),
    onChange(hand) {
      if (ofType(hand).some(({ id }) => sameId(id, hand.values.diseaseId))) return;
      hand.set({ diseaseId: null, diseaseType: null, ...forgetName(hand) });
    },
  },
  {
    kind: 'choice',
    name: 'diseaseId',
    label: text('Disease/Service'),
    placeholder: text('Select Disease/Service'),
    items: getListD,
    lock: () => locked,
    required: (at) => (!locked && (isOwn(at) || at.values.diseaseTypeId) ? enterDetails : undefined),
    rules: [(id, at) => (id === 0 && isOwn(at) ? enterDetails : undefined)],
    onChange(hand) {
      const { values, mode, set } = hand;
      const chosen = ofType(hand).find(({ id }) => sameId(id, values.diseaseId));
      const isTyped = mode === 'new' && values.diseaseId === OTHER_DISEASE;
      set({ diseaseType: chosen && !isTyped ? labelOf(chosen, currentLanguage()) : '', ...forgetName(hand) });
    },
  },
  {
    kind: 'text',
    name: 'diseaseType',
    label: text('Name of the other disease'),
    show: ({ values }) => Number(values.diseaseId) === OTHER_DISEASE,
    onChange: ({ values: { diseaseType }, set }) =>
      set({ diseaseName: diseaseType, diseaseNameHn: diseaseType }),
  },
];

/** Asks about the care for a disease, not for a child of the campaign, which is sent without these answers. */
const asked =
  (holds: (values: Care) => unknown = () => true) =>
  ({ values }: Situation<Care, Given>) =>
    !isCampaign(values as SurveyRow) && !!holds(values);
const visited = (type: number) => asked((care) => care.isFacVisited && Number(care.facTypeId) === type);

const serviceFields: readonly Field<Care, Given>[] = [
  { kind: 'yesNo', name: 'isServiceRec', label: text('Service Received'), show: asked() },
  {
    kind: 'date',
    name: 'serviceRecDate',
    label: text('Service Date'),
    show: asked((care) => care.isServiceRec),
    to: () => new Date(),
    opensOn: ({ values }) => values.lastServiceDate ?? new Date(),
    required: text('Please Enter Service Date'),
  },
  {
    kind: 'text',
    name: 'serviceRecDtl',
    label: text('Service Details'),
    show: asked((care) => care.isServiceRec),
  },
  { kind: 'yesNo', name: 'isFacVisited', label: text('Facility Center Visited'), show: asked() },
  {
    kind: 'options',
    name: 'facTypeId',
    label: text('Facility Center Type'),
    items: institutions,
    show: asked((care) => care.isFacVisited),
  },
  {
    kind: 'choice',
    name: 'facSubtypeId',
    label: text('Facility Center'),
    items: 'placeofAncList',
    show: visited(Institution.Government),
    required: text('Please Select Facility Center'),
  },
  {
    kind: 'text',
    name: 'facName',
    label: text('Private Facility Center Details'),
    show: visited(Institution.Private),
    required: text('Please Enter Private Facility Center Details'),
  },
];

export const isIncomplete = (care: Care): boolean =>
  (!!care.isServiceRec && isBlank(care.serviceRecDate)) ||
  (!!care.isFacVisited && Number(care.facTypeId) === Institution.Government && isBlank(care.facSubtypeId)) ||
  (!!care.isFacVisited && Number(care.facTypeId) === Institution.Private && isBlank(care.facName));

/** The survey's own answers about a disease. Beside a follow-up, which asks the same, she would mix them up. */
export const surveyedFields = serviceFields.map((field): Field<SurveyRow, Given> => ({
  ...(field as ValueField<SurveyRow, Given>),
  show: (at) =>
    (at.mode !== 'edit' || !!at.given.incomplete?.includes(at.values.id)) && (field.show?.(at) ?? true),
}));

const cured: ValueField<Care, Given> = {
  kind: 'yesNo',
  name: 'isCured',
  label: text('Disease Cured/Completed'),
  show: asked(),
};

export const careFields: readonly Field<Care, Given>[] = [...serviceFields, cured];

/** Says whether a disease was cured. Over a new follow-up, which asks the same, it is hidden. */
export const wasCured: Field<SurveyRow, Given> = {
  ...(cured as ValueField<SurveyRow, Given>),
  lock: () => true,
  show: ({ mode, values }) => mode !== 'edit' || !values.editFollowUpData?.length,
};

export const malariaSlide: Field<Care, Given> = {
  kind: 'yesNo',
  name: 'isMalariaSlide',
  label: text('Malaria Slide Made'),
  show: asked(),
};

export const campaignSwitch: Field<SurveyRow, Given> = {
  kind: 'yesNo',
  name: 'isDiarrhoeaCamp',
  label: text('STOP Diarrhea Campaign'),
  onChange(hand) {
    const { values, set } = hand;
    if (!isCampaign(values)) {
      // "No" once more leaves a disease row as it is.
      if (values.isEditable) set({ diseaseId: 0, diseaseType: null, isEditable: false });
      return;
    }
    const diarrhoea = ofType(hand).find(({ id }) => id === DIARRHOEA);
    const disease = diarrhoea && { diseaseId: DIARRHOEA, diseaseType: labelOf(diarrhoea, currentLanguage()) };
    set({ isEditable: true, ...disease, ...(disease && forgetName(hand)) });
  },
};

const OLDEST = 5;
const tooOld = text('Age should be less than and equal to 5 years ');
const isChild = ({ values }: At) => isCampaign(values);

export const childFields: readonly Field<SurveyRow, Given>[] = [
  { kind: 'text', name: 'name', label: text('Child Name'), star: true, show: isChild },
  {
    kind: 'number',
    name: 'age',
    label: text('Age in years'),
    star: true,
    show: isChild,
    rules: [(age) => (Number(age) > OLDEST ? tooOld : undefined)],
    onChange({ values, set }) {
      if (Number(values.age) <= OLDEST) return;
      set({ age: null });
      AppOkAlert(t(tooOld));
    },
  },
  { kind: 'choice', name: 'genderId', label: text('Gender'), items: genders, star: true, show: isChild },
  { kind: 'yesNo', name: 'isOrsMethodExp', label: text('ORS method explained'), show: isChild },
  { kind: 'yesNo', name: 'isInfected', label: text('Child has diarrhoea'), show: isChild },
  { kind: 'yesNo', name: 'isReferred', label: text('Child was referred'), show: isChild },
  { kind: 'text', name: 'motherName', label: text('Mother Name'), show: isChild },
];

/** Says what each row lacks of its service or facility, and then each follow-up. */
export const careIsTold: Check<Survey, Given> = ({ messages }) => {
  const firstOfRow = new Map<string, [path: string, message: string]>();
  for (const [path, message] of Object.entries(messages)) {
    const row = /^(.*)\.(serviceRecDate|facSubtypeId|facName)$/.exec(path)?.[1];
    if (row && !firstOfRow.has(row)) firstOfRow.set(row, [path, message]);
  }
  const isFollowUp = ([path]: [string, string]) => Number(path.includes('editFollowUpData'));
  const wrong = [...firstOfRow.values()].sort((one, other) => isFollowUp(one) - isFollowUp(other));
  return wrong[0] && alert([...new Set(wrong.map(([, message]) => message))], wrong[0][0]);
};

export const hasRows: Check<Survey, Given> = ({ values }) =>
  !values.homeSurveyDiseaseList?.length && alert(enterDetails, 'homeSurveyDiseaseList');

/** True where each child that was begun has a name, an age and a gender. */
export const areComplete = (children: readonly SurveyRow[]): boolean => children.every(isComplete);
