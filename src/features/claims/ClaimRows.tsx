import { Fragment, memo, useCallback, useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { inLanguage, t, useLanguage } from '@/base/texts';
import { numberOfCount } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { Sheet } from '@/components/frames/Sheet';
import { AppText } from '@/components/theme/AppText';
import { Icon } from '@/components/theme/Icon';
import { IconButton } from '@/components/theme/IconButton';
import { radius, space, tone, TOUCH } from '@/components/theme/look';
import { isNotWhole } from '@/forms/bounds';
import { top } from '@/forms/openForm';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { useActing } from '@/records/acting';

import { countOf, isPaidIn, type IncentiveGroup, type IncentiveRow, type IncentiveSubGroup } from './amounts';
import { claimedRows, rateIn, sheetOf, type Claim } from './claim';

/** Every incentive of the month, in numbered groups that fold. */
export function ClaimRows() {
  const { language } = useLanguage();
  const { user } = useActing();
  const { values, mode } = useFormHand<Claim>();
  const { form } = useOpenForm();
  const [explained, explain] = useState<IncentiveRow>();

  // This function stays the same at each drawing, so that a key press draws one row alone.
  const handleToggleInputTwo = useCallback(
    (groupId: number, incentiveId: number, typed: string) => {
      const now = form.all() as unknown as Claim;
      const sheet = sheetOf(now);
      if (!sheet) return;
      const { most = Infinity } = rateIn(sheet, incentiveId);
      const count = countOf(typed);
      if (count > most) AppOkAlert(`${t('You Can not Enter More Than')} ${most}.`);
      // The draft keeps what she sees, or a maximum raised later would claim the refused count.
      const digits = String(numberOfCount(typed) ?? '');
      const kept = isNotWhole(digits) ? digits : String(Math.min(count, most));
      form.change({ counts: { ...now.counts, [`${groupId}/${incentiveId}`]: kept } }, top);
    },
    [form],
  );

  const rowsOf = (group: IncentiveGroup, { incentiveModel }: IncentiveSubGroup, number: string) =>
    incentiveModel.map((row, place) =>
      isPaidIn(row, user?.districtId) ? (
        <Row
          key={row.id}
          row={row}
          groupId={group.id}
          label={`${number}.${place + 1} ${inLanguage(language, row.incentive, row.incentiveHn)}`}
          typed={values.counts?.[`${group.id}/${row.id}`]}
          onType={mode === 'new' || mode === 'edit' ? handleToggleInputTwo : undefined}
          onExplain={explain}
        />
      ) : null,
    );

  return (
    <View style={styles.all}>
      {claimedRows(values).map((group) => (
        <Section key={group.id} title={`${group.id}. ${inLanguage(language, group.grp, group.grpHn)}`}>
          {group.subGrpModel.map((sub, place) => {
            const number = `${group.id}.${place + 1}`;
            return sub.id === null || sub.id === undefined ? (
              <Fragment key={place}>{rowsOf(group, sub, String(group.id))}</Fragment>
            ) : (
              <Section
                key={place}
                title={`${number} ${inLanguage(language, sub.subGrp, sub.subGrpHn)}`}
                inner
              >
                {rowsOf(group, sub, number)}
              </Section>
            );
          })}
        </Section>
      ))}
      {explained ? (
        <Details row={explained} isNew={mode === 'new'} onClose={() => explain(undefined)} />
      ) : null}
    </View>
  );
}

function Section({ title, inner, children }: { title: string; inner?: boolean; children: ReactNode }) {
  const [isOpen, setOpen] = useState(true);
  return (
    <View>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={[styles.head, inner && styles.inner]}
      >
        <AppText
          preset={inner ? 'HEADING_B_14' : 'HEADING_B_16'}
          color={inner ? 'text' : 'white'}
          style={styles.wide}
          tx={title}
        />
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} color={inner ? tone.ink : 'white'} />
      </Pressable>
      {isOpen ? children : null}
    </View>
  );
}

interface RowProps {
  row: IncentiveRow;
  groupId: number;
  label: string;
  /** What she typed as the claimed count. */
  typed?: string;
  /** Called with every count that she types. Without it the count is only read. */
  onType?: (groupId: number, incentiveId: number, typed: string) => void;
  onExplain: (row: IncentiveRow) => void;
}

const Row = memo(function Row({ row, groupId, label, typed, onType, onExplain }: RowProps) {
  const { t } = useLanguage();
  const isFraction = isNotWhole(typed);
  const box = (title: string, value: unknown, change?: (typed: string) => void) => (
    <View style={styles.wide}>
      <AppTextField
        title={title}
        value={String(value)}
        disabled={!change}
        onChangeText={change}
        touched
        error={change && isFraction ? t('Please enter a whole number') : undefined}
        placeHolder={t('Enter')}
        maxLength={25}
        keyboardType="numeric"
      />
    </View>
  );
  return (
    <View role="group" aria-label={label} style={styles.row}>
      <View style={styles.title}>
        <AppText preset="PARAGRAPH_1M_16" color="text" style={styles.wide} tx={label} />
        <IconButton icon="eye" name={t('Remarks')} onPress={() => onExplain(row)} />
      </View>
      <View style={styles.pair}>
        {box(t('Performance Count'), row.sysCount)}
        {box(t('Performance Amount'), row.sysAmount)}
      </View>
      {row.isEditAllowed ? (
        <View style={styles.pair}>
          {box(
            t('Claimed Count'),
            isFraction ? typed : row.claimedCount || '',
            onType && ((now) => onType(groupId, row.id, now)),
          )}
          {box(t('Claimed Amount'), row.claimedAmount || 0)}
        </View>
      ) : null}
    </View>
  );
});

function Details({ row, isNew, onClose }: { row: IncentiveRow; isNew: boolean; onClose: () => void }) {
  const { t, language } = useLanguage();
  const remarks = inLanguage(language, row.remarks, row.remarksHn);
  const [amount, count] = [t('System Generated Amount'), t('System Generated Count')];
  const lines = isNew
    ? [`${t('Remarks')}:- ${remarks}`, `${amount} : ${row.sysAmount}`, `${count} : ${row.sysCount}`]
    : [
        inLanguage(language, row.labelName, row.labelNameHn),
        `${t('Remarks')} :- ${remarks}`,
        `${amount} ${row.sysAmount}`,
        `${count}: ${row.sysCount}`,
      ];
  return (
    <Sheet title={inLanguage(language, row.incentive, row.incentiveHn)} onClose={onClose}>
      <View style={styles.details}>
        {lines.map((line, place) => (
          <AppText
            key={place}
            preset={place === 0 ? 'HEADING_B_16' : 'PARAGRAPH_1M_16'}
            color="text"
            tx={line}
          />
        ))}
        <AppButton title={isNew ? t('close') : t('Cancel')} onPress={onClose} />
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  all: { width: '100%', gap: space.s },
  head: {
    minHeight: TOUCH,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    backgroundColor: tone.mainDark,
  },
  inner: { marginTop: space.s, backgroundColor: tone.locked },
  row: { paddingBottom: space.s, borderBottomWidth: 1, borderBottomColor: tone.hairline },
  title: { flexDirection: 'row', alignItems: 'center' },
  pair: { flexDirection: 'row', alignItems: 'flex-end', gap: space.s },
  wide: { flex: 1 },
  details: { padding: space.m, gap: space.m },
});
