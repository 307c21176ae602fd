import { useMemo, useState } from 'react';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { SearchInput } from '@/components/fields/SearchInput';
import { labelOf } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { find } from '@/lists/texts';
import { APPROVAL_TILE, RecordStatus } from '@/records/chain';
import { problemAmong } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { goHome, openScreen, type ScreenProps } from '@/routes';
import { api } from '@/server/api';
import { useOnline } from '@/server/useOnline';

import { apr } from './kinds';
import { byMonth, hasStatus, newestFirst } from './monthCards';
import { MonthList, SideBySide, useMonths } from './monthList';
import { openMonths } from './pickLists';
import { isApproved, type Plan } from './plan';
import { planCards, removeMonthIdOf } from './planList';

const searchBox = { marginBottom: space.xs };

const statuses = [
  { id: 0, label: 'All', labelHindi: 'सभी' },
  { id: 1, label: 'Pending', labelHindi: 'लंबित', statusId: RecordStatus.InChain },
  { id: 2, label: 'Reject', labelHindi: 'अस्वीकृत', statusId: RecordStatus.Rejected },
  { id: 3, label: 'Approved', labelHindi: 'स्वीकृत', statusId: RecordStatus.Approved },
];

export function APRListFormPage({ route }: ScreenProps<'APRListFormPage'>) {
  const { formId, approval, formData } = route.params ?? {};
  const { t, language } = useLanguage();
  const isOnline = useOnline();
  const source = useMonths(apr);
  const months = useServerQuery(openMonths());
  // Search and status do not combine: each begins again from the whole list.
  const [{ search = '', status }, narrow] = useState<{ search?: string; status?: number }>({});

  const loaded: readonly Plan[] | undefined = formData ?? source.records;
  const records = useMemo(() => {
    const all = newestFirst(loaded ?? []);
    const statusId = statuses.find(({ id }) => id === status)?.statusId;
    return statusId ? all.filter(hasStatus(statusId)) : find(all, byMonth, search);
  }, [loaded, search, status]);

  const refresh = () => {
    narrow({});
    source.refresh();
    months.refresh();
  };
  const add = () => openScreen('APRScreen', { removeMonthId: removeMonthIdOf(records), isNew: true });
  const canAdd = !!months.answer?.length && formId !== APPROVAL_TILE;
  return (
    <MonthList
      list={planCards}
      source={{
        records,
        loading: source.loading,
        ...problemAmong(source, ...(isOnline ? [months] : [])),
        refresh,
      }}
      onOpen={(plan) => openScreen('APRScreen', { formData: plan, approval })}
      onBack={goHome}
      download={{ isReady: isApproved, link: api.user.getAprReportData }}
      refreshes
      emptyText={loaded?.length ? t('No Records Found') : undefined}
      button={canAdd ? <AppButton title={t('Add')} icon="plus" onPress={add} /> : null}
    >
      <SideBySide
        left={
          <SearchInput value={search} onChangeText={(typed) => narrow({ search: typed })} style={searchBox} />
        }
        right={
          <ChoiceField
            title={t('Status:')}
            placeholder={t('Status')}
            items={statuses.map((one) => ({ id: one.id, label: labelOf(one, language) }))}
            value={status ?? null}
            onChange={(id) => narrow({ status: id })}
          />
        }
      />
    </MonthList>
  );
}
