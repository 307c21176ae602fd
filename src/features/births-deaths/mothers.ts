import { useEffect, useMemo } from 'react';

import type { Id } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { useFormHand } from '@/forms/useFormHand';
import type { Listed } from '@/records/rows';
import { useHeldRecords } from '@/records/useRecords';

import { aadhaarOf, eligibleCouple, withHusband, type Couple } from '../couples/couple';

import type { Birth } from './birth';
import { itemOf } from './fields';

type OfMother = Pick<
  Birth,
  'motherName' | 'motherAadhaar' | 'encrAadharNo' | 'motherRegNo' | 'mobNo' | 'fatherName'
>;

/** The woman of a couple, by the couple's id, with what a birth takes of her. */
export interface Mother extends PickItem {
  familyMbrId: Id;
  taken: OfMother;
}

export function motherOf(couple: Listed<Couple>): Mother {
  const { femaleName, husbandName, encrAadharNo = null } = couple;
  return {
    id: couple.id || couple.rowKey,
    label: withHusband(couple),
    familyMbrId: couple.familyMbrId,
    taken: {
      motherName: femaleName,
      motherAadhaar: aadhaarOf(couple),
      encrAadharNo,
      motherRegNo: couple.regNo ?? null,
      mobNo: couple.mobNo || null,
      fatherName: husbandName ?? '',
    },
  };
}

/** The women of all the worker's couples, pregnant or not. The mother of an opened birth is as the birth has her. */
export function useMothers(opened?: Birth): readonly Mother[] {
  const couples = useHeldRecords(eligibleCouple);
  return useMemo(() => {
    const held = (couples ?? []).map(motherOf);
    if (!opened?.ecId) return held;
    const { ecId: id, familyMbrId, motherName, motherAadhaar, motherRegNo, mobNo, fatherName } = opened;
    const encrAadharNo = opened.encrAadharNo ?? null;
    const taken = { motherName, motherAadhaar, encrAadharNo, motherRegNo, mobNo, fatherName };
    return [
      { id, label: withHusband({ femaleName: motherName, husbandName: fatherName }), familyMbrId, taken },
      ...held.filter((one) => !sameId(one.id, id)),
    ];
  }, [couples, opened]);
}

/** A draft holds no Aadhaar number: those of its mother are taken anew from her couple. */
export function MotherNumbers() {
  const { values, given, set } = useFormHand<Birth, { mothers: readonly Mother[] }>();
  const taken = itemOf(given.mothers, values.ecId)?.taken;
  const differs =
    taken && (taken.motherAadhaar !== values.motherAadhaar || taken.encrAadharNo !== values.encrAadharNo);
  useEffect(() => {
    if (differs) set({ motherAadhaar: taken.motherAadhaar, encrAadharNo: taken.encrAadharNo });
  });
  return null;
}
