import { useState } from 'react';

import { financialYearOf } from '@/base/dates';
import { useServerQuery } from '@/records/useServerQuery';

import type { SessionValues } from './SessionDialog';
import { monthIn, openingPeriod, pastMonth, sameMonthsOf, yearSoFar, type Period } from './periods';
import { overviewOf } from './queries';

interface Days {
  /** The days that stand in From and To at first. */
  shown: () => Period;
  /** The days that are loaded before she presses "Submit". */
  loaded: () => Period;
  ofYear: (year: number) => Period;
}

interface Filter {
  year: number;
  /** The picked month, or 0 for the whole year. Missing where she has picked the days themselves. */
  monthId?: number;
  period: Period;
}

const thisYear = () => yearSoFar(financialYearOf());

const days: Record<'dashboard' | 'overview', Days> = {
  dashboard: { shown: thisYear, loaded: thisYear, ofYear: yearSoFar },
  overview: { shown: pastMonth, loaded: openingPeriod, ofYear: sameMonthsOf },
};

const noSession: SessionValues = {
  sessionName: null,
  vaccinationPlace: null,
  workingReasonOnbehalfOthers: null,
};

/**
 * The filter of a tab, its answer, and what she typed about the session. Nothing is loaded before the tab is opened.
 */
export function useOverview(tab: keyof typeof days, isOpened = true) {
  const { shown, loaded, ofYear } = days[tab];
  const [filter, setFilter] = useState<Filter>(() => ({ year: financialYearOf(), period: shown() }));
  const [loadedPeriod, setLoadedPeriod] = useState(() => loaded());
  const [session, setSession] = useState(noSession);
  const state = useServerQuery(isOpened && overviewOf(loadedPeriod));
  const { year, period } = filter;
  const note = (changes: Partial<SessionValues>) => setSession((before) => ({ ...before, ...changes }));
  return {
    ...state,
    ...filter,
    loadedPeriod,
    session,
    note,
    setPeriod: (picked: Period) => setFilter({ year, period: picked }),
    setYear(picked: number) {
      setFilter({ year: picked, period: ofYear(picked) });
      note({ yearLocal: picked });
    },
    setMonth: (monthId: number) =>
      setFilter({ year, monthId, period: monthId ? monthIn(year, monthId) : yearSoFar(year) }),
    load() {
      if (period.fromDate === loadedPeriod.fromDate && period.toDate === loadedPeriod.toDate) state.refresh();
      else setLoadedPeriod(period);
    },
  };
}

export type Overview = ReturnType<typeof useOverview>;
