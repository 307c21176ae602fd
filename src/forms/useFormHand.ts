import { createContext, use, useLayoutEffect, useReducer } from 'react';

import type { AnySituation, Surroundings } from './check';
import type { Hand } from './declaration';
import { top, type OpenForm } from './openForm';

/** `about` stands beside the form, so that its parts are drawn again when the screen hands over new lists. */
export const FormContext = createContext<{ form: OpenForm; about: Surroundings } | null>(null);
/** Gives an own part on a page the way back to the first one. */
export const FirstPageContext = createContext(() => {});
export const PlaceContext = createContext(top);

export function useOpenForm() {
  const context = use(FormContext);
  if (!context) throw new Error('This part belongs into a <Form>');
  return context;
}

/** How the form stands for the part that calls it, which is drawn again when a value that it reads changes. */
export function useSituation(): AnySituation {
  const { form, about } = useOpenForm();
  const place = use(PlaceContext);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const reads = new Set<string>();
  const seen = form.changes;

  useLayoutEffect(() => {
    if (form.changes !== seen) redraw();
    // A copy, so that values read later in a press handler do not subscribe this part.
    return form.follow({ reads: new Set(reads), redraw });
  });

  return { ...form.situation(place, reads), ...about };
}

/** One fact about the values, as whether a field has its star. Its part is drawn again only when that fact changes. */
export function useFact<Fact extends string | boolean | undefined>(
  workOut: (at: AnySituation) => Fact,
): Fact {
  const { form, about } = useOpenForm();
  const place = use(PlaceContext);
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const read = (note?: Set<string>) => workOut({ ...form.situation(place, note), ...about });
  const drawn = read();

  useLayoutEffect(() => {
    const hasChanged = (note: Set<string>) => {
      try {
        return read(note) !== drawn;
      } catch {
        // The row may just have been taken out. Any other fault comes again in the drawing, where it is caught.
        return true;
      }
    };
    return form.watch(hasChanged, (changed) => changed && redraw());
  });

  return drawn;
}

/** For a form's own parts: the form as it is now, and the way to change it. */
export function useFormHand<Values extends object, Given = undefined>(): Hand<Values, Given> {
  const { form } = useOpenForm();
  const place = use(PlaceContext);
  const situation = useSituation();
  return { ...form.hand(place), ...situation } as unknown as Hand<Values, Given>;
}
