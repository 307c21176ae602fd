import { t, text } from '@/base/texts';
import { remarkOf, RoleId, supervisorRoles } from '@/records/chain';
import { defineServerKind } from '@/records/kinds';
import { monthAndYearOf } from '@/records/rows';
import { api, dataOf, messageOf } from '@/server/api';

import { nddMode } from './modes';
import { followUpBody, listedRecord, recordBody, withDoses, type Values } from './record';

declare module '@/server/requests' {
  interface Bodies {
    saveNDDForms: Values;
  }
}

export const nddRecord = defineServerKind<Values>({
  entity: 'ndd',
  title: text('NDD'),
  mode: nddMode,
  save: api.user.saveNDDForms,
  body: recordBody,
  list: api.master.getNDDList,
  identity: ['fnYearId', 'monthId'],
  single: true,
  echo: (listed) => listedRecord(listed),
  rows: { nddDetatils: 'id' },
  // The day of a dose goes by that of the record, or of its follow-up. That one she has typed.
  workedOut: ['nddDate'],
  together: [
    ['nddDate'],
    ['nddDetatils.dmMdGiven', 'nddDetatils.nddDate'],
    ['villageId', 'wardId', 'anganwadiId'],
  ],
  overNewest: (record, newest, earlier) => withDoses(record, newest, earlier),
  form: (record) =>
    (record as { isFollowUpDone?: boolean }).isFollowUpDone ? 'NDDFollowUPUpDatePage' : 'NDDRegistrationPage',
  // It keeps the names of its request, too: her correction of a child is compared with what waits under these.
  reopened: (record) => ({
    formData: {
      ...record,
      nddDetails: record.nddDetatils.map((child) => ({ ...child, ageYears: child.ageyear })),
      anganWadiId: record.anganwadiId,
      fromDate: record.minDate,
      toDate: record.maxDate,
    },
  }),
  files: [
    {
      field: 'document',
      title: text('Document'),
      send: (query, form) => api.user.postNDDFilesUpload(form, query),
      fields: ({ id }, userCode) => ({ modeId: 47, serviceTypeId: 21, id, userCode }),
    },
  ],
  called: ({ monthId, fnYearId }) => monthAndYearOf({ monthId, fnYearId }),
  success: (_, reply) => messageOf(reply),
  decision: {
    keys: () => ({}),
    remark: remarkOf(RoleId.UCF, 'UCF approved'),
    success(approved, reply) {
      const outcome = approved ? t('Record Approved successfully') : t('Record Rejected successfully');
      return `${t('NDD Id')} ${dataOf(reply)?.id ?? ''}\n${outcome}`;
    },
    roles: supervisorRoles,
  },
});

export const nddFollowUp = defineServerKind<Values>({
  ...nddRecord,
  body: followUpBody,
  // Its form takes a child of whom nothing was said for one without a dose.
  echo: (listed) => listedRecord(listed, 'No'),
});
