import { useState } from 'react';
import { Provider } from 'react-redux';

import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { RecordList } from '@/lists/RecordList';
import { approvalColumns, approvedTab, offerToView, pendingTab } from '@/lists/chain';
import type { ListDeclaration, ListedRecord } from '@/lists/declaration';
import { store } from '@/state';

interface Family extends ListedRecord {
  familyMbrId: string;
  name: string;
  villageName: string;
  members: number;
  isDisability: boolean;
}

const columns = [
  { title: 'Family ID', value: 'familyMbrId' },
  { title: 'Village Name', value: 'villageName' },
  { title: 'Head Member', value: 'name', width: 0.4 },
  { title: 'Members', value: 'members' },
  ...approvalColumns,
] as const satisfies ListDeclaration<Family>['columns'];

/** A list that is nothing but its declaration. */
const familyList: ListDeclaration<Family> = {
  title: 'Family Registrations',
  look: 'table',
  columns,
  taps: offerToView,
  tabs: [approvedTab, pendingTab],
  search: { anyCase: ['name', 'villageName'], asTyped: ['familyMbrId'] },
};
const familyCards: ListDeclaration<Family> = { ...familyList, look: 'cards', tabs: undefined };

const heads = ['Sita Devi', 'रामकली बाई', 'Mohan Lal Kushwaha', 'सुनीता', 'Abdul Karim', 'Phoolmati'];
const places = ['Rampur', 'Kurmi Tola', 'ठीकरी खुर्द', 'Dhoolpet'];
const levels = [1, 8, 2, 9, 3, 8, 10];

const family = (place: number): Family => ({
  id: place + 1,
  familyMbrId: `FM${100000 + place}`,
  name: `${heads[place % heads.length]} ${place + 1}`,
  villageName: places[place % places.length]!,
  members: 2 + (place % 7),
  isDisability: place % 9 === 0,
  statusId: 13,
  approvedLevelId: place % 25 === 3 ? undefined : levels[place % levels.length],
  sync_status: place % 25 === 3 ? 0 : 1,
  refusal: place % 50 === 3 ? 'Aadhaar number is already registered' : undefined,
  ksAprRemarks: 'PLEASE CHECK THE VILLAGE',
  bttAprRemarks: 'WRONG FAMILY',
});

const records = Array.from({ length: 5000 }, (_, place) => family(place));

export function ListSample() {
  const [look, setLook] = useState<'table' | 'cards'>('table');
  return (
    <Provider store={store}>
      <RecordList
        key={look}
        list={look === 'table' ? familyList : familyCards}
        source={{ records: records, loading: false, refresh: () => showToast('refresh') }}
        onOpen={({ familyMbrId }, mode) => showToast(`${familyMbrId}: ${mode}`)}
        onAdd={() => showToast('new')}
      >
        <AppButton title={look} kind="quiet" onPress={() => setLook(look === 'table' ? 'cards' : 'table')} />
      </RecordList>
    </Provider>
  );
}
