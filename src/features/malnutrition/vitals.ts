// What is measured at admission, at discharge and at each visit.
import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { alertIf } from '@/forms/check';
import type { Check, CommonOptions, TextField } from '@/forms/declaration';

import { isNumber } from './treatment';

export const measures = {
  weight: {
    label: text('Weight(gms)'),
    range: [0, 20000, text('Weight must be greater than 0 and less than 20000g')],
  },
  height: {
    label: text('Height'),
    range: [0, 110, text('Height must be greater than 0 and less than 110 cms')],
  },
  whsd: {
    label: text('W/H SD Score'),
    range: [0, 110, text('WH/SD must be greater than 0 and less than 110 cms')],
  },
  muac: {
    label: text('MUAC(cm)'),
    range: [0, 110, text('MUAC must be greater than 0 and less than 110 cms')],
  },
  hb: { label: text('HB'), range: [1, 17, text('HB must be greater than 1 and less than 17')] },
  sugar: {
    label: text('Blood Sugar'),
    range: [1, 300, text('Sugar must be greater than 1 and less than 300')],
  },
  syrup: { label: text('Quantity(ml)'), range: [-Infinity, 10, text('Quantity should be below 10ml')] },
} as const;

type Measure = keyof typeof measures;
type Name<Values> = NoInfer<keyof Values & string>;
type ReadingField<Values, Given> = CommonOptions<Values, Given> & TextField;

/** Tells why a reading is out of its range. Decimals do not count, the limits themselves pass, and so do words. */
export function outOfRange(measure: Measure, typed: unknown): string | undefined {
  const [min, max, message] = measures[measure].range;
  const whole = parseInt(String(typed), 10);
  return whole < min || whole > max ? message : undefined;
}

/** A reading that is taken as it is typed. */
export const anyReading = <Values, Given>(
  measure: Measure,
  name: Name<Values>,
  maxLength?: number,
): ReadingField<Values, Given> => ({
  kind: 'signed',
  name,
  label: measures[measure].label,
  star: true,
  half: true,
  maxLength,
});

/** A reading that is refused and emptied at the key press that takes it out of its range. */
export const reading = <Values, Given>(
  measure: Measure,
  name: Name<Values>,
  maxLength: number,
  more?: NoInfer<Partial<CommonOptions<Values, Given>>>,
): ReadingField<Values, Given> => ({
  ...anyReading<Values, Given>(measure, name, maxLength),
  ...more,
  onChange({ values, set }) {
    const message = outOfRange(measure, values[name]);
    if (!message) return;
    set({ [name]: null } as Partial<Values>);
    AppOkAlert(t(message));
  },
});

/** Refuses a reading that is missing or no number. 0 is a reading. */
export const alertIfMissing = <Values, Given>(name: Name<Values>, message: string): Check<Values, Given> =>
  alertIf<Values, Given>(name, ({ values }) => !isNumber(values[name]), message);

export const noSugar = text('Please Enter Sugar value');

/** Tells what is wrong with the sugar at the save, where its decimals count. */
export function sugarMessage(value: unknown): string | undefined {
  if (!isNumber(value)) return noSugar;
  if (Number(value) < 1) return text('Minimum value 1');
  return Number(value) > 300 ? text('Sugar must be less than 300') : undefined;
}
