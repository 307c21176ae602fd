import type { RecordModeKey } from '@/records/chain';

import type { Answer } from './calls';
import type { Kind } from './kinds';
import type { Lists, ListsByValue } from './lists';
import type { Put } from './seeding';
import type { Fields, Row, Store } from './store';

/** A seeded couple, for the features that build on it. */
interface SeededCouple {
  store: Store;
  /** Enters a record as the couple's worker. */
  put: Put;
  /** The woman's name and numbers, as her later records carry them. */
  woman: Fields;
  home: Fields;
  isPregnant: boolean;
  /** The household's place among those of its worker, from 0. */
  index: number;
}

/** A worker whose households are seeded already. */
interface SeededWorker {
  store: Store;
  worker: Row;
  put: Put;
  thisMonth: Fields;
  lastMonth: Fields;
  /** The head of the worker's first household, and his id as a member. */
  headOfFamily: Fields;
  headId?: number;
}

/** The server's side of one feature: its kinds of record, its other methods and its data. */
export interface DemoFeature {
  kinds?: Partial<Record<RecordModeKey, Kind>>;
  /** Its pick lists and questionnaires. The phone may ask for them before anybody has signed in. */
  lists?: Lists;
  listsByValue?: ListsByValue;
  answers?: Record<string, Answer>;
  perCouple?(couple: SeededCouple): void;
  /** Enters records for the workers 61000001 to 61000003 and 62000001, one after another. */
  perWorker?(worker: SeededWorker): void;
  /** Enters data once, after all couples and workers are seeded. */
  seed?(store: Store): void;
}
