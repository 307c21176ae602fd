import { useState } from 'react';

import { actFor, useActing } from '@/records/acting';
import { APPROVAL_TILE } from '@/records/chain';
import { openScreen, type ScreenProps } from '@/routes';

import { PeopleList } from './PeopleList';
import { addOfEntryForms, clickHandler, showsAdd } from './entryScreens';
import type { Person } from './people';
import { searchOfEntryForms } from './peopleSearch';

/** A user code in JSON: a text in quotation marks, or the digits of a number. */
const codeIn = (json?: string) => json?.replace(/^"(.*)"$/, '$1');

/** The people for one kind of form, behind a status tile. */
export function EntryFormsListPage({ route }: ScreenProps<'EntryFormsListPage'>) {
  const { formId, korvelCode } = route.params;
  const { user, worker } = useActing();
  const role = user?.roleId ?? 0;
  const only = codeIn(korvelCode);
  // The list ends the acting for the picked worker as soon as it is in front: she is remembered here.
  const [selected] = useState(worker);

  const add = (listed: readonly Person[]) => {
    if (formId === APPROVAL_TILE) {
      const one = only ? listed[0] : selected;
      if (!one) return openScreen('KorvelListPage', { formId, approval: true });
      actFor(one);
    }
    clickHandler(addOfEntryForms, role, formId);
  };
  return (
    <PeopleList
      formId={formId}
      only={only}
      search={searchOfEntryForms(role, formId)}
      accounts={{ creator: 'userId' }}
      onAdd={showsAdd(addOfEntryForms, role, formId) ? add : undefined}
    />
  );
}
