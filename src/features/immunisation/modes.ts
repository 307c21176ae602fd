import { text } from '@/base/texts';
import { defineMode } from '@/records/chain';

export const childVaccinationMode = defineMode({
  key: 'childVaccination',
  modeId: 12,
  modeName: 'CHILD_VACC',
  counts: ['childVaccRecords', 'approvalStatusChildVacc'],
  approval: { title: text('Child Vaccination'), formId: 901, list: 'VaccinationsFormsListPage' },
});
