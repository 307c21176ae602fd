import { useEffect, useState } from 'react';

import { DateUtils } from '@/base/dates';
import type { Id } from '@/base/values';
import { sameId } from '@/components/pickers/items';
import { useActing } from '@/records/acting';
import { listRecords, whenRecordsChange } from '@/records/lists';
import { readRecord } from '@/records/rows';
import { CommonPregnantRepository } from '@/store';
import { serverIdsOf, visibleRows, type RecordRow, type Whose } from '@/store/road';

import { eligibleCouple } from '../couples/couple';
import { ecTracking } from '../couples/visit';
import { family } from '../families/family';

import { anc, hasAborted } from './anc';
import { delivery } from './delivery';
import { pregnantWoman, type PregnantWoman } from './pregnantWoman';

/** What a registration takes over of a woman who was found pregnant. */
export type Taken = Pick<
  PregnantWoman,
  | ('ecId' | 'regNo' | 'caseNo' | 'familyMbrId' | 'femaleName' | 'husbandName')
  | ('aadharNo' | 'encrAadharNo' | 'dob' | 'age' | 'enrollmentDate')
>;

export interface Offered {
  woman: Taken;
  /** This pregnancy of hers has a registration, sent or not. */
  isRegistered: boolean;
}

/** The couples whose woman has a registration that neither a delivery nor an abortion has ended. */
async function registeredCouples(): Promise<unknown[]> {
  const [women, visits, deliveries] = await Promise.all([
    listRecords(pregnantWoman),
    listRecords(anc),
    listRecords(delivery),
  ]);
  return women
    .filter(
      ({ rowKey }) => !deliveries.some(({ pwId }) => sameId(pwId, rowKey)) && !hasAborted(rowKey, visits),
    )
    .map(({ ecId }) => ecId);
}

const asText = (value: unknown) => (value ? String(value) : null);

/** The worker's women who can be registered, those who are registered already too. */
export async function womenOnOffer({ worker, user }: Whose): Promise<Offered[]> {
  const held = await visibleRows(CommonPregnantRepository, { userCode: worker }, user);
  // An upload renews these rows at its end. Until then, or where the app was closed in the midst of it, her couple has a
  // number that they lack.
  const keys = held.map(({ rowKey }) => rowKey);
  const numbered = await serverIdsOf(eligibleCouple, keys);
  const rows = held.map((row): RecordRow => ({ ...row, rowKey: numbered.get(row.rowKey) ?? row.rowKey }));
  // Her couple knows the number that its family has got since she was found.
  const couples = await listRecords(eligibleCouple, { id: rows.map(({ rowKey }) => rowKey) });
  const registered = await registeredCouples();
  return rows.map(
    ({ rowKey, json, familyId, regNo, caseNo, dob, aadharNo, encryptedaadharNo, initialDate }) => {
      const couple = couples.find((one) => one.rowKey === rowKey);
      const found = readRecord(json) ?? {};
      const woman = {
        ecId: String(rowKey),
        regNo: asText(regNo),
        caseNo: (caseNo ?? 1) as Id,
        familyMbrId: couple?.familyMbrId ?? (familyId as Id),
        femaleName: asText(found.femaleName ?? couple?.femaleName),
        husbandName: asText(found.husbandName || couple?.husbandName),
        aadharNo: asText(aadharNo),
        encrAadharNo: asText(encryptedaadharNo || aadharNo),
        dob: asText(dob),
        age: dob ? DateUtils.getAge(String(dob)) : null,
        enrollmentDate: String(initialDate ?? ''),
      };
      return { woman, isRegistered: registered.some((ecId) => sameId(ecId, rowKey)) };
    },
  );
}

const none: readonly never[] = [];

export function useWomenOnOffer(): readonly Offered[] {
  const { user, userCode } = useActing();
  const requester = user?.userCode ?? '';
  const [held, setHeld] = useState<{ userCode: string; women: readonly Offered[] }>();
  useEffect(() => {
    let open = true;
    let reading = Promise.resolve();
    const read = () => {
      reading = reading
        .then(() => womenOnOffer({ worker: userCode, user: requester }))
        .then((women) => (open ? setHeld({ userCode, women }) : undefined), console.warn);
    };
    read();
    const stops = [family, eligibleCouple, ecTracking, pregnantWoman, anc, delivery].map((kind) =>
      whenRecordsChange(kind, read),
    );
    return () => {
      open = false;
      stops.forEach((stop) => stop());
    };
  }, [userCode, requester]);
  return held?.userCode === userCode ? held.women : none;
}
