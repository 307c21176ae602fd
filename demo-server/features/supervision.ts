import type { DemoFeature } from '../feature';
import { findUser } from '../rights';

export const supervisionDemo: DemoFeature = {
  seed(store) {
    // The workers of the Korvel Sathi 53000002 have all mistyped their passwords too often.
    for (const userCode of ['62000003', '62000004', '62000005'])
      store.put('accounts', { id: findUser(store, userCode)?.id, attempts: 5 });
  },
};
