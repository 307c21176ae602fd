import { useActing } from '@/records/acting';
import { goToStart, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { store } from '@/state';

import { PeopleList } from './PeopleList';
import { addOfKorvelList, clickHandler, showsAdd } from './entryScreens';
import { ANMS, PROFILE } from './openWorker';
import { searchOfKorvelList } from './peopleSearch';

/** A supervisor picks the worker whose records of one kind she wants to see, enter or approve. */
export function KorvelListPage({ route }: ScreenProps<'KorvelListPage'>) {
  const { formId, korvelList, approval = false, isDirectFlow } = route.params;
  const role = useActing().user?.roleId ?? 0;
  useBackQuestion();

  const goBack = () => {
    if (formId !== ANMS && store.getState().auth.korvelSathiSelected)
      returnTo('KorvelSathiListPage', { formId, approval });
    else goToStart();
  };
  const add = () => clickHandler(addOfKorvelList, role, formId);
  return (
    <PeopleList
      formId={formId}
      korvelList={korvelList}
      approval={approval}
      isDirectFlow={isDirectFlow}
      search={searchOfKorvelList}
      accounts={formId === PROFILE ? { creator: 'createdBy' } : undefined}
      onAdd={showsAdd(addOfKorvelList, role, formId) ? add : undefined}
      onBack={goBack}
    />
  );
}
