// One form or one list alone in a browser, as its address says:
// ?fields=60, ?cells=65 or ?records=2000. It opens at a press.
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { registerRootComponent } from 'expo';
import { useState } from 'react';
import { Button, View } from 'react-native';
import { Provider } from 'react-redux';

import { Form } from '@/forms/Form';
import { total } from '@/forms/builders';
import type { Field, FormDeclaration } from '@/forms/declaration';
import { RecordList } from '@/lists/RecordList';
import { approvalColumns, offerToView } from '@/lists/chain';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { store } from '@/state';

const asked = new URLSearchParams(window.location.search);

type Answers = Record<string, string | null>;

/** A form in which every third field is shown, and every fourth must be filled, by what stands in the one before. */
const formOf = (count: number): FormDeclaration<Answers> => ({
  name: 'bench',
  fields: Array.from({ length: count }, (_, place): Field<Answers, undefined> => {
    const before = `field${place - 1}`;
    return {
      kind: 'text',
      name: `field${place}`,
      label: `Field ${place}`,
      ...(place % 3 === 2 && { show: ({ values }) => values[before] !== 'hide' }),
      ...(place % 4 === 3 && {
        required: ({ values }) => (values[before] ? 'Please fill this in' : undefined),
      }),
    };
  }),
});

/** A grid with five cells and their total in each row. */
const gridOf = (cells: number): FormDeclaration<Answers> => ({
  name: 'bench',
  fields: Array.from({ length: cells / 5 }, (_, row): Field<Answers, undefined> => {
    const names = [0, 1, 2, 3, 4].map((column) => `cell${row}_${column}`);
    return {
      kind: 'gridRow',
      label: `Row ${row}`,
      cells: [
        ...names.map((name, column) => ({ kind: 'number' as const, name, label: `Age ${column}` })),
        total(`total${row}`, 'Total', names),
      ],
    };
  }),
});

function FormAlone({ form }: { form: FormDeclaration<Answers> }) {
  return (
    <Form
      form={form}
      start={{}}
      mode="new"
      given={undefined}
      onSubmit={async () => ({ state: 'kept', message: '' })}
      onDone={() => {}}
    />
  );
}

interface Family extends ListedRecord {
  familyMbrId: string;
  name: string;
  villageName: string;
}

const list: ListDeclaration<Family> = {
  title: 'Families',
  look: 'table',
  columns: [
    { title: 'Family ID', value: 'familyMbrId' },
    { title: 'Village Name', value: 'villageName' },
    { title: 'Head Member', value: 'name', width: 0.4 },
    ...approvalColumns,
  ],
  taps: offerToView,
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId'] },
};

const family = (place: number): Family => ({
  id: place + 1,
  familyMbrId: `FM${100_000 + place}`,
  name: `परिवार ${place}`,
  villageName: `Village ${place % 40}`,
  approvedLevelId: place % 12,
  ksAprRemarks: 'PLEASE CHECK THE VILLAGE',
});

function ListAlone({ records }: { records: readonly Family[] }) {
  const source = { records: records as never, loading: false, refresh: () => {} };
  return <RecordList list={list} source={source} onOpen={() => {}} />;
}

const fields = asked.has('cells') ? gridOf(Number(asked.get('cells'))) : formOf(Number(asked.get('fields')));
const records = Array.from({ length: Number(asked.get('records')) }, (_, place) => family(place));

function Bench() {
  const [open, setOpen] = useState(false);
  Object.assign(window, { close: () => setOpen(false) });
  if (!open) return <Button title="Open" onPress={() => setOpen(true)} />;
  return records.length > 0 ? <ListAlone records={records} /> : <FormAlone form={fields} />;
}

// A list asks its navigator whether it is in front.
const Stack = createNativeStackNavigator();

registerRootComponent(() => (
  <Provider store={store}>
    <View style={{ flex: 1 }}>
      <NavigationContainer>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Bench" component={Bench} />
        </Stack.Navigator>
      </NavigationContainer>
    </View>
  </Provider>
));
