import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { subscribe } from '@/base/events';
import { inLanguage, text, useLanguage } from '@/base/texts';
import { isObjectEquivalent } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { RecordList } from '@/lists/RecordList';
import { stateOf } from '@/lists/chain';
import type { Column, ListDeclaration } from '@/lists/declaration';
import type { OnItsWay } from '@/lists/useWaitingRows';
import { RoleId } from '@/records/chain';
import { useServerQuery } from '@/records/useServerQuery';
import { goHome, openScreen } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { urbanProfile } from '../profile/kinds';

import { placeName, type Person } from './people';
import { countOf, noFilter, urbanFilterForm } from './urbanFilter';
import { urbanPeople, type UrbanKorvelFilter, type UrbanRole } from './urbanPeople';

const eye: Column<Person> = {
  title: text('Action'),
  value: () => undefined,
  icon: () => 'eye',
  tooltip: text('Open'),
  width: 0.25,
};

const table = (title: string, columns: Column<Person>[]): ListDeclaration<Person> => ({
  title,
  look: 'table',
  located: true,
  columns: [...columns, eye],
  taps: [{ open: 'edit' }],
});

const waitingFor = (role: number): OnItsWay<Person> => ({
  kind: urbanProfile,
  keep: ({ roleId }) => Number(roleId) === role,
});

const lists = {
  workers: {
    list: table(text('Urban Korvel List'), [
      { title: text('Name'), value: 'name', width: 0.3 },
      {
        title: text('Ward'),
        value: ({ villageList }, { language }) =>
          inLanguage(language, villageList?.[0]?.wardName as string, villageList?.[0]?.wardNameHn as string),
        width: 0.3,
      },
      {
        title: text('CHC'),
        value: ({ blockName, blockNameHn }, { language }) =>
          inLanguage(language, blockName as string, blockNameHn as string),
        width: 0.28,
      },
      { title: text('Code'), value: 'userCode', width: 0.24 },
      { title: text('Mobile No.'), value: 'mobile', width: 0.3 },
      { title: text('Approval Status'), value: stateOf, width: 0.28 },
    ]),
    edit: 'UrbanKorvelEditPage',
    add: 'UrbanKorvelScreen',
    waiting: waitingFor(RoleId.KORVEL_URBAN),
  },
  sathis: {
    list: table(text('Urban Korvel Sathi List'), [
      { title: text('Korvel Sathi Name'), value: 'name', width: 0.3 },
      { title: text('Mobile No.'), value: 'mobile', width: 0.3 },
      { title: text('User Code'), value: 'userCode', width: 0.24 },
      { title: text('District'), value: placeName('district') },
      { title: text('CHC'), value: placeName('block') },
      { title: text('Cluster'), value: placeName('cluster') },
      { title: text('Approved Level'), value: stateOf },
    ]),
    edit: 'UrbanKorvelSathiEditPage',
    add: 'UrbanKorvelSathiPage',
    waiting: waitingFor(RoleId.KORVEL_SATHI_URBAN),
  },
} as const;

const nobody: readonly Person[] = [];

function useUrbanPeople(who: UrbanRole, filter?: UrbanKorvelFilter) {
  const { answer, ...state } = useServerQuery(urbanPeople(who, filter));
  const [last, setLast] = useState(answer);
  if (answer && answer !== last) setLast(answer);
  const [handed, setHanded] = useState(nobody);
  useEffect(
    () =>
      who === 'workers'
        ? subscribe('URBAN_KORVEL_LIST', ({ clusterWardData }) => setHanded(clusterWardData))
        : undefined,
    [who],
  );
  // A failed search leaves the rows as they were, under its message.
  const before = last ?? handed;
  const records = answer ?? (filter && !state.problem ? nobody : before);
  return { ...state, records, isRefused: state.isRefused && records.length === 0 };
}

/** The urban workers or Korvel Sathis of a district. The server lists them, and the server narrows the list. */
function UrbanListPage({ who }: { who: UrbanRole }) {
  const { t } = useLanguage();
  const { list, edit, add, waiting } = lists[who];
  const [filter, setFilter] = useState<UrbanKorvelFilter>();
  const [isChoosing, setChoosing] = useState(false);
  const source = useUrbanPeople(who, filter);
  useBackQuestion();

  const getSearchFilter = (values: UrbanKorvelFilter) => {
    if (filter && isObjectEquivalent(filter, values)) source.refresh();
    else setFilter(values);
  };
  const count = filter ? countOf(filter) : 0;
  return (
    <>
      <RecordList
        list={list}
        source={source}
        onOpen={({ userCode }) => openScreen(edit, { item: userCode })}
        onAdd={() => openScreen(add)}
        onBack={goHome}
        onItsWay={waiting}
        emptyText={count > 0 ? t('No Records Found') : undefined}
      >
        <View style={styles.buttons}>
          <AppButton
            title={count > 0 ? `${t('Filter')} (${count})` : t('Filter')}
            icon="filter"
            kind="quiet"
            onPress={() => setChoosing(true)}
            style={styles.button}
          />
          {count > 0 ? (
            <AppButton
              title={t('Show all')}
              kind="quiet"
              onPress={() => setFilter(undefined)}
              style={styles.button}
            />
          ) : null}
        </View>
      </RecordList>
      {isChoosing ? (
        <FormDialog
          title={text('Filter')}
          form={urbanFilterForm}
          start={filter ?? noFilter}
          given={who}
          button={text('Search')}
          onSubmit={getSearchFilter}
          onClose={() => setChoosing(false)}
        />
      ) : null}
    </>
  );
}

export const UrbanKorvelListPage = () => <UrbanListPage who="workers" />;
export const UrbanKorvelSathiListPage = () => <UrbanListPage who="sathis" />;

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: space.xs, margin: space.xs },
  button: { flex: 1 },
});
