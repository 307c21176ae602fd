import { useEffect, useMemo } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import type { FormDeclaration } from '@/forms/declaration';
import { RecordList } from '@/lists/RecordList';
import { RecordsScreen, type RecordsParams } from '@/lists/RecordsScreen';
import type { ListDeclaration } from '@/lists/declaration';
import { APPROVAL_TILE, RoleId } from '@/records/chain';
import { insertedOrUpdated } from '@/records/kinds';
import { listRecords } from '@/records/lists';
import { useRecords } from '@/records/useRecords';
import { goHome, openForm, returnTo, type FormParams } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { family } from '../families/family';
import { delivery } from '../pregnancy/delivery';
import { pregnantWoman } from '../pregnancy/pregnantWoman';

import { entryDecision } from './decision';
import { drugStock, inventory, registerOf, type Register, type StockEntry } from './entry';
import { drugStockForm, inventoryForm, startOfEntry } from './forms';
import { drugStockCards, inventoryCards } from './lists';

/** Opened for approval, a register is handed no records: it loads those of the picked worker itself. */
function ToDecide({ form, cards }: { form: Register['form']; cards: ListDeclaration<StockEntry> }) {
  useBackQuestion();
  const source = useRecords(delivery);
  // An entry that only the phone has cannot be decided on yet.
  const records = useMemo(
    () => source.records.filter(({ sync_status }) => sync_status !== 0),
    [source.records],
  );
  return (
    <RecordList<StockEntry>
      list={cards}
      source={{ ...source, records }}
      onOpen={(formData) => openForm(form, { formData, approval: true })}
      onBack={goHome}
    />
  );
}

function listScreen({ form }: Register, cards: ListDeclaration<StockEntry>) {
  const kind = { ...delivery, form };
  const closed = { ...cards, closedTo: Object.values(RoleId) };
  return function RegisterList({ route: { params } }: { route: { params?: RecordsParams } }) {
    if (params?.approval) return <ToDecide form={form} cards={cards} />;
    const list = params?.formId === APPROVAL_TILE ? closed : cards;
    return <RecordsScreen kind={kind} list={list} params={params} onBack={goHome} />;
  };
}

/** Tells a worker without pregnant women, or without families, to register families. She can go on all the same. */
function remindOfFamilies(): void {
  for (const reading of [listRecords(pregnantWoman, {}, 1), listRecords(family, {}, 1)]) {
    reading.then(({ length }) => length === 0 && AppOkAlert(t('Please register family')), console.warn);
  }
}

interface FormProps {
  route: { params?: FormParams<StockEntry> };
  navigation: { goBack: () => void };
}

const entryKind = { ...delivery, keptMessage: insertedOrUpdated };

function formScreen(register: Register, form: FormDeclaration<StockEntry>) {
  return function RegisterForm({ route: { params } }: FormProps) {
    useEffect(remindOfFamilies, []);
    // `formData` may be the worker for whom an entry is begun: her id must not become the entry's.
    const entry = params?.formData && registerOf(params.formData) === register ? params.formData : undefined;
    return (
      <RecordForm
        kind={entryKind}
        title={register.title}
        form={form}
        params={{ ...params, formData: entry }}
        start={(opened) => startOfEntry(register, form, opened)}
        given={undefined}
        decision={entry && entryDecision(entry)}
        onSaved={() => returnTo(register.list)}
        onBackKey={goHome}
      />
    );
  };
}

export const DrugStockDetailsListScreen = listScreen(drugStock, drugStockCards);
export const InventoryModuleListScreen = listScreen(inventory, inventoryCards);
export const DrugStockDetailsScreen = formScreen(drugStock, drugStockForm);
export const InventoryModuleScreen = formScreen(inventory, inventoryForm);
