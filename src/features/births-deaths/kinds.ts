import { t, text } from '@/base/texts';
import { checkApprovalEligibilityStatus, RoleId, supervisorRoles } from '@/records/chain';
import { defineKind, eachWithin, type AnyRecord, type Follows, type RecordKind } from '@/records/kinds';
import { api, listOf } from '@/server/api';
import * as names from '@/store/names';

import { aadhaarOf, eligibleCouple } from '../couples/couple';
import { family, homeOfFamily, placeNames } from '../families/family';
import { childList, detailsOfNewborn } from '../home-visits/childKinds';

import {
  birthBody,
  followsWeight,
  inKilograms,
  instituteOf,
  twinIn,
  twinOf,
  withStatusesOfBoth,
  type Birth,
} from './birth';
import { currentAddress, deathBody, permanentAddress, sameAddress, type Death } from './death';
import { ageOf, allowedType, answersOfType } from './deathType';
import { birthMode, deathMode } from './modes';
import { asSent } from './registration';

const toFamily = {
  kind: family,
  link: 'familyMbrId',
  takes: { familyMbrId: 'familyMbrId' },
  copies: homeOfFamily,
} as const;

/** Births and deaths stand in the approval matrix as every other kind does. No caller in the app. */
export const checkApprovalChildBirthStatus = checkApprovalEligibilityStatus;
export const checkApprovalDeathStatus = checkApprovalEligibilityStatus;

const ofRequest = ['levelOfUser', 'hidden', 'mode', 'requestLogId', 'hierarchyTypeId'];
const twinFields = ['childName2', 'genderId2', 'brTime2', 'brWeightGram2', 'brWeightKg2'] as const;

declare module '@/server/requests' {
  interface Bodies {
    saveChildBirthReg: Partial<Birth>;
    saveChildDeathReg: Partial<Death>;
  }
}

export const birth: RecordKind<Birth> = defineKind<Birth>({
  title: text('Birth Registration'),
  entity: 'BirthRegistration',
  listName: names.BIRTH_REGISTRATION_LIST,
  mode: birthMode,
  form: 'BirthRegistrationScreen',
  save: (query, body) => api.user.saveChildBirthReg(query, asSent(body)),
  list: api.user.getBirthListById,
  body: birthBody,
  aadhaar: ['encrAadharNo'],
  needs: [
    {
      kind: eligibleCouple,
      link: 'ecId',
      takes: { ecId: 'id', motherRegNo: 'regNo' },
      takesAll: true,
      copies: {
        familyMbrId: 'familyMbrId',
        motherName: 'femaleName',
        fatherName: 'husbandName',
        motherAadhaar: aadhaarOf,
        encrAadharNo: 'encrAadharNo',
        mobNo: 'mobNo',
      },
    },
    { ...toFamily, copies: { ...homeOfFamily, tolaName: 'tolaName', mohalla: 'mohalla' } },
  ],
  // These lists name the newborn. They come at once: the first visit is due the next day, perhaps without network.
  changes: () => [birthWithTreatment, childList, detailsOfNewborn],
  fixed: [...ofRequest, 'isDirect', 'isOrphan'],
  echo: twinOf,
  overNewest: withStatusesOfBoth,
  follows: [
    // Caste, religion and tola may be typed, too: somebody's correction of them stays.
    { from: ['familyMbrId'], gives: ['ecId', ...placeNames], called: text('Family ID') },
    // What the form takes over of the mother: another one has numbers of her own.
    {
      from: ['familyMbrId', 'ecId'],
      gives: ['motherName', 'fatherName', 'mobNo', 'motherAadhaar', 'encrAadharNo', 'motherRegNo'],
      called: text('Mother Name'),
    },
    { from: ['brWeightGram'], gives: ['brWeightKg', 'isHighRisk'], by: followsWeight },
    {
      from: ['brWeightGram2'],
      gives: ['brWeightKg2'],
      by: ({ brWeightGram2 }) => ({ brWeightKg2: inKilograms(brWeightGram2) }),
    },
    { from: [...twinFields, 'birthStatusList'], gives: [...twinFields, 'twinList'], by: twinIn },
    { from: ['brPlace'], gives: ['instTypeId', 'instName'], by: instituteOf, called: text('Place of Birth') },
    { from: ['instTypeId'], gives: ['instName'], called: text('Institution Type') },
  ],
  identity: ['familyMbrId', 'childName', 'dob'],
  called: ({ childName }) => childName,
  decision: { roles: [...supervisorRoles, RoleId.ANM] },
});

export const toBirth = { kind: birth, link: 'childId', takes: { childId: 'id', familyMbrId: 'familyMbrId' } };

/** What is asked of a death of this type alone. */
const asked = (...above: readonly (readonly [name: keyof Death & string, called: string])[]) =>
  above.map(([name, called]): Follows<Death> => ({
    from: [name],
    gives: ['husbandName', 'rchNo', 'deathReasonId'],
    by: answersOfType,
    called,
  }));

export const death = defineKind<Death>({
  title: text('Death Registration'),
  entity: 'DeathRegistration',
  listName: names.DEATH_REGISTRATION_LIST,
  mode: deathMode,
  form: 'DeathRegistrationScreen',
  save: (query, body) => api.user.saveChildDeathReg(query, asSent(body)),
  list: api.user.getDeathListById,
  body: deathBody,
  needs: [toFamily],
  fixed: [...ofRequest, 'korvelId', 'workingOnBehalfOfOthers'],
  follows: [
    { from: ['familyMbrId'], gives: ['casteId', 'religionId', ...placeNames] },
    { from: ['dob', 'deathDate'], gives: ['age'], by: (values) => ({ age: ageOf(values) }) },
    { from: ['age', 'genderId'], gives: ['deathTypeId', 'deathReasonId'], by: allowedType },
    // Age and gender decide on the type, too.
    ...asked(
      ['deathTypeId', text('Type of Death')],
      ['dob', text('Date of Birth')],
      ['genderId', text('Gender')],
    ),
    ...eachWithin<Death>(
      ['cdistrictId', text('District')],
      ['cblockId', text('Block')],
      ['cclusterId', text('Cluster')],
      ['chscHwcId', text('HSC/HWC')],
      ['cvillageId', text('Village')],
      ['cwardId'],
    ),
    ...eachWithin<Death>(
      ['plocationTypeId', text('Location Type')],
      ['ptolaName'],
      ['pmohalla'],
      ['pblockTypeId', text('Block Type')],
      ['pdistrictId', text('District')],
      ['pblockId', text('Block')],
      ['pclusterId', text('Cluster')],
      ['phscHwcId', text('HSC/HWC')],
      ['pvillageId', text('Village')],
      ['pwardId'],
    ),
    // Whoever gave the last word on the tick has also given the address under it.
    { from: ['isCrPr'], gives: permanentAddress, called: text('Same as the current address') },
    {
      from: ['isCrPr', ...currentAddress],
      gives: permanentAddress,
      by: (values) => (values.isCrPr ? sameAddress(values) : {}),
    },
  ],
  identity: ['deceasedName', 'deathDate'],
  keptMessage: (isEdit) => (isEdit ? t('Record updated successfully') : undefined),
  called: ({ deceasedName }) => deceasedName,
  // The ANM decides on births, but only reads deaths.
  decision: { roles: supervisorRoles },
});

/** Each child with its treatment for malnutrition. Four empty values mean that the server has not told of it. */
export const birthWithTreatment: RecordKind<AnyRecord> = defineKind<AnyRecord>({
  title: text('Malnutrition treatment of each child'),
  entity: 'BirthRegistrationmtc',
  listName: names.BIRTH_REGISTRATION_LIST_MTC,
  list: api.user.getMtcListByChildId,
  askedAs: 'user',
  each: {
    kind: birth,
    item: ({ id }) => Number(id),
    column: 'id',
    unanswered: (child, { isAdmitted, isDischarged, followUp, mtcVital } = {}) => ({
      child,
      isAdmitted,
      isDischarged,
      followUp,
      mtcVital,
    }),
  },
  read(reply, child) {
    const { isAdmitted, isDischarged, mtcFollowup, mtcVital } = listOf<AnyRecord>(reply)[0] ?? {};
    return [
      {
        child,
        isAdmitted: isAdmitted ?? false,
        isDischarged: isDischarged ?? false,
        followUp: JSON.stringify(mtcFollowup ?? null),
        mtcVital: JSON.stringify(mtcVital ?? null),
      },
    ];
  },
  columns: ({ child, ...treatment }) => ({
    ...treatment,
    id: (child as AnyRecord).id,
    json: JSON.stringify(child),
    isCompleted: false,
  }),
  late: 3,
});
