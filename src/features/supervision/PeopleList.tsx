import { useCallback, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkCancelAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { SearchInput } from '@/components/fields/SearchInput';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { RecordList, type RecordListProps } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { levelOrRemark } from '@/lists/chain';
import type { ListDeclaration } from '@/lists/declaration';
import type { Worker } from '@/state';

import { ANMS, getUserProfileById, PROFILE } from './openWorker';
import { placesOf, type Person } from './people';
import { usePeopleSearch, type PeopleSearch } from './peopleSearch';
import { usePasswordReset } from './usePasswordReset';
import { useAnms, useWorkers } from './useWorkers';
import { callVacent, type Creator } from './vacantPost';

const workers: ListDeclaration<Person> = {
  title: text('Korvel List'),
  look: 'cards',
  columns: [
    { title: text('Name'), value: 'name' },
    { title: text('User Code'), value: ({ userCode }) => userCode || undefined },
    { title: text('Village'), value: placesOf, show: ({ urban }) => !urban },
    { title: text('Ward'), value: placesOf, show: ({ urban }) => urban },
    { ...levelOrRemark, title: text('Approval of her profile') },
  ],
  taps: [{ open: 'view' }],
};

const lists: Readonly<Partial<Record<number, ListDeclaration<Person>>>> = {
  [PROFILE]: {
    ...workers,
    taps: [
      // A profile that is approved, or on its way to it, is not changed now.
      {
        levels: [3, 4, 5, 6, 7, 8],
        when: ({ sync_status }) => sync_status !== 0,
        say: ({ approvedLevelId }, { levelText }) => levelText(approvedLevelId),
      },
      ...workers.taps,
    ],
  },
  [ANMS]: { ...workers, title: text('ANM List') },
};

interface Props {
  /** The form number of what a press on a person opens. */
  formId: number;
  korvelList?: readonly Worker[];
  approval?: boolean;
  isDirectFlow?: boolean;
  /** The user code of the one worker who is listed. */
  only?: string;
  search: PeopleSearch;
  /** Adds the buttons for a new password and for a vacant post. */
  accounts?: { creator: Creator };
  onAdd?: (listed: readonly Person[]) => void;
  onBack?: () => void;
}

/** A supervisor's workers, or the ANMs of her place. */
export const PeopleList = (props: Props) =>
  props.formId === ANMS && !props.only ? <Anms {...props} /> : <Workers {...props} />;

const Anms = (props: Props) => <People {...props} source={useAnms()} />;

function Workers(props: Props) {
  const source = useWorkers(props.korvelList, props.approval, props.formId === PROFILE);
  return <People {...props} source={source} />;
}

/** Somebody whom the server does not know yet has no account. */
const hasAccount = ({ userId }: Person) => !!userId;

function People(props: Props & Pick<RecordListProps<Person>, 'source'>) {
  const { formId, isDirectFlow, only, search, accounts, source, onAdd, onBack } = props;
  const [loading, once] = useOneRequest();
  const { callResetPassword, notice } = usePasswordReset();
  const { typed, shown, searchFilterFunction } = usePeopleSearch(source.records, search);
  const listed = (people: readonly Person[]) =>
    only ? people.filter(({ userCode }) => String(userCode) === only) : people;

  const open = useCallback(
    (one: Person) => once(() => getUserProfileById(one, formId, isDirectFlow)),
    [once, formId, isDirectFlow],
  );
  const creator = accounts?.creator;
  const actions = useMemo(
    (): RowAction<Person>[] | undefined =>
      creator && [
        { icon: 'key', name: text('New Password'), show: hasAccount, press: callResetPassword },
        {
          icon: 'user-x',
          name: text('Post vacant'),
          // An edit that is sent afterwards would write her details back into the vacant post.
          show: (one) => hasAccount(one) && one.sync_status !== 0,
          press: (one) =>
            AppOkCancelAlert(
              t('Mark the post of {{name}} as vacant? Her personal details will be removed.', {
                name: one.name ?? '',
              }),
              () => once(() => callVacent(one, creator)),
            ),
        },
      ],
    [creator, callResetPassword, once],
  );
  return (
    <>
      <RecordList
        list={lists[formId] ?? workers}
        source={{ ...source, records: listed(shown) }}
        onOpen={open}
        actions={actions}
        // While she types, the keyboard leaves no room for the button.
        onAdd={onAdd && !typed ? () => onAdd(listed(source.records)) : undefined}
        onBack={onBack}
        emptyText={typed ? t('No Records Found') : undefined}
      >
        <SearchInput value={typed} onChangeText={searchFilterFunction} style={styles.search} />
      </RecordList>
      <Loader loading={loading} />
      {notice}
    </>
  );
}

const styles = StyleSheet.create({
  search: { margin: space.xs },
});
