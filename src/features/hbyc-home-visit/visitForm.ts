import { text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { toastIf, toastIfEmpty } from '@/forms/check';
import { fieldsNamed, reasonOnBehalf } from '@/forms/commonFields';
import type { CommonOptions, Field, FormDeclaration } from '@/forms/declaration';
import { childColors } from '@/forms/options';
import { letters, mobileNumber } from '@/forms/rules';
import { RoleId } from '@/records/chain';

import { SCHEDULED_TRIBE, type Family } from '../families/family';
import { adolescentsAddUp, childrenAddUp, familyForm, type FamilyGiven } from '../families/familyForm';

import type { HomeVisit } from './visit';

interface VisitGiven extends FamilyGiven {
  isForApproval: boolean;
  /** The server listed the opened household without any list of statuses. */
  lacksStatuses: boolean;
}
type VisitField = Field<HomeVisit, VisitGiven>;

/** A field of the household form, with what this form says differently. */
const ofFamily = (name: keyof Family, own?: Partial<CommonOptions<HomeVisit, VisitGiven>>) =>
  fieldsNamed(familyForm, name).map((field) => ({ ...field, ...own }) as VisitField);

export const visitForm: FormDeclaration<HomeVisit, VisitGiven> = {
  name: 'hbycHomeVisit',
  fields: [
    ...ofFamily('villageId', { required: text('Please Enter village') }),
    ...ofFamily('wardId'),
    ...ofFamily('tolaName', {
      show: undefined,
      required: text('Please Enter Tola'),
      rules: [letters(text('Please enter without special characters'))],
    }),
    ...ofFamily('name'),
    ...ofFamily('mobNo', {
      required: text('Please Enter MobileNumber'),
      // A new household has the number 0 until she types one.
      rules: [
        (value) => (Number(value) === 0 ? text('Please Enter MobileNumber') : undefined),
        mobileNumber(undefined, text('too long')),
      ],
    }),
    ...ofFamily('encrAadharNo'),
    ...ofFamily('religionId', { required: text('Please select Religion') }),
    // This form does not ask about a vulnerable tribal group, so it must not answer "no".
    ...ofFamily('casteId', {
      onChange: ({ values, set }) =>
        set({ pvgts: sameId(values.casteId, SCHEDULED_TRIBE) && values.pvgts === true ? true : '' }),
    }),
    ...fieldsNamed(
      familyForm,
      'fcounts',
      'mcounts',
      'transCount',
      'childs0to9',
      'mchild',
      'fchild',
      'transChild',
    ),
    ...fieldsNamed(
      familyForm,
      'adolescents',
      'madolescent',
      'fadolescent',
      'transAdolescent',
      'totalMbrCounts',
    ),
    {
      kind: 'count',
      name: 'mcpWeight',
      tens: true,
      label: text('If yes then mention the weight recoreded in the MCP Card (kg)'),
      star: true,
    },
    {
      kind: 'choice',
      name: 'ancTypeId',
      label: text(
        'If yes, then according to the MCP card mention the cetogary in which child falls (green, yellow & red)',
      ),
      placeholder: text('Select '),
      items: childColors,
      star: true,
    },
    {
      kind: 'yesNo',
      name: 'isPmsma',
      label: text('Whether the AWW record length/height according to the weight (yes/no)'),
      star: true,
    },
    {
      kind: 'count',
      name: 'mcpHeight',
      tens: true,
      label: text('If yes, then mention the length/height recoreded in MCP Card (cm.)'),
      star: true,
    },
    ...ofFamily('familyRegistrationStatus', {
      required: ({ given }) => (given.lacksStatuses ? undefined : text('Please Select Family Status')),
    }),
    ...ofFamily('nextSurveyDate'),
    {
      ...reasonOnBehalf,
      // The urban worker is asked for a reason, too.
      show: ({ mode, role, given }) =>
        mode !== 'view' &&
        role !== RoleId.KORVEL_RURAL &&
        role !== RoleId.BAF &&
        !(role === RoleId.KORVEL_SATHI_RURAL && given.isForApproval),
    },
    {
      kind: 'yesNo',
      name: 'otherSchemesDiscussed',
      label: text('Discussion on other government schemes.'),
      star: true,
    },
  ],
  checks: [
    toastIfEmpty('villageId', text('Please Select Village')),
    toastIfEmpty('wardId', text('Please Select Ward')),
    toastIfEmpty('name', text('Please Enter Head Member in The Family')),
    toastIfEmpty('mobNo', text('Please Enter Mobile Number')),
    toastIfEmpty('encrAadharNo', text('Please Enter Aadhar Number')),
    toastIfEmpty('religionId', text('Please Choose ReligionID')),
    toastIfEmpty('casteId', text('Please Choose CasteID')),
    toastIfEmpty('totalMbrCounts', text('Please Enter Total Members in The Family')),
    childrenAddUp,
    (at) => {
      const { adolescents, madolescent, fadolescent, transAdolescent } = at.values;
      return adolescents > madolescent + fadolescent + transAdolescent && adolescentsAddUp(at);
    },
    toastIf(
      'familyRegistrationStatus',
      ({ values, given }) => !given.lacksStatuses && values.familyRegistrationStatus.length === 0,
      text('Please Select Family Status'),
    ),
    toastIfEmpty('tolaName', text('Please Enter Tola Name')),
  ],
};
