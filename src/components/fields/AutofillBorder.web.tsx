import type { ReactNode } from 'react';

const inPlace = { display: 'contents' } as const;

/**
 * After each letter a browser looks at every field of the same form for something to fill in, and lays the page
 * out each time: half the time of a key press where there are a hundred. So each field is a form of its own.
 */
export const AutofillBorder = ({ children }: { children: ReactNode }) => (
  <form style={inPlace} onSubmit={(event) => event.preventDefault()}>
    {children}
  </form>
);
