import { useLayoutEffect, useMemo, useRef, useState } from 'react';

import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { useOpenForm } from '@/forms/useFormHand';
import { isRejected } from '@/records/chain';
import type { Outcome } from '@/records/save';
import { useHeldRecords, useServerCopy } from '@/records/useRecords';
import { backToList, type ScreenProps } from '@/routes';

import { birth } from '../births-deaths/kinds';

import { leavingOnRefusal } from './DecisionPopUp';
import { childVaccination } from './kinds';
import { marksOf, saveChildVaccinationData, useUnsent } from './saving';
import {
  ChildVaccinationFormInitialValues,
  redatedIn,
  type VaccinationRecord,
  type VaccineEntry,
} from './vaccination';
import { childChoices, vaccinationForm } from './vaccinationForm';

const none: readonly VaccineEntry[] = [];

interface Last {
  values: VaccinationRecord;
  /** What its form had filled in by itself. */
  filledIn: object;
}

/** Enters the last child again. The child is set, not part of the start: a draft keeps only what differs from it. */
function SameChild({ last: { values, filledIn } }: { last: Last }) {
  const { form } = useOpenForm();
  useLayoutEffect(() => {
    const { entryDate: _at, month: _month, year: _year, ...child } = values;
    form.set({ ...child, vaccinList: [] });
    // What she has typed of the child is her answer here, too: the birth does not take its place.
    Object.assign(form.brought, filledIn);
  }, [form, values, filledIn]);
  return null;
}

export function ChildVaccinationScreen({ route: { params } }: ScreenProps<'ChildVaccinationScreen'>) {
  const births = useHeldRecords(birth);
  const children = useMemo(() => childChoices(births ?? []), [births]);
  const [opened, setOpened] = useState(params?.formData);
  /** The records sent from this screen, the newest first. After each one the form begins anew, on the same child. */
  const [saved, setSaved] = useState<readonly Last[]>([]);
  const typed = useRef<Last>(undefined);
  const unsent = useUnsent();
  const entered = useMemo(
    () => [...saved.map(({ values }) => values), ...unsent.filter(({ rowKey }) => rowKey !== opened?.rowKey)],
    [saved, unsent, opened],
  );
  const copy = useServerCopy(childVaccination, opened);
  const accepted = copy?.vaccinList ?? none;
  const redated = useMemo(
    // A rejected record may have come back for any of its days.
    () => (copy && isRejected(copy) ? accepted : redatedIn(opened?.vaccinList ?? none, accepted)),
    [opened, copy, accepted],
  );

  const stay = ({ state, record }: Outcome) => {
    const last = typed.current;
    if (state === 'kept' || !last) return backToList(childVaccination);
    if (opened) {
      // A save begins the approval anew: why the record came back is no longer to be read.
      const { refusal: _, returnedFor: _by, approvedLevelId: _at, ...taken } = { ...last.values, ...record };
      setOpened({ ...taken, rowKey: Number(taken.id) || opened.rowKey, sync_status: 1 });
    }
    setSaved([last, ...saved]);
  };

  return (
    <RecordForm
      key={saved.length}
      kind={childVaccination}
      title={text('Child Vaccination')}
      form={vaccinationForm}
      params={{ ...params, formData: opened }}
      start={ChildVaccinationFormInitialValues}
      given={{ children, entered, accepted, redated }}
      save={(values, editor) => {
        typed.current = { values, filledIn: { ...editor.begun, ...editor.brought } };
        return saveChildVaccinationData(values, opened && marksOf(opened), editor);
      }}
      onSaved={stay}
      decision={leavingOnRefusal}
    >
      {saved[0] && !opened ? <SameChild last={saved[0]} /> : null}
    </RecordForm>
  );
}
