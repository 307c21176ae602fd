// What the pop-ups ask before a vaccine is recorded, and how they differ.
import { DateHelper, DateUtils } from '@/base/dates';
import { t, text } from '@/base/texts';
import { alertIfWrong } from '@/forms/check';
import type { Field, FormDeclaration } from '@/forms/declaration';

import { aYearAgo } from './periods';
import { NO, YES, type Session, type Vaccine, type VaccineRow } from './vaccination';
import { sureAbout } from './wording';

export const CONFIRMATION = text('Vaccination Confirmation Form');
export const ABOUT_TO_ADD = text('Are you sure about to add');

/** Asks whether she means this vaccine. "No" closes the pop-up. */
export const confirmation = (
  doing: string,
): Field<{ addVaccine: number }, { vaccine: Vaccine; close: () => void }> => ({
  kind: 'options',
  name: 'addVaccine',
  label: ({ given }) => sureAbout(doing, given.vaccine),
  star: true,
  items: () => [
    { id: YES, label: t('Yes') },
    { id: NO, label: t('No') },
  ],
  onChange: ({ values, given }) => values.addVaccine === NO && given.close(),
});

export const sessionFields: readonly Field<Session, unknown>[] = [
  { kind: 'text', name: 'sessionName', label: text('Session Name'), placeholder: text('Session Name') },
  {
    kind: 'text',
    name: 'vaccinationPlace',
    label: text('Vaccination Place'),
    placeholder: text('Vaccination Place'),
  },
];

export interface Dated extends Session {
  addVaccine: number;
  vaccinationDate: string | null;
}

export interface DateGiven {
  vaccine: Vaccine & Pick<VaccineRow, 'vaccEligStart'>;
  /** The day at which the calendar opens while none is chosen. */
  opensOn?: string | null;
  close: () => void;
  picked?: (date: string) => void;
}

interface Differences {
  title?: string;
  doing?: string;
  earliest: 'eligible' | 'aYearAgo';
  session?: true;
  /** Picking the date records the vaccine: there is no "Submit". */
  atOnce?: true;
}

export interface DatePopUp {
  title: string;
  /** Picking a date records the vaccine. The pop-up begins without one, since picking the same again does nothing. */
  atOnce?: true;
  /** Whether the pop-up's calendar has any day for the vaccine. */
  hasDay: (vaccine: Pick<VaccineRow, 'vaccEligStart'>) => boolean;
  form: FormDeclaration<Dated, DateGiven>;
}

const popUp = ({
  title = CONFIRMATION,
  doing = ABOUT_TO_ADD,
  earliest,
  session,
  atOnce,
}: Differences): DatePopUp => ({
  title,
  atOnce,
  hasDay: ({ vaccEligStart }) =>
    earliest !== 'eligible' ||
    DateHelper.formatToDateYYYYMMDD(vaccEligStart ?? null) <= DateUtils.getTodayDateNew(),
  form: {
    name: 'vaccineDate',
    fields: [
      confirmation(doing),
      ...(session ? sessionFields : []),
      {
        kind: 'date',
        name: 'vaccinationDate',
        label: text('Vaccination Date'),
        required: text('Please select vaccination Date'),
        from: ({ given }) => (earliest === 'eligible' ? given.vaccine.vaccEligStart : aYearAgo()),
        to: () => new Date(),
        opensOn: ({ given }) => given.opensOn ?? new Date(),
        onChange: ({ values, given }) =>
          atOnce && values.vaccinationDate && given.picked?.(values.vaccinationDate),
      },
    ],
    showButton: () => !atOnce,
    checks: [alertIfWrong('vaccinationDate')],
  },
});

export const datePopUps = {
  newRecord: popUp({ earliest: 'eligible' }),
  openedRecord: popUp({ title: '', earliest: 'aYearAgo', atOnce: true }),
  // A child of two had its first vaccines more than a year ago.
  acceptedDate: popUp({ doing: text('Are you sure about to edit'), earliest: 'eligible' }),
  vaccinesDue: popUp({ earliest: 'aYearAgo', session: true }),
  childrenDue: popUp({ earliest: 'eligible', session: true }),
  listedRecord: popUp({ doing: text('Are you sure about to edit'), earliest: 'aYearAgo' }),
};
