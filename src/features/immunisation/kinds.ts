import { DateHelper, DateUtils } from '@/base/dates';
import { t, text } from '@/base/texts';
import { RoleId, supervisorRoles } from '@/records/chain';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api, dataOf } from '@/server/api';
import * as names from '@/store/names';

import { toBirth } from '../births-deaths/kinds';
import { asKept, asSent } from '../births-deaths/registration';

import { childVaccinationMode } from './modes';
import type { VaccinationRecord } from './vaccination';

declare module '@/server/requests' {
  interface Bodies {
    saveChildVaccinationReg: Partial<VaccinationRecord>;
  }
}

export const childVaccination = defineKind<VaccinationRecord>({
  title: text('Child Vaccination Registration'),
  entity: 'ChildVaccination',
  listName: names.CHILD_VACCINATION_LIST,
  mode: childVaccinationMode,
  form: 'ChildVaccinationScreen',
  save: (query, body) => api.user.saveChildVaccinationReg(query, asSent(body)),
  list: api.user.getChildVaccListById,
  body: asKept,
  fixed: ['levelOfUser', 'requestLogId', 'hierarchyTypeId'],
  rows: { vaccinList: 'vaccineId' },
  needs: [
    {
      ...toBirth,
      link: 'childId',
      takes: { ...toBirth.takes, ecId: 'ecId' },
      copies: {
        beneficiaryName: 'childName',
        guardianName: 'motherName',
        genderId: 'genderId',
        dob: 'dob',
        casteId: 'casteId',
        religionId: 'religionId',
        villageId: 'villageId',
        wardId: 'wardId',
        mobNo: 'mobNo',
        tolaName: 'tolaName',
      },
    },
  ],
  workedOut: ['age'],
  fromCopied: ({ id, dob }) => (id ? {} : { age: DateUtils.getAge(dob) }),
  identity: ['childId'],
  parts: ({ vaccinList }) => vaccinList?.map(({ vaccineId }) => vaccineId),
  partsStay: true,
  called: ({ beneficiaryName, guardianName }) => [beneficiaryName, guardianName].filter(Boolean).join(' · '),
  keptMessage: (isEdit) => (isEdit ? undefined : t('Offline Record Inserted successfully')),
  decision: {
    roles: [...supervisorRoles, RoleId.ANM],
    keys: ({ regNo, hashCode }) => ({ regNo, hashCode: hashCode || null }),
  },
});

export const vaccinationOverview = defineKind<AnyRecord>({
  title: text('Vaccinations of the last months'),
  entity: 'ChildVaccinationOverview',
  list(query) {
    const today = new Date();
    const fromDate = new Date(today.getFullYear(), today.getMonth() - 3, today.getDate());
    return api.user.getVaccinesOverviewDetails(query, {
      fromDate: DateHelper.formatToDateYYYYMMDD(fromDate),
      toDate: DateHelper.formatToDateYYYYMMDD(today),
    });
  },
  read: (reply) => Object.entries(dataOf(reply) ?? {}).map(([childId, entry]) => ({ childId, entry })),
  rowColumns: ({ childId, entry }) => ({ id: Number(childId), childId, json: JSON.stringify(entry) }),
  own: true,
  late: 4,
});
