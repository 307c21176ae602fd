import { useEffect, useMemo, useState } from 'react';

import { text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { alert, alertIfEmpty, alertIfWrong, toastIfEmpty } from '@/forms/check';
import { reasonOnBehalf } from '@/forms/commonFields';
import type { Check, FormDeclaration } from '@/forms/declaration';
import { useFormHand } from '@/forms/useFormHand';
import { saveRecord, type Editor } from '@/records/save';
import { useHeldRecords } from '@/records/useRecords';
import { goHome, type ScreenProps } from '@/routes';
import { keysOfRecord } from '@/store/road';

import { calledAs, familiesOf, familyChoice, useFamilies, type FamilyItem } from '../families/familyChoice';

import { eligibleCouple } from './couple';
import { isHandedOver, pregnancyQuestion } from './pregnancyQuestion';
import {
  ecTracking,
  husbandOf,
  limitsOf,
  missingDate,
  NO_METHOD,
  nextNumber,
  sameDay,
  startOfVisit,
  womenOf,
  type Known,
  type Visit,
  type WomanItem,
} from './visit';

/** What the screen hands to the form beside the record. */
interface Given extends Known {
  families: readonly FamilyItem[];
}

/** The message about a missing answer says only "Yes (or) No": the name of the question stands above it. */
const pregnancyAnswered: Check<Visit, Given> = ({ messages }) =>
  messages.isPregnant && alert([text('Pregnancy Confirmation'), messages.isPregnant], 'isPregnant');

export const visitForm: FormDeclaration<Visit, Given> = {
  name: 'visit',
  fields: [
    {
      ...familyChoice,
      lock: ({ mode }) => mode !== 'new',
      required: text('Please Choose Family Id'),
      onChange: ({ set }) => set({ ecId: null, femaleName: null, husbandName: '', isMarried: null }),
    },
    {
      kind: 'choice',
      name: 'ecId',
      label: text('Name of Female'),
      items: womenOf,
      lock: ({ mode }) => mode !== 'new',
      required: text('Please Enter Name of Female'),
      fill: (woman) => (woman as WomanItem).taken,
    },
    {
      kind: 'shown',
      name: 'husbandName',
      label: text('Husband Name'),
      show: ({ values }) => !!values.ecId && values.isMarried !== false,
      value: husbandOf,
      required: text('Please Enter Husband Name'),
    },
    {
      kind: 'shown',
      name: 'visitNo',
      label: text('Visit number'),
      value: (at) => (at.mode === 'new' ? nextNumber(at) : at.values.visitNo),
      required: text('Please Enter Visit Number'),
    },
    {
      kind: 'date',
      name: 'visitDate',
      label: text('Visit Date'),
      from: (at) => limitsOf(at).from,
      to: (at) => limitsOf(at).to,
      required: text('Please Select Visit Date'),
      rules: [sameDay],
    },
    pregnancyQuestion(text('Please Choose Yes (or) No')),
    {
      kind: 'choices',
      name: 'ecTrackingConMethodList',
      label: text('Family planning methods'),
      button: text('Select Instruments'),
      items: 'conMethodsList',
      picker: 'PickerModalSymptomsContainerEcTrack',
      show: ({ values }) => !values.isPregnant,
      idKey: 'conMethodId',
      dateKey: 'conMethodDate',
      alone: NO_METHOD,
      entry: { id: 0, ecTrackingId: 0 },
      removedKey: 'isDeleted',
      rules: [missingDate],
    },
    reasonOnBehalf,
  ],
  checks: [
    alertIfWrong('ecTrackingConMethodList'),
    toastIfEmpty('visitDate', text('Please Enter Visit Date')),
    toastIfEmpty('familyMbrId', text('Please Select Family Id')),
    toastIfEmpty('ecId', text('Please Select Female Name')),
    alertIfWrong('visitDate'),
    pregnancyAnswered,
    // The husband's name cannot be typed here: it comes from the couple's registration.
    alertIfEmpty('husbandName', [
      text('Please Enter Husband Name'),
      text('Add it in the registration of the couple first.'),
    ]),
    alertIfWrong('workingReasonOnbehalfOthers'),
  ],
};

const none: readonly never[] = [];

/** Tells the screen which woman is chosen. */
function Chosen({ onChange }: { onChange: (ecId: number) => void }) {
  const ecId = Number(useFormHand<Visit, Given>().values.ecId) || 0;
  useEffect(() => onChange(ecId), [onChange, ecId]);
  return null;
}

/** The visits of one woman, and all that are not sent yet: those may name her by a key that she had before. */
function useVisits(ecId: number) {
  const hers = useHeldRecords(ecTracking, { ecId });
  const unsent = useHeldRecords(ecTracking, { sync_status: 0 });
  return useMemo(
    () => hers && unsent && [...new Map([...hers, ...unsent].map((one) => [one.rowKey, one])).values()],
    [hers, unsent],
  );
}

/** The keys of the opened visit by now, read again whenever its list changes. */
function useOwnKeys(opened: Visit | undefined, visits: unknown): readonly number[] {
  const [keys, setKeys] = useState<readonly number[]>(none);
  const key = Number(opened?.rowKey) || 0;
  useEffect(() => {
    if (key) keysOfRecord(ecTracking, key).then(setKeys).catch(console.warn);
  }, [key, visits]);
  return keys;
}

/** A follow-up visit to a couple, as its worker enters it and her supervisors decide on it. */
export function ECTrackingScreen({ route: { params } }: ScreenProps<'ECTrackingScreen'>) {
  const couples = useHeldRecords(eligibleCouple) ?? none;
  const opened = params?.formData;
  const [ecId, setEcId] = useState(Number(opened?.ecId) || 0);
  const visits = useVisits(ecId);
  const ownKeys = useOwnKeys(opened, visits);
  const households = useFamilies();
  const families = useMemo(
    () => calledAs(familiesOf([...(opened ? [opened] : []), ...couples]), households),
    [opened, couples, households],
  );
  const given = { families, couples, visits: visits ?? none, ownKeys, isReading: !visits };
  // Her visits are read only after she was chosen.
  const saveNew = (typed: Visit, editor: Editor) => {
    const preVisitDate = limitsOf({ values: typed, given }).from ?? null;
    return saveRecord(ecTracking, { ...typed, preVisitDate }, undefined, editor);
  };
  return (
    <RecordForm
      kind={ecTracking}
      title={text('EC Tracking')}
      form={visitForm}
      params={params}
      start={startOfVisit}
      given={given}
      save={opened ? undefined : saveNew}
      isFinal={isHandedOver}
      onBackKey={goHome}
    >
      <Chosen onChange={setEcId} />
    </RecordForm>
  );
}
