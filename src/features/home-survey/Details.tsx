import { StyleSheet, View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { isPhoneKey } from '@/records/needs';

import type { Family } from '../families/family';

import { genderOf, type Gendered } from './labels';
import { placeName } from './lists';
import type { Survey } from './record';

type Line = readonly [label: string, value: unknown];

function Card({ title, lines }: { title?: string; lines: readonly Line[] }) {
  return (
    <View style={styles.card}>
      {title ? <AppText preset="HEADING_B_16" color="text" tx={title} /> : null}
      {lines.map(([label, value]) => (
        <AppText key={label} preset="PARAGRAPH_2M_14" color="text" tx={`${label} : ${String(value ?? '')}`} />
      ))}
    </View>
  );
}

/** The family whose members are listed or entered. */
export function HomeSurveyHead({ formData: family }: { formData: Family }) {
  const { t, language } = useLanguage();
  return (
    <Card
      lines={[
        [t('Head of the Family'), family.name],
        [t('Family Id'), family.familyMbrId],
        [t('Ward/Village'), placeName(family, language) || t('NA')],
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

/** Whom a survey is about. */
export function MemberDetails({ survey, listed, family }: MemberProps) {
  const { t, language } = useLanguage();
  const { familyId, bnfName, genderId, dob, isHof } = survey;
  const memberId = listed?.memberId || survey.memberId;
  return (
    <Card
      title={t('Member Details')}
      lines={[
        [t('Member Id'), isPhoneKey(memberId) ? t('Not sent yet') : memberId],
        [t('Family Id'), familyId],
        [t('Head of the Family'), family?.name ?? (isHof ? bnfName : t('NA'))],
        [t('Beneficiary Name'), bnfName],
        [t('Gender'), genderOf({ ...listed, genderId }, language)],
        [t('Date of Birth'), DateHelper.formatToOnlyDate(dob)],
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
