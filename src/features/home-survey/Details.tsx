import { StyleSheet, View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { text, useLanguage } from '@/base/texts';
import { Facts, type FactsProps } from '@/components/frames/Facts';
import { radius, space, tone } from '@/components/theme/look';
import { isPhoneKey } from '@/records/needs';

import type { Family } from '../families/family';

import { genderOf, type Gendered } from './labels';
import { homeOf } from './lists';
import type { Survey } from './record';

const Card = (facts: FactsProps) => (
  <View style={styles.card}>
    <Facts {...facts} />
  </View>
);

/** The family whose members are listed or entered. */
export function HomeSurveyHead({ formData: family }: { formData: Family }) {
  const { t, language } = useLanguage();
  return (
    <Card
      lines={[
        [text('Head of the Family'), family.name],
        [text('Family Id'), family.familyMbrId],
        [text('Ward/Village'), homeOf(family, language) || t('NA')],
      ]}
    />
  );
}

interface MemberProps {
  survey: Survey;
  /** The member or the survey as the server listed it. */
  listed?: Gendered & Partial<Pick<Survey, 'memberId'>>;
  family?: Family;
}

/** The member whom a survey is about. */
export function MemberDetails({ survey, listed, family }: MemberProps) {
  const { t, language } = useLanguage();
  const { familyId, bnfName, genderId, dob, isHof } = survey;
  const memberId = listed?.memberId || survey.memberId;
  return (
    <Card
      title={text('Member Details')}
      lines={[
        [text('Member Id'), isPhoneKey(memberId) ? t('Not sent yet') : memberId],
        [text('Family Id'), familyId],
        [text('Head of the Family'), family?.name ?? (isHof ? bnfName : t('NA'))],
        [text('Beneficiary Name'), bnfName],
        [text('Gender'), genderOf({ ...listed, genderId }, language)],
        [text('Date of Birth'), DateHelper.formatToOnlyDate(dob)],
      ]}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    paddingVertical: space.s,
    paddingHorizontal: space.m,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
});
