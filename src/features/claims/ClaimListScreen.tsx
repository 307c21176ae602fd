import { useCallback, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { Loader, useLoading } from '@/components/frames/Loader';
import { labelOf, type PickItem } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { RecordList } from '@/lists/RecordList';
import { acting, useActing } from '@/records/acting';
import { isFromHub, RecordStatus } from '@/records/chain';
import { useServerQuery } from '@/records/useServerQuery';
import { backToApproval, goToStart, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { usePickList } from '@/state/pickLists';

import {
  claim,
  claimToDecide,
  getIncentiveDataList,
  getMasterIncentivesFinancialYear,
  getMonthsByYear,
  wholeClaim,
  type IncentiveClaimListItem as Item,
} from './claim';
import {
  claimList,
  fetchServiceApprovalData,
  getAllApprovalStatus,
  levelsOffered,
  shownClaims,
  statusesOffered,
  type ClaimFilter,
} from './claimList';
import { incentiveMode } from './modes';

const all: PickItem = { id: 0, label: 'All', labelHindi: 'सभी' };

const waitingClaims = { kind: claim };

type FilterName = keyof ClaimFilter;

const filterNames: readonly [FilterName, string][] = [
  ['fnYearId', text('Year')],
  ['monthId', text('Month')],
  ['statusId', text('Approval Status')],
  ['levelId', text('Approved Level')],
];

const among = (items: readonly PickItem[], ids: readonly number[]) =>
  items.filter(({ id }) => ids.includes(Number(id)));

/** The items of the pickers over the list. The phone's own lists name status and level while the server does not. */
function useFilterItems(fnYearId: number | null) {
  const { user } = useActing();
  const years = useServerQuery(getMasterIncentivesFinancialYear());
  const months = useServerQuery(fnYearId && getMonthsByYear(fnYearId));
  const statuses = useServerQuery(getAllApprovalStatus());
  const levels = useServerQuery(fetchServiceApprovalData());
  const storedStatuses = usePickList('formApprovalsList');
  const storedLevels = usePickList('serviceApprovalsList');
  const items: Record<FilterName, readonly PickItem[] | undefined> = {
    fnYearId: years.answer,
    monthId: months.answer,
    statusId: among(statuses.answer ?? storedStatuses, statusesOffered),
    levelId: among(levels.answer ?? storedLevels, levelsOffered(user?.locationTypeId)),
  };
  return { items, answers: [years, months, statuses, levels] };
}

interface FiltersProps {
  filter: ClaimFilter;
  items: ReturnType<typeof useFilterItems>['items'];
  onChange: (filter: ClaimFilter) => void;
}

function Filters({ filter, items, onChange }: FiltersProps) {
  const { t, language } = useLanguage();
  const choose = (name: FilterName, id: unknown) => {
    const chosen = { ...filter, [name]: Number(id) || null };
    onChange(chosen.fnYearId === filter.fnYearId ? chosen : { ...chosen, monthId: null });
  };
  return (
    <View style={styles.filters}>
      {filterNames.map(([name, label]) => {
        const needsYear = name === 'monthId' && !filter.fnYearId;
        return (
          <View key={name} style={styles.picker}>
            <ChoiceField
              title={t(label)}
              items={[all, ...(items[name] ?? [])].map((item) => ({
                id: item.id,
                label: labelOf(item, language),
              }))}
              value={needsYear ? null : (filter[name] ?? all.id)}
              placeholder={needsYear ? t('Choose the year first') : undefined}
              disabled={needsYear}
              onChange={(id) => choose(name, id)}
            />
          </View>
        );
      })}
    </View>
  );
}

/** Opens a claim with its lines, which the list lacks. The first value is true while they are requested. */
function useOpenClaim(approval: boolean, isNotKorvel?: boolean) {
  const { t } = useLanguage();
  const [opening, during] = useLoading();
  const editIncentivesModule = useCallback(
    (listItem: Item) =>
      void during(async () => {
        try {
          const formData = approval
            ? await claimToDecide(listItem, acting().userCode)
            : await wholeClaim(listItem);
          openScreen('IncentivesModuleEditPage', { listItem, formData, approval, isNotKorvel });
        } catch (error) {
          AppOkAlert(t((error as Error).message));
        }
      }),
    [during, approval, isNotKorvel, t],
  );
  return [opening, editIncentivesModule] as const;
}

/** One worker's claims: her own, or those that wait for the signed-in supervisor. */
export function IncentivesModuleListPage({
  route: { params = {} },
}: ScreenProps<'IncentivesModuleListPage'>) {
  const { approval = false, formId, formData, isNotKorvel } = params;
  const { t } = useLanguage();
  const { user } = useActing();
  const [filter, setFilter] = useState<ClaimFilter>({
    fnYearId: null,
    monthId: null,
    statusId: RecordStatus.InChain,
    levelId: null,
  });
  const claims = useServerQuery(getIncentiveDataList(filter.fnYearId, filter.monthId));
  const { items, answers } = useFilterItems(filter.fnYearId);
  const [opening, editIncentivesModule] = useOpenClaim(approval, isNotKorvel);
  useBackQuestion();

  const approver = isFromHub(incentiveMode, formId) ? user?.roleId : undefined;
  const records = useMemo(() => {
    if (claims.answer) return shownClaims(claims.answer, filter, approver);
    // The approval hub hands over the claims of all years: they cannot stand for those of one.
    return Array.isArray(formData) && !filter.fnYearId ? shownClaims(formData as Item[], filter) : [];
  }, [claims.answer, filter, approver, formData]);

  const noneFits = claims.answer?.length ? t('No claim fits what is chosen above.') : undefined;
  // The list itself says that its claims have not come, but not where the hub has handed them over.
  const told = claims.problem && !approval;
  const failed = told ? [] : [claims, ...answers].filter(({ problem }) => problem);
  return (
    <>
      <RecordList
        list={claimList}
        onItsWay={waitingClaims}
        source={{ ...claims, records }}
        handed={approval ? records : undefined}
        onOpen={editIncentivesModule}
        onAdd={() => openScreen('IncentivesModuleAddPage', { isNotKorvel })}
        onBack={approval ? backToApproval : goToStart}
        emptyText={approval ? t('Nothing here waits for you') : noneFits}
      >
        <Filters filter={filter} items={items} onChange={setFilter} />
        {failed[0] ? (
          <AnswerLine
            problem={failed[0].problem}
            onRetry={() => failed.forEach(({ refresh }) => refresh())}
          />
        ) : null}
      </RecordList>
      <Loader loading={opening} />
    </>
  );
}

const styles = StyleSheet.create({
  filters: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', paddingHorizontal: space.xs },
  picker: { width: '50%', paddingHorizontal: space.xs },
});
