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
import { useActing } from '@/records/acting';
import { useAnswer } from '@/records/asking';
import { isFromHub, RecordStatus } from '@/records/chain';
import { backToApproval, goToStart, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api, dataOf, isOk, messageOf } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import {
  claim,
  getIncentiveDataList,
  getMasterIncentivesFinancialYear,
  getMonthsByYear,
  type Claim,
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

/** One worker's claims: her own, or those that wait for the signed-in supervisor. */
export function IncentivesModuleListPage({
  route: { params = {} },
}: ScreenProps<'IncentivesModuleListPage'>) {
  const { approval = false, formId, formData, isNotKorvel } = params;
  const { t, language } = useLanguage();
  const { user } = useActing();
  const [filter, setFilter] = useState<ClaimFilter>({
    fnYearId: null,
    monthId: null,
    statusId: RecordStatus.InChain,
    levelId: null,
  });
  const { fnYearId, monthId } = filter;
  const claims = useAnswer(getIncentiveDataList(fnYearId, monthId));
  const years = useAnswer(getMasterIncentivesFinancialYear());
  const months = useAnswer(fnYearId && getMonthsByYear(fnYearId));
  const statuses = useAnswer(getAllApprovalStatus());
  const levels = useAnswer(fetchServiceApprovalData());
  // These two narrow the rows on the phone, also while the server does not name them.
  const storedStatuses = usePickList('formApprovalsList');
  const storedLevels = usePickList('serviceApprovalsList');
  const [opening, during] = useLoading();
  useBackQuestion();

  const approver = isFromHub(incentiveMode, formId) ? user?.roleId : undefined;
  const records = useMemo(() => {
    if (claims.answer) return shownClaims(claims.answer, filter, approver);
    // What the hub handed over is of all years.
    return Array.isArray(formData) && !filter.fnYearId ? shownClaims(formData as Item[], filter) : [];
  }, [claims.answer, filter, approver, formData]);

  const editIncentivesModule = useCallback(
    (listItem: Item) =>
      void during(async () => {
        const reply = await api.user.getIncentiveById(listItem.id);
        const opened = isOk(reply) ? dataOf<Claim>(reply) : undefined;
        if (opened)
          openScreen('IncentivesModuleEditPage', { listItem, formData: opened, approval, isNotKorvel });
        else AppOkAlert(isOk(reply) ? t('An error occurred') : messageOf(reply));
      }),
    [during, approval, isNotKorvel, t],
  );

  const picker = (
    name: keyof ClaimFilter,
    label: string,
    items: readonly PickItem[] = [],
    offered?: number[],
    needsYear = false,
  ) => (
    <View style={styles.picker}>
      <ChoiceField
        title={t(label)}
        items={[all, ...items.filter(({ id }) => offered?.includes(Number(id)) ?? true)].map((item) => ({
          id: item.id,
          label: labelOf(item, language),
        }))}
        value={needsYear ? null : (filter[name] ?? all.id)}
        placeholder={needsYear ? t('Choose the year first') : undefined}
        disabled={needsYear}
        onChange={(id) => {
          const chosen = { ...filter, [name]: Number(id) || null };
          setFilter(chosen.fnYearId === fnYearId ? chosen : { ...chosen, monthId: null });
        }}
      />
    </View>
  );

  const noneFits = claims.answer?.length ? t('No claim fits what is chosen above.') : undefined;
  // The list tells the failure of its own rows, but not where they were handed in.
  const told = claims.problem && !approval;
  const failed = told ? [] : [claims, years, months, statuses, levels].filter(({ problem }) => problem);
  return (
    <>
      <RecordList
        list={claimList}
        onItsWay={approval ? undefined : claim}
        source={{ ...claims, records }}
        handed={approval ? records : undefined}
        onOpen={editIncentivesModule}
        onAdd={() => openScreen('IncentivesModuleAddPage', { isNotKorvel })}
        onBack={approval ? backToApproval : goToStart}
        emptyText={approval ? t('Nothing here waits for you') : noneFits}
      >
        <View style={styles.filters}>
          {picker('fnYearId', text('Year'), years.answer)}
          {picker('monthId', text('Month'), months.answer, undefined, !fnYearId)}
          {picker('statusId', text('Approval Status'), statuses.answer ?? storedStatuses, statusesOffered)}
          {picker(
            'levelId',
            text('Approved Level'),
            levels.answer ?? storedLevels,
            levelsOffered(user?.locationTypeId),
          )}
        </View>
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
