// Functions that make fields and checks where an object alone could not be typed, or would be long.
import { isTurnedDown, messageOf, type ApiReply } from '@/server/api';

import type { CommonOptions, Field, RowsField, Situation, ValueField, When } from './declaration';

type ListsOf<Values, Row> = {
  [Name in keyof Values & string]: NonNullable<Values[Name]> extends readonly Row[] ? Name : never;
}[keyof Values & string];

type TypedRows<Values, Row, Given> = Omit<CommonOptions<Values, Given>, 'name'> &
  Omit<RowsField<Values, Given>, 'kind' | 'fields' | 'newRow'> & {
    name: ListsOf<Values, Row>;
    fields: readonly Field<Row, Given>[];
    newRow?: () => Row;
  };

/** Repeated rows whose fields are checked against the type of a row: `rows<Survey, Disease>({ … })`. */
export const rows = <Values, Row extends object, Given = undefined>(
  field: TypedRows<Values, Row, Given>,
): Field<Values, Given> => ({ ...field, kind: 'rows' });

/** The record in which a row stands. What is read from it is followed like any value. */
export const around = <Values>({ record, values }: Situation<unknown, unknown>) =>
  (record ?? values) as Readonly<Values>;

/**
 * The sum of other fields, in which a blank counts as 0. It stands behind them, as a rule at the end of a `gridRow`.
 */
export const total = <Values, Given>(
  name: NoInfer<keyof Values & string>,
  label: NoInfer<When<string, Values, Given>>,
  parts: readonly NoInfer<keyof Values>[],
): ValueField<Values, Given> => ({
  kind: 'shown',
  name,
  label,
  value: ({ values }) => parts.reduce((sum, part) => sum + (Number(values[part]) || 0), 0),
});

/**
 * For `verify`: asks the server once a number has its full length. Only its refusal counts: without an answer the
 * number stays.
 */
export const notTaken =
  <Values, Given>(
    length: number,
    lookUp: (typed: string, at: Situation<Values, Given>) => Promise<ApiReply>,
  ) =>
  async (value: unknown, at: Situation<Values, Given>): Promise<string | undefined> => {
    if (String(value).length !== length) return undefined;
    const reply = await lookUp(String(value), at);
    return isTurnedDown(reply) ? messageOf(reply) : undefined;
  };
