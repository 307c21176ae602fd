import { useRef, useState } from 'react';

/** One wait for the server. Once she has left it, its answer changes nothing. */
export interface Wait {
  hasLeft: boolean;
  /** Ends what the server has begun by then. */
  undo?: () => void;
}

/** One piece of work at a time, which she can stop waiting for. */
export function useWait() {
  const [loading, setLoading] = useState(false);
  const current = useRef<Wait>(undefined);

  const during = async (work: (wait: Wait) => Promise<void>): Promise<void> => {
    const wait: Wait = { hasLeft: false };
    current.current = wait;
    setLoading(true);
    try {
      await work(wait);
    } finally {
      if (current.current === wait) {
        current.current = undefined;
        setLoading(false);
      }
    }
  };
  return {
    loading,
    during,
    /** Like `during`, but a press during other work does nothing: a quick second tap comes before the loader. */
    once: (work: (wait: Wait) => Promise<void>) => {
      if (!current.current) void during(work);
    },
    leave: () => {
      if (current.current) current.current.hasLeft = true;
      current.current?.undo?.();
      current.current = undefined;
      setLoading(false);
    },
  };
}
