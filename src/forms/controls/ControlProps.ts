import type { ReactNode } from 'react';

import type { AnyField, AnySituation, AnyValues } from '../check';

/** What a field's control is handed; its texts are translated already. */
export interface ControlProps<Part> {
  field: Part & { name: string };
  /** Where the field's value lies in the form: its name, or "members.0.name" in a row. */
  path: string;
  at: AnySituation;
  label: string;
  /** The red star of a field that must be filled. */
  star?: string;
  /** The field's value; missing for a cell and for a field that `followsOwnValue`. */
  value: unknown;
  error?: string;
  locked: boolean;
  /** Takes what is typed. It is checked when the user leaves the field. */
  change: (value: unknown) => void;
  /** Takes what is chosen, with `more` for other fields. It is checked at once. */
  pick: (value: unknown, more?: AnyValues) => void;
  leave: () => void;
  /** Draws a field that stands within this one. */
  within: (field: AnyField) => ReactNode;
}
