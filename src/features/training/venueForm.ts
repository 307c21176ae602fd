import { text } from '@/base/texts';
import type { Field, FormDeclaration } from '@/forms/declaration';

import type { Venue } from './kinds';

export const noVenue: Venue = { venueName: '', longitude: '', latitude: '' };

export interface Given {
  /** The pop-up opens again with what she had typed. */
  remember: (venue: Venue) => void;
}

const typed = (name: keyof Venue, label: string, required: string, most?: number): Field<Venue, Given> => ({
  // Not a decimal field, which has no minus sign.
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
