import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { Facts } from '@/components/frames/Facts';
import { sameId } from '@/components/pickers/items';
import { radius, space, tone } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { nameOrNA } from '@/lists/buttonTables';
import { dayOf } from '@/records/rows';
import { useHeldRecords } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { backToApproval, returnTo, type FeatureParams, type ScreenProps } from '@/routes';

import { spanInHindi } from '../maa/span';

import { ambCurrentYear, ambPreviousYear, ambReport } from './kinds';
import { monthName } from './monthList';
import type { Month, MonthEntry } from './months';
import { startOfReport, type Report } from './report';
import { childCounts, reportForm, type Given } from './reportForm';

export interface ReportParams extends FeatureParams {
  formData?: Partial<Report>;
  selectedItem?: Month;
  /** The report may be updated or decided on; otherwise it is only read. */
  isViewOrUpdate?: boolean;
  /** The pressed card, if a list of cards opened the report. */
  listItem?: object;
}

function Period({ month: given, stored }: { month?: Month; stored?: Partial<Report> }) {
  const at = useLanguage();
  // A report that waits names its month by numbers alone.
  const [current, previous] = [useHeldRecords(ambCurrentYear), useHeldRecords(ambPreviousYear)];
  const isIts = (one: MonthEntry) =>
    sameId(one.fnyearId, given?.fnYearId) && sameId(one.monthId, given?.monthId);
  const month = given?.monthName ? given : ([...(current ?? []), ...(previous ?? [])].find(isIts) ?? given);
  const quarter = nameOrNA(at, month?.quarterName, month?.quarterNameHn) || at.t(month?.quarterName ?? '');
  const span = at.language === 'hi' ? spanInHindi(month?.durationshortName) : month?.durationshortName;
  const lines: [string, string][] = [
    [text('Financial Year'), month?.financialYear || at.t('NA')],
    [text('Quarter'), span ? `${quarter} (${span})` : quarter],
    [text('Month'), monthName(at, month)],
  ];
  if (stored) lines.push([text('Form Submission Date'), dayOf(stored.createdOn)]);
  if (stored?.modifiedOn) lines.push([text('Last Updated Date'), dayOf(stored.modifiedOn)]);
  return (
    <View style={styles.card}>
      <Facts lines={lines} />
    </View>
  );
}

function ReportForm({ params = {} }: { params?: ReportParams }) {
  const { formData: stored, selectedItem: month, approval, isNotKorvel, isViewOrUpdate } = params;
  const counts = useServerQuery(!stored && childCounts());
  const given: Given = stored
    ? { Male: stored.month6To59M || 0, Female: stored.month6To59F || 0, Total: stored.month6To59Total || 0 }
    : { ...counts.answer };
  const leave = () =>
    approval ? backToApproval() : returnTo('AMBYearListFormPage', { formId: 21, isNotKorvel });
  return (
    <RecordForm<Report, Given>
      kind={ambReport}
      title={ambReport.title}
      form={reportForm}
      params={{ formData: stored as Report | undefined, approval, iSApprovalList: !isViewOrUpdate }}
      subject={stored ? undefined : month?.rowKey}
      start={(record) => startOfReport(record, month)}
      given={given}
      waitsFor={stored ? undefined : counts}
      ofMonth
      onSaved={leave}
      onBack={leave}
    >
      <Period month={month} stored={stored} />
    </RecordForm>
  );
}

export const AMBScreen = ({ route: { params } }: ScreenProps<'AMBScreen'>) => (
  <ReportForm params={{ ...params, formData: undefined }} />
);

export const AMBScreenEdit = ({ route: { params } }: ScreenProps<'AMBScreenEdit'>) => (
  <ReportForm params={params} />
);

const styles = StyleSheet.create({
  card: { padding: space.m, backgroundColor: tone.surface, borderRadius: radius.m },
});
