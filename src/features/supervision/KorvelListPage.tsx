import { useCallback, useMemo } from 'react';

import { t, text } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { RecordList } from '@/lists/RecordList';
import { levelOrRemark } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import { goToStart, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { store } from '@/state';

import { getUserProfileById, PROFILE } from './openWorker';
import { placesOf, type Person } from './people';
import { usePasswordReset } from './usePasswordReset';
import { useWorkers } from './useWorkers';

const workers: ListDeclaration<Person> = {
  title: text('Korvel List'),
  look: 'cards',
  columns: [
    { title: text('Name'), value: 'name' },
    { title: text('User Code'), value: 'userCode' },
    { title: text('Village'), value: placesOf, show: ({ urban }) => !urban },
    { title: text('Ward'), value: placesOf, show: ({ urban }) => urban },
    { ...levelOrRemark, title: text('Approval of her profile') },
  ],
  taps: [{ open: 'view' }],
  search: { anyCase: ['name'], asTyped: ['userCode'] },
};

/** The list that leads to the profiles: her account is looked after here, too. */
const profiles = (resetPassword: (worker: Person) => void): ListDeclaration<Person> => ({
  ...workers,
  columns: [
    ...workers.columns,
    { title: text('Password'), value: () => t('New Password'), press: resetPassword },
  ],
  taps: [
    // Approved, or on its way: it is not changed now.
    { levels: [3, 4, 5, 6, 7, 8], say: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId) },
    ...workers.taps,
  ],
});

/** A supervisor picks the worker whose records of one kind she wants to see, enter or approve. */
export function KorvelListPage({ route }: ScreenProps<'KorvelListPage'>) {
  const { formId, korvelList, approval = false } = route.params;
  const source = useWorkers(korvelList, approval);
  const [loading, during] = useLoading();
  const { callResetPassword, notice } = usePasswordReset();
  const list = useMemo(
    () => (formId === PROFILE ? profiles(callResetPassword) : workers),
    [formId, callResetPassword],
  );
  useBackQuestion();

  const open = useCallback(
    (worker: Person) => void during(() => getUserProfileById(worker, formId)),
    [during, formId],
  );
  const goBack = () => {
    if (store.getState().auth.korvelSathiSelected) returnTo('KorvelSathiListPage', { formId, approval });
    else goToStart();
  };
  return (
    <>
      <RecordList list={list} source={source} onOpen={open} onBack={goBack} />
      <Loader loading={loading} />
      {notice}
    </>
  );
}
