import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Provider } from 'react-redux';

import { serverFile, type FileValue } from '@/base/fileTypes';
import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { Form } from '@/forms/Form';
import { total } from '@/forms/builders';
import { askFirst } from '@/forms/check';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { placeFields } from '@/forms/placeFields';
import { waitFor } from '@/forms/waiting';
import { MapPanel } from '@/platform/MapPanel';
import { defineQuery } from '@/records/queries';
import { store } from '@/state';

import { villages } from './samples';

type Report = Record<string, number | string | FileValue | null>;

/** Stands in for a slow server that fails at every first try. */
const tried = new Set<string>();
const slowly = <Value,>(what: string, value: Value) =>
  new Promise<Value>((resolve, reject) =>
    setTimeout(() => {
      if (tried.has(what)) resolve(value);
      else reject(new Error('Something went wrong'));
      tried.add(what);
    }, 800),
  );
const villagesOf = defineQuery((block: number) => slowly('villages', villages.slice(block, block + 3)));
const rateOf = defineQuery((village: number) => slowly('rate', 25 * village));

const ages = [3, 6, 9, 12, 15];
const countRow = (label: string, row: number): Field<Report, undefined> => ({
  kind: 'gridRow',
  label,
  cells: [
    ...ages.map((age) => ({ kind: 'number' as const, name: `q${row}_${age}`, label: `${age} m`, max: 50 })),
    total(
      `total${row}`,
      'Total',
      ages.map((age) => `q${row}_${age}`),
    ),
  ],
});

const center = { latitude: 21.25, longitude: 81.63 };
const markers = [{ ...center, title: 'Venue' }];
const Venue = () => (
  <View style={styles.map}>
    <MapPanel label="Map" center={center} markers={markers} onPick={(at) => showToast(JSON.stringify(at))} />
  </View>
);

const fields: Field<Report, undefined>[] = [
  waitFor(
    ({ values }) => !!values.villageId && rateOf(Number(values.villageId)),
    (rate, { set }) => set({ rate }),
  ),
  { kind: 'page', label: 'Place' },
  ...placeFields<Report>([
    { level: 'block', name: 'blockId', items: [1, 2].map((id) => ({ id, label: `Block ${id}` })) },
    {
      level: 'village',
      name: 'villageId',
      required: 'Please Select Village',
      query: ({ values }) => !!values.blockId && villagesOf(Number(values.blockId)),
    },
  ]),
  { kind: 'shown', name: 'rate', label: 'Rate' },
  {
    kind: 'digits',
    name: 'card',
    label: 'Card number (111 is taken)',
    verify: async (typed) => (typed === '111' ? 'Taken' : undefined),
  },
  { kind: 'page', label: 'Children' },
  ...['Children visited', 'Children who were weighed and found underweight'].map(countRow),
  { kind: 'page', label: 'Files and map' },
  { kind: 'file', name: 'minutes', label: 'Minutes', button: 'Upload File' },
  { kind: 'own', part: Venue },
];

const nextLook = { tabs: 'steps', steps: 'sections', sections: 'tabs' } as const;

/** Pages, a grid, pick lists and a rate from the server, a file that the server has, and a question before the save. */
export function PagesSample() {
  const [pagesAs, setPagesAs] = useState<keyof typeof nextLook>('tabs');
  const form = useMemo(
    (): FormDeclaration<Report> => ({
      name: 'gallery-pages',
      fields,
      pagesAs,
      checks: [({ values }) => !values.total0 && askFirst('No child was visited. Save all the same?')],
    }),
    [pagesAs],
  );
  return (
    <Provider store={store}>
      <Form
        form={form}
        start={{ minutes: serverFile('/files/minutes.pdf') }}
        mode="new"
        given={undefined}
        onSubmit={async (values) => ({ state: 'refused', message: JSON.stringify(values) })}
        onDone={() => {}}
      >
        <AppButton title={pagesAs} kind="quiet" onPress={() => setPagesAs(nextLook[pagesAs])} />
      </Form>
    </Provider>
  );
}

const styles = StyleSheet.create({ map: { width: '100%', height: 200 } });
