// The checklist with one named field for each question. This one can be filled in without network.
import { t, text } from '@/base/texts';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { onBehalf } from '@/records/request';
import { api, dataOf, fieldsOf, isOk, listOf, type ApiReply } from '@/server/api';

import { family } from '../families/family';

import { cbacMode } from './modes';

/** The record's keys, in its order and in the server's own spelling. */
const singleValues = [
  'visitDate',
  'nameofkorvel',
  'nameofmpw',
  'village',
  'healthsubcentre',
  'phc_uphc',
  'name',
  'dob',
  'age',
  'gender',
  'address',
  'aadharNo',
  'familyMbrId',
  'state_health_insurance',
  'name_of_scheme',
  'contact_number',
  'visible_defect',
  'specification',
  'what_your_age',
  'smoke_gutkha',
  'alcohal',
  'measurement_of_waist',
  'physical_activities',
  'family_history',
  'total_score',
  'shortness_of_breath',
  'coughing_weeks',
  'blood_sputum',
  'fever_weeks',
  'loss_of_weight',
  'night_sweats',
  'anti_tb_drugs',
  'suffering_from_TB',
  'history_of_TB',
  'palm_or_sole',
  'tingling_palm',
  'cloudy_burning',
  'difficulty_in_reading',
  'eyes_week',
  'red_eyes',
  'difficulty_hearing',
  'history_fits',
  'difficulty_mouth',
  'ulcers_weeks',
  'growth_mouth',
  'white_red_patch',
  'pain_while_chewing',
  'tone_of_voice',
  'hypopigmented_patch',
  'thickened_skin',
  'nodules_on_skin',
  'numbness_palm',
  'clawing_of_fingers',
  'tingling_numbness',
  'eyelid',
  'hands_fingers',
  'Weakness_feet',
  'lump_breast',
  'blood_discharge',
  'shape_size',
  'periods',
  'menopause',
  'intercourse',
  'vaginal_discharge',
  'standing_walking',
  'physical_disability',
  'everyday_activities',
  'own_address',
  'little_interest',
  'feeling_depressed',
  'total_score1',
  'is_head_of_family',
  'screening_ncd',
  'follow_up_ncd',
  'screening_communicable',
  'follow_up_communicable',
] as const;

export type FixedName = (typeof singleValues)[number];

export interface FixedRecord extends Record<FixedName, string | number> {
  id: number;
  /** The English texts of the ticked boxes. */
  cooking_fuel: readonly string[];
  occupational_exposure: readonly string[];
}

export function CBACFormInitialValues(opened?: Partial<FixedRecord>, startsEmpty = false): FixedRecord {
  const from = startsEmpty ? undefined : opened;
  const values = singleValues.map((name) => [name, from ? from[name] : '']);
  return {
    id: from?.id ?? 0,
    ...(Object.fromEntries(values) as Record<FixedName, string | number>),
    cooking_fuel: from?.cooking_fuel ?? [],
    occupational_exposure: from?.occupational_exposure ?? [],
  };
}

function bodyOf(values: FixedRecord) {
  const { modeId, modeName } = cbacMode;
  return {
    ...CBACFormInitialValues(values),
    modeId,
    modeName,
    // These keys name the worker: without them the record would be that of the supervisor who enters it.
    ...onBehalf(values),
  };
}

/** The server need not tell the number of a new checklist. Without it, a correction would make a second one. */
async function saveFixed(query: { userCode: string }, body: FixedRecord): Promise<ApiReply> {
  const reply = await api.user.saveCbacFamilyReg({}, query, body);
  if (!isOk(reply) || body.id || dataOf<FixedRecord>(reply)?.id) return reply;
  const { workForUserCode } = body as { workForUserCode?: string };
  const listed = await api.master.getAllCBACByVillage({ userCode: workForUserCode ?? query.userCode });
  const its = ({ bnfName, familyMbrId, dob, visitDate }: AnyRecord) =>
    isAlike(body.name, bnfName) &&
    isAlike(body.familyMbrId, familyMbrId) &&
    isAlike(body.dob, dob) &&
    isAlike(body.visitDate, visitDate);
  const id = Math.max(
    0,
    ...listOf(listed)
      .filter(its)
      .map((one) => Number(one.id)),
  );
  return id ? { ...fieldsOf(reply), data: { id } } : reply;
}

export const cbacFixedForm = defineKind<FixedRecord>({
  title: text('CBAC Form'),
  entity: 'CBACForm',
  mode: cbacMode,
  form: 'CBACFormScreen',
  save: saveFixed,
  body: bodyOf,
  needs: [{ kind: family, link: 'familyMbrId', takes: { familyMbrId: 'familyMbrId' } }],
  keptMessage: (isEdit) =>
    isEdit && !acting().worker
      ? t('Record inserted successfully')
      : t('Offline Record inserted successfully'),
  called: ({ name }) => name,
  decision: { keys: () => ({}), roles: supervisorRoles },
  countedFor: [],
});
