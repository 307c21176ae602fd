import { DateHelper } from '@/base/dates';
import { text } from '@/base/texts';
import { alertIfEmpty } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';

import { today } from './sections';
import type { Visit } from './treatment';
import { alertIfMissing, reading } from './vitals';

export const isOpen = (visits: readonly Visit[], place: number): boolean =>
  place === 0 || !!visits[place - 1]?.followupDate;

/** Begins with the planned day as that of the visit, unless it is still to come. */
export function startOfVisit(visit: Visit): Visit {
  const day = DateHelper.formatToDateYYYYMMDD;
  const planned = day(visit.scheduleDate);
  return { ...visit, followupDate: day(visit.followupDate) || (planned <= day(today()) && planned) || null };
}

export const visitForm: FormDeclaration<Visit, { dischargeDate: string | null }> = {
  name: 'mtcVisit',
  fields: [
    { kind: 'date', name: 'scheduleDate', label: text('Scheduled Date'), star: true, lock: () => true },
    {
      kind: 'date',
      name: 'followupDate',
      label: text('Follow Up Date'),
      star: true,
      from: ({ given }) => given.dischargeDate,
      to: today,
    },
    { kind: 'text', name: 'schedulePlace', label: text('MTC Name'), star: true },
    reading('weight', 'followupWeight', 5),
    reading('height', 'followupHeight', 5),
    reading('whsd', 'followupWhsdScore', 4),
    reading('muac', 'followupMuac', 4),
  ],
  checks: [
    alertIfEmpty('schedulePlace', text('Please Enter place')),
    alertIfEmpty('followupDate', text('Please Select Follow up date')),
    alertIfMissing('followupHeight', text('Please Enter height')),
    alertIfMissing('followupWeight', text('Please Enter Weight')),
    alertIfMissing('followupWhsdScore', text('Please Enter Whsd score')),
    alertIfMissing('followupMuac', text('Please Enter Muac score')),
  ],
};
