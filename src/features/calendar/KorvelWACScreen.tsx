import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { TickBox } from '@/components/fields/TickBox';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { alert, check } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';
import { useFormHand } from '@/forms/useFormHand';
import { dayOf } from '@/records/rows';
import { goHome, type ScreenProps } from '@/routes';

import { kindOf, startOfDiaryCouple, variants, type DiaryCouple } from '../diary/diaryCouple';
import { formOf, toCouples, useFamilyNotice } from '../diary/diaryCoupleForm';
import type { Family } from '../families/family';

import { CalednerToShow } from './CalednerToShow';
import { topicOf } from './topics';

/** The topic of the day that she picks. All topics share one answer, which the record keeps in `isMarried`. */
function DayAndTopic() {
  const { t } = useLanguage();
  const { values, mode, set } = useFormHand<DiaryCouple>();
  const { isMarried } = values;
  const [day, setDay] = useState<Date>();
  const planned = day && topicOf(day);
  const topic = planned && <AppText preset="HEADING_B_16" color="text" tx={t(planned.topic)} />;
  return (
    <View style={styles.part}>
      <CalednerToShow selected={day} onSelect={setDay} />
      {day ? <AppText preset="PARAGRAPH_1M_16" color="text" tx={dayOf(day)} /> : null}
      {planned ? (
        <>
          {planned.isTopicFirst ? topic : null}
          <FieldFrame title={t(planned.weekday)} mandatory="*">
            {planned.isTopicFirst ? null : topic}
            <View style={styles.answers} role="radiogroup" aria-label={t(planned.topic)}>
              {[true, false].map((answer) => (
                <TickBox
                  key={String(answer)}
                  oneOf
                  label={answer ? t('Yes') : t('No')}
                  checked={isMarried === answer}
                  onChange={() => set({ isMarried: answer })}
                  disabled={mode === 'view'}
                  style={styles.answer}
                />
              ))}
            </View>
          </FieldFrame>
        </>
      ) : null}
    </View>
  );
}

/** The button stands in the footer, to stay in view under an open month. */
function Submit() {
  const { t } = useLanguage();
  const { mode, submit } = useFormHand();
  return mode === 'view' ? null : (
    <AppButton title={t('Submit')} onPress={() => submit?.()} style={styles.submit} />
  );
}

const kind = kindOf(variants.hscHwc);
const wholeCouple = formOf(variants.hscHwc);
const noLists = { families: [], methods: [] };

export const calendarForm: FormDeclaration<DiaryCouple> = {
  name: 'weeklyCalendar',
  fields: [{ kind: 'own', part: DayAndTopic }],
  showButton: () => false,
  checks: [
    // The calendar saves its answer as a couple, and no couple may be registered without a name.
    ({ values, mode, role, urban }) =>
      Object.keys(check(wholeCouple, { mode, role, urban, given: noLists }, values).messages).length > 0 &&
      alert(text('Your answer was not saved: the calendar cannot keep answers.')),
  ],
};

/** A family's card begins a new record in that household. */
export function startOfCalendar(family?: Family): DiaryCouple {
  const blank = startOfDiaryCouple(variants.hscHwc);
  if (!family) return blank;
  const { familyMbrId, name: hofName, villageId, villageName, villageNameHn } = family;
  return { ...blank, familyMbrId, hofName, villageId, villageName, villageNameHn };
}

export function KorvelWACScreen({ route: { params } }: ScreenProps<'KorvelWACScreen'>) {
  const [start] = useState(() => startOfCalendar(params?.formData));
  useFamilyNotice(true);
  return (
    <RecordForm
      kind={kind}
      title={text('Korvel WAC Form')}
      form={calendarForm}
      params={params?.iSApprovalList ? { formData: start, iSApprovalList: true } : undefined}
      start={() => start}
      given={undefined}
      subject={params?.formData?.rowKey}
      footer={<Submit />}
      onSaved={toCouples}
      onBackKey={goHome}
    />
  );
}

const styles = StyleSheet.create({
  part: { width: '100%', gap: space.s, paddingTop: space.m },
  answers: { flexDirection: 'row', gap: space.m, marginTop: space.s },
  answer: { flex: 1 },
  submit: { marginHorizontal: space.m, marginVertical: space.s },
});
