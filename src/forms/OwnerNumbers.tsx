import { useEffect } from 'react';

import { acting } from '@/records/acting';
import type { RecordKind } from '@/records/kinds';
import { whenRecordsChange } from '@/records/lists';
import { isPhoneKey, numbersOf } from '@/records/needs';

import { useOpenForm, useSituation } from './useFormHand';

const none: readonly never[] = [];

/**
 * The record that this one belongs to may be sent while the form is open, or while its draft waits. From then on the
 * lists call it by the server's number, and so must the form.
 */
export function OwnerNumbers({ kind: { needs = none } }: { kind: RecordKind }) {
  const { form } = useOpenForm();
  const { values } = useSituation();
  const keys = needs.map(({ link }) => values[link]).filter(isPhoneKey);
  const known = keys.join();

  useEffect(() => {
    if (!known) return undefined;
    const takeOver = async () => {
      for (const need of needs) {
        const key = form.all()[need.link];
        const numbers =
          isPhoneKey(key) && (await numbersOf(need, Number(key), acting().user?.userCode ?? ''));
        // She may have chosen another record in the meantime.
        if (numbers && form.all()[need.link] === key) form.set(numbers);
      }
    };
    const look = () => void takeOver().catch(console.warn);
    look();
    const stops = needs.map(({ kind }) => whenRecordsChange(kind, look));
    return () => stops.forEach((stop) => stop());
  }, [form, needs, known]);

  return null;
}
