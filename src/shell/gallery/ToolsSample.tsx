import { useState } from 'react';
import { Provider } from 'react-redux';

import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { AppText } from '@/components/theme/AppText';
import { RecordMode } from '@/features/modes';
import { DecisionDialog, FormDialog } from '@/forms/FormDialog';
import type { FormDeclaration } from '@/forms/declaration';
import { RecordList } from '@/lists/RecordList';
import { useSelection } from '@/lists/RowTools';
import { approvedTab, pendingTab, reportTab } from '@/lists/chain';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { defineKind } from '@/records/kinds';
import { defineQuery } from '@/records/queries';
import { useServerList } from '@/records/useServerQuery';
import { store } from '@/state';

interface Dose extends ListedRecord {
  name: string;
  givenOn: string;
}

const kind = defineKind<Dose>({
  entity: 'ChildVaccination',
  title: 'Vaccines',
  mode: RecordMode.childVaccination,
});

const doses = defineQuery(async () =>
  ['Aarav', 'गुड़िया', 'Meena', 'Raju'].map((name, place): Dose => ({
    id: place + 1,
    name,
    givenOn: `2025-0${place + 3}-10`,
    approvedLevelId: place === 3 ? 8 : 1,
  })),
);

const table: ListDeclaration<Dose> = {
  title: 'Vaccines',
  look: 'table',
  columns: [
    { title: 'Name', value: 'name' },
    { title: 'Date', value: 'givenOn' },
  ],
  taps: [],
  tabs: [
    { title: 'Records', tabs: [pendingTab, approvedTab] },
    { ...reportTab, title: 'Period' },
  ],
};
const cards: ListDeclaration<Dose> = { ...table, look: 'cards' };

const nameForm: FormDeclaration<Dose> = {
  name: 'gallery-dose',
  fields: [{ kind: 'name', name: 'name', label: 'Name', required: 'Please Enter Name' }],
};

function Doses() {
  const source = useServerList(doses());
  const selection = useSelection(source.records);
  const [list, setList] = useState(table);
  const [open, setOpen] = useState<{ edit?: Dose; decide?: Dose }>({});
  const close = () => setOpen({});
  return (
    <>
      <RecordList
        list={list}
        source={source}
        selection={selection}
        report={{ byDate: 'givenOn' }}
        actions={[
          { icon: 'edit', name: 'Edit', press: (edit) => setOpen({ edit }) },
          { icon: 'check', name: 'Approval', press: (decide) => setOpen({ decide }) },
        ]}
        onOpen={() => {}}
        footer={
          <AppButton title={list.look} kind="quiet" onPress={() => setList(list === table ? cards : table)} />
        }
      />
      {open.edit ? (
        <FormDialog
          title="Edit"
          form={nameForm}
          start={open.edit}
          mode="edit"
          given={undefined}
          onSubmit={({ name }) => showToast(name)}
          onClose={close}
        />
      ) : null}
      {open.decide ? (
        <DecisionDialog kind={kind} record={open.decide} onClose={close}>
          <AppText preset="HEADING_B_16" color="text" tx={open.decide.name} />
        </DecisionDialog>
      ) : null}
    </>
  );
}

/** A list from the server with tabs within tabs, tick boxes, row actions and their dialogs. */
export const ToolsSample = () => (
  <Provider store={store}>
    <Doses />
  </Provider>
);
