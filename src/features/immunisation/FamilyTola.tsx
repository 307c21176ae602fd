import { useLanguage } from '@/base/texts';
import type { Id } from '@/base/values';
import { AppText } from '@/components/theme/AppText';
import { useFormHand } from '@/forms/useFormHand';
import { useHeldRecords } from '@/records/useRecords';

import { family } from '../families/family';

import type { VaccinationRecord } from './vaccination';

/** The hamlet in which a child's family is registered, where this phone holds the family. */
export function useFamilyTola(familyMbrId: Id | undefined): string | undefined {
  const families = useHeldRecords(family);
  if (!familyMbrId) return undefined;
  return families?.find((one) => String(one.familyMbrId) === String(familyMbrId))?.tolaName || undefined;
}

/** The record takes its hamlet from the birth. Where the family has another, she is told. */
export function FamilyTola() {
  const { t } = useLanguage();
  const { values } = useFormHand<VaccinationRecord, unknown>();
  const tola = useFamilyTola(values.familyMbrId);
  return tola && tola !== values.tolaName ? (
    <AppText
      preset="PARAGRAPH_2M_14"
      color="text"
      style={wholeLine}
      tx={`${t('Tola of the family')}: ${tola}`}
    />
  ) : null;
}

const wholeLine = { width: '100%' } as const;
