import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { DateHelper } from '@/base/dates';
import { t, text, useLanguage } from '@/base/texts';
import type { Id } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { CloseButton } from '@/components/frames/ReadingSheet';
import { Sheet } from '@/components/frames/Sheet';
import { space } from '@/components/theme/look';
import { around } from '@/forms/builders';
import { Institution } from '@/forms/options';
import { useFormHand } from '@/forms/useFormHand';
import { useListSituation } from '@/lists/RecordList';
import { TableRows } from '@/lists/TableRows';
import type { Column } from '@/lists/declaration';

import type { Given } from './fields';
import { labelIn } from './labels';
import type { FollowUp, Survey, SurveyRow } from './record';
import { seededFollowUp } from './starts';

type Earlier = FollowUp & Pick<SurveyRow, 'diseaseId'> & { place: number; memberId: Id };

const facilityTypes: Record<number, string> = {
  [Institution.Government]: text('Government'),
  [Institution.Private]: text('Private'),
};

const columns: readonly Column<Earlier>[] = [
  { title: text('S.No'), value: 'place', width: 0.13 },
  { title: text('Home Survey Id'), value: 'homeSurveyId', width: 0.19 },
  { title: text('Follow-Up No'), value: 'followUpNum', width: 0.2 },
  {
    title: text('Disease Name'),
    value: ({ diseaseId }, { language }) => labelIn('diseaseTypesList', diseaseId, language) ?? t('NA'),
    width: 0.22,
  },
  {
    title: text('Follow-Up Date'),
    value: ({ followupDate }) => DateHelper.formatToOnlyDate(followupDate),
    width: 0.28,
  },
  { title: text('Member ID'), value: 'memberId', width: 0.22 },
  {
    title: text('Facility Center Visited'),
    value: ({ isFacVisited }) => isFacVisited ?? t('NA'),
    width: 0.22,
  },
  {
    title: text('Facility Center Type'),
    value: ({ facTypeId }) => t(facilityTypes[Number(facTypeId)] ?? 'NA'),
    width: 0.28,
  },
  {
    title: text('Facility Center'),
    value: ({ facSubtypeId }, { language }) => labelIn('placeofAncList', facSubtypeId, language) ?? t('NA'),
    width: 0.3,
  },
  { title: text('Disease Cured/Completed'), value: ({ isCured }) => isCured === true, width: 0.38 },
];

/** The button in a disease row that shows its follow-ups so far, the newest on top. */
export function EarlierFollowUps() {
  const { t } = useLanguage();
  const hand = useFormHand<SurveyRow, Given>();
  const at = useListSituation(false);
  const [shown, setShown] = useState<readonly Earlier[]>();
  const earlier = hand.values.homeSurveyFollowUpList ?? [];
  const open = () => {
    const about = { diseaseId: hand.values.diseaseId, memberId: around<Survey>(hand).memberId };
    setShown(earlier.map((one, place) => ({ ...one, ...about, place: place + 1 })).reverse());
  };
  const close = () => setShown(undefined);
  if (earlier.length === 0) return null;
  return (
    <>
      <AppButton
        title={`${t('Follow-Up Details')} (${earlier.length})`}
        kind="quiet"
        icon="list"
        onPress={open}
        style={styles.button}
      />
      {shown ? (
        <Sheet tall ownScroll title={`${t('Follow-Up Data')} · ${t('Follow-Up Details')}`} onClose={close}>
          <TableRows records={shown} columns={columns} at={at} unnumbered />
          <CloseButton onPress={close} />
        </Sheet>
      ) : null}
    </>
  );
}

/** The button in a disease row that takes its new follow-up away, or begins another. */
export function FollowUpSwitch() {
  const { t } = useLanguage();
  const { values, set } = useFormHand<SurveyRow, Given>();
  const hasOne = !!values.editFollowUpData?.length;
  return (
    <AppButton
      title={hasOne ? t('Remove Follow-Up') : t('Add Follow-Up')}
      kind="quiet"
      icon={hasOne ? 'minus' : 'plus'}
      onPress={() => set({ editFollowUpData: hasOne ? [] : [seededFollowUp(values)] })}
      style={styles.button}
    />
  );
}

const styles = StyleSheet.create({
  button: { width: '100%', marginTop: space.m },
});
