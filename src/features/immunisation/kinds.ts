import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { defineKind, type AnyRecord } from '@/records/kinds';
import { api, dataOf } from '@/server/api';
import * as names from '@/store/names';

import { toBirth } from '../births-deaths/kinds';

export const childVaccination = defineKind<AnyRecord>({
  title: text('Child Vaccination Registration'),
  entity: 'ChildVaccination',
  listName: names.CHILD_VACCINATION_LIST,
  mode: 'childVaccination',
  save: api.user.saveChildVaccinationReg,
  list: api.user.getChildVaccListById,
  needs: [{ ...toBirth, takes: { ...toBirth.takes, ecId: 'ecId' } }],
  identity: ['childId'],
  called: ({ beneficiaryName }) => beneficiaryName,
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
  columns: ({ childId, entry }) => ({ id: Number(childId), childId, json: JSON.stringify(entry) }),
  own: true,
  late: 4,
});
