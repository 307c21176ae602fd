import { text } from '@/base/texts';
import type { Field, FormDeclaration } from '@/forms/declaration';

import type { Venue } from './kinds';

export const noVenue: Venue = { venueName: '', longitude: '', latitude: '' };

export interface Given {
  /** Keeps what she types: the pop-up opens again with it. */
  remember: (venue: Venue) => void;
}

const typed = (name: keyof Venue, label: string, required: string, most?: number): Field<Venue, Given> => ({
  // A text field takes the minus sign, which a decimal field lacks.
  kind: 'text',
  name,
  label,
  required,
  rules: most
    ? [
        (value) =>
          /^[+-]?\d+(\.\d+)?$/.test(String(value).trim()) && Math.abs(Number(value)) <= most
            ? undefined
            : required,
      ]
    : [],
  onChange: ({ values, given }) => given.remember({ ...values }),
});

export const venueForm: FormDeclaration<Venue, Given> = {
  name: 'trainingVenue',
  fields: [
    typed('venueName', text('Venue'), text('Please enter the name of the venue')),
    typed('longitude', text('Longitude'), text('Please enter a longitude from -180 to 180'), 180),
    typed('latitude', text('Latitude'), text('Please enter a latitude from -90 to 90'), 90),
  ],
};
