import { t, text } from '@/base/texts';
import { sameId } from '@/components/pickers/items';
import { checkApprovalEligibilityStatus, RoleId, supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord, type RecordKind } from '@/records/kinds';
import { api, listOf } from '@/server/api';
import * as names from '@/store/names';

import { aadhaarOf, eligibleCouple } from '../couples/couple';
import { homeOfFamily, placeNames, toFamily } from '../families/family';
import { childList, detailsOfNewborn } from '../home-visits/childKinds';

import { birthBody, twinOf, type Birth } from './birth';
import { currentAddress, deathBody, permanentAddress, type Death } from './death';
import { CDR } from './deathType';
import { birthMode, deathMode } from './modes';
import { asSent } from './registration';

/** Births and deaths stand in the approval matrix as every other kind does. No caller in the app. */
export const checkApprovalChildBirthStatus = checkApprovalEligibilityStatus;
export const checkApprovalDeathStatus = checkApprovalEligibilityStatus;

const ofRequest = ['levelOfUser', 'hidden', 'mode', 'requestLogId', 'hierarchyTypeId'];
/** What the form takes over of the mother: another one has numbers of her own. */
const ofMother = ['motherName', 'fatherName', 'mobNo', 'motherAadhaar', 'encrAadharNo', 'motherRegNo'];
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
  // These lists name the newborn. They come at once: the first visit is due the next day, perhaps without network. A
  // twin has a birth of her own, which follows the record of the first child.
  changes: (record) => [
    ...(Object.values(twinOf(record)).some(Boolean) ? [birth] : []),
    birthWithTreatment,
    childList,
    detailsOfNewborn,
  ],
  fixed: [...ofRequest, 'isDirect', 'isOrphan'],
  echo: twinOf,
  workedOut: ['brWeightKg', 'isHighRisk', 'brWeightKg2'],
  together: [
    ['familyMbrId', 'ecId', 'casteId', 'religionId', 'tolaName', ...placeNames, ...ofMother],
    ['brWeightGram', 'brWeightKg', 'isHighRisk'],
    [...twinFields, 'birthStatusList', 'twinList'],
    ['brPlace', 'instTypeId', 'instName'],
  ],
  identity: ['familyMbrId', 'childName', 'dob'],
  // Many newborns have no name of their own yet.
  called: ({ childName, motherName }) => [childName, motherName].filter(Boolean).join(' · '),
  decision: { roles: [...supervisorRoles, RoleId.ANM] },
});

export const toBirth = { kind: birth, link: 'childId', takes: { childId: 'id', familyMbrId: 'familyMbrId' } };

const nameIn = (name: unknown): string =>
  String(name ?? '')
    .trim()
    .toLowerCase();

/** A new birth of the deceased, or of a twin. The server looks for the child of a death among the births that it has. */
const isBirthOf = ({ familyMbrId, deceasedName }: Death, record: AnyRecord): boolean =>
  !Number(record.id) &&
  sameId(record.familyMbrId, familyMbrId) &&
  [record.childName, twinOf(record).childName2].some((name) => nameIn(name) === nameIn(deceasedName));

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
  after: (record) => (record.id ? [] : [{ kind: birth, when: (child) => isBirthOf(record, child) }]),
  // The death of a child ends its visits, and one that is put right may begin them again.
  changes: ({ deathTypeId }) => (Number(deathTypeId) === CDR ? [childList] : []),
  fixed: [...ofRequest, 'korvelId', 'workingOnBehalfOfOthers'],
  workedOut: ['age'],
  together: [
    ['familyMbrId', 'casteId', 'religionId', ...placeNames],
    ['dob', 'deathDate', 'genderId', 'age', 'deathTypeId', 'deathReasonId', 'husbandName', 'rchNo'],
    ['isCrPr', ...currentAddress],
    ['isCrPr', ...permanentAddress],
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
  requestedAs: 'user',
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
  rowColumns: ({ child, ...treatment }) => ({
    ...treatment,
    id: (child as AnyRecord).id,
    json: JSON.stringify(child),
    isCompleted: false,
  }),
  late: 3,
});
