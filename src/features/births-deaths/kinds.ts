import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api, listOf } from '@/server/api';
import * as names from '@/store/names';

import { eligibleCouple } from '../couples/couple';
import { family } from '../families/family';

export const birth = defineKind<AnyRecord>({
  title: text('Birth Registration'),
  entity: 'BirthRegistration',
  listName: names.BIRTH_REGISTRATION_LIST,
  mode: 'birth',
  save: api.user.saveChildBirthReg,
  list: api.user.getBirthListById,
  needs: [
    { kind: family, link: 'familyMbrId', takes: { familyMbrId: 'familyMbrId' } },
    { kind: eligibleCouple, link: 'ecId', takes: { ecId: 'id', motherRegNo: 'regNo' } },
  ],
  identity: ['familyMbrId', 'childName', 'dob'],
  called: ({ childName }) => childName,
});

export const toBirth = { kind: birth, link: 'childId', takes: { childId: 'id', familyMbrId: 'familyMbrId' } };

export const death = defineKind<AnyRecord>({
  title: text('Death Registration'),
  entity: 'DeathRegistration',
  listName: names.DEATH_REGISTRATION_LIST,
  mode: 'death',
  save: api.user.saveChildDeathReg,
  list: api.user.getDeathListById,
  needs: [{ kind: family, link: 'familyMbrId', takes: { familyMbrId: 'familyMbrId' } }],
  identity: ['deceasedName', 'deathDate'],
  called: ({ deceasedName }) => deceasedName,
});

export const birthWithTreatment = defineKind<AnyRecord>({
  title: text('Malnutrition treatment of each child'),
  entity: 'BirthRegistrationmtc',
  listName: names.BIRTH_REGISTRATION_LIST_MTC,
  list: api.user.getMtcListByChildId,
  each: { kind: birth, item: ({ id }) => Number(id), column: 'id' },
  read: (reply, child) => [{ child, treatment: listOf(reply)[0] ?? {} }],
  columns: ({ child, treatment }) => {
    const { isAdmitted = false, isDischarged = false, mtcFollowup, mtcVital } = treatment as AnyRecord;
    return {
      id: (child as AnyRecord).id,
      json: JSON.stringify(child),
      isAdmitted,
      isDischarged,
      isCompleted: false,
      followUp: JSON.stringify(mtcFollowup ?? null),
      mtcVital: JSON.stringify(mtcVital ?? null),
    };
  },
  late: 3,
});
