import { useIsFocused } from '@react-navigation/native';
import { Suspense, use, type ReactNode } from 'react';

const never = new Promise<never>(() => {});

function Held({ held, children }: { held: boolean; children: ReactNode }) {
  if (held) use(never);
  return children;
}

/**
 * A browser gives a covered screen no size: the rows of its list would have no height, and the list would draw
 * a thousand of them to fill the screen, just when a form is to open. So the rows of a covered list are left alone.
 *
 * No loader or sheet belongs in here:
 * left alone while it closes, it would lie unseen over the form and take every press.
 */
export function WhileInFront({ children }: { children: ReactNode }) {
  const held = !useIsFocused();
  return (
    <Suspense fallback={null}>
      <Held held={held}>{children}</Held>
    </Suspense>
  );
}
