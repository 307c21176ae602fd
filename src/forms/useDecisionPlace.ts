import { useState } from 'react';

import { useRoom } from '@/base/Frame';

/** Below this height the decision would leave no line of the record in view. */
const ENOUGH = 480;

/**
 * Where Approve and Reject stand: in view under the fields, or, while a keyboard leaves too little room for both, at
 * the end of what scrolls. The field of the reason stays where she types into it: moved, it would lose the keyboard.
 */
export function useDecisionPlace() {
  const isShort = useRoom() < ENOUGH;
  const [wasShort, setWasShort] = useState(isShort);
  const [inView, setInView] = useState(!isShort);
  const [typesReason, setTypesReason] = useState(false);
  if (wasShort !== isShort) {
    setWasShort(isShort);
    if (!typesReason) setInView(!isShort);
  }
  return { inView, isNarrow: isShort && inView, onReason: setTypesReason };
}
