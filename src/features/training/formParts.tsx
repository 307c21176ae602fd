import { use, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { FieldFrame } from '@/components/fields/FieldFrame';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { Loader, useLoading } from '@/components/frames/Loader';
import { labelOf, sameId, type PickItem } from '@/components/pickers/items';
import { openPicker } from '@/components/pickers/openPicker';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { FirstPageContext, useFormHand } from '@/forms/useFormHand';
import { WaitingAbove } from '@/lists/WaitingAbove';
import type { RecordKind } from '@/records/kinds';
import type { ServerQuery } from '@/records/queries';
import { openEditor, saveRecord } from '@/records/save';
import { useOnTheWay } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';

import { trainingBatch } from './kinds';
import { pickLists, schemesOf, type VenueRow } from './queries';
import { nameOfPerson, startOfBatch, type Batch, type Person, type TrainingValues } from './training';

/** The options with which a form's pick lists are loaded. */
const forForm = { once: true, remembered: true };

/** A value that is only read. */
export function Shown({ label, value, star }: { label: string; value: unknown; star?: boolean }) {
  const { t } = useLanguage();
  const words = String(value || '');
  return (
    <AppTextField
      title={t(label)}
      mandatory={star ? '*' : undefined}
      value={words}
      disabled
      multiline={words.length > 30}
    />
  );
}

const Whole = ({ children }: { children: ReactNode }) => <View style={styles.whole}>{children}</View>;

type Offered = PickItem & { trainerCode?: string; userCode?: string; roleId?: number };
type PeopleField = 'trainerList' | 'korvelUsers' | 'supportUsers';

/** The field of a list of people, who are picked from those that the server offers. */
export function peopleField(
  name: PeopleField,
  label: string,
  button: string,
  queryOf: () => ServerQuery<readonly Offered[]>,
) {
  function People() {
    const { language, t } = useLanguage();
    const { values, set } = useFormHand<Record<PeopleField, Person[]>>();
    const { answer, problem, refresh } = useServerQuery(queryOf(), forForm);
    const chosen = values[name];
    /** A training that waits on the phone may name people by their ids alone. */
    const nameOf = ({ trainerId, ...one }: Person) => {
      const known = answer?.find(({ id }) => sameId(id, trainerId));
      const name = nameOfPerson(one) || (known && labelOf(known, language));
      return [name, one.trainingCode || one.trainerCode || known?.trainerCode]
        .map((word) => word || '')
        .join('-');
    };
    const pick = async () => {
      const checked = chosen.map(({ trainerId }) => trainerId);
      const picked = await openPicker('PickerModalTrainers', {
        title: t(button),
        items: answer ?? [],
        checked,
      });
      if (!picked?.length) return;
      const entries = picked.map((item) => ({
        id: 0,
        trainerId: item.id,
        trainingName: labelOf(item, language),
        ...(name === 'trainerList'
          ? { trainingCode: item.trainerCode }
          : { trainingCode: item.userCode, roleId: item.roleId }),
      }));
      set({ [name]: entries });
    };
    return (
      <Whole>
        <FieldFrame title={t(label)}>
          {chosen.map((one, place) => (
            <AppText
              key={place}
              preset="HEADING_B_14"
              color="text"
              style={styles.person}
              tx={`${place + 1}.  ${nameOf(one)}`}
            />
          ))}
          <AppButton title={t(button)} kind="quiet" onPress={pick} disabled={!answer} />
        </FieldFrame>
        {answer ? null : <AnswerLine problem={problem} onRetry={refresh} />}
      </Whole>
    );
  }
  return { kind: 'own', part: People } as const;
}

/** Names what she has made beside the trainings and still waits: it can be chosen once the server has it. */
export function stillToCome(kind: RecordKind) {
  const StillToCome = () => (
    <Whole>
      <WaitingAbove kind={kind} records={useOnTheWay(kind)} />
    </Whole>
  );
  return { kind: 'own', part: StillToCome } as const;
}

export function VenueCoordinates() {
  const { venueId } = useFormHand<TrainingValues>().values;
  const { answer } = useServerQuery(pickLists.venues(), forForm);
  const venue = answer?.find(({ id }) => sameId(id, venueId)) as VenueRow | undefined;
  return (
    <Whole>
      <Shown label={text('Longitude')} value={venue?.longitude} star />
      <Shown label={text('Latitude')} value={venue?.latitude} star />
    </Whole>
  );
}

const schemeNames = {
  poolName: text('Pool Name'),
  fmrName: text('FMR Name'),
  themeName: text('Theme Name'),
  schemeName: text('Scheme Name'),
};

export function Scheme() {
  const { slNoId } = useFormHand<TrainingValues>().values;
  const { answer, problem, refresh } = useServerQuery(slNoId && schemesOf(slNoId), forForm);
  if (!slNoId) return null;
  if (!answer) return <AnswerLine problem={problem} onRetry={refresh} />;
  return (
    <Whole>
      {Object.entries(schemeNames).map(([key, label]) => (
        <Shown key={key} label={label} value={answer[0]?.[key]} />
      ))}
    </Whole>
  );
}

/** Saves the batch alone, and leads to the first tab, which asks for the batches anew. */
export function SaveBatch() {
  const { t } = useLanguage();
  const { values, set } = useFormHand<Batch>();
  const toFirstPage = use(FirstPageContext);
  const [busy, during] = useLoading();
  const [editor] = useState(openEditor);
  const save = async () => {
    const { batchName, batchSize, clusterId, korvelUsers, supportUsers } = values;
    const batch = { batchName, batchSize, clusterId, korvelUsers, supportUsers };
    const { state, message } = await during(() => saveRecord(trainingBatch, batch, undefined, editor));
    if (state === 'refused') return AppOkAlert(message);
    set(startOfBatch());
    AppOkAlert(message, toFirstPage);
  };
  return (
    <>
      <AppButton title={t('Save Batch')} busy={busy} onPress={save} style={styles.save} />
      {/* The answer empties the fields: what she typed into them meanwhile would go, too. */}
      <Loader loading={busy} />
    </>
  );
}

const styles = StyleSheet.create({
  whole: { width: '100%' },
  person: { marginBottom: space.xs },
  save: { width: '100%', marginTop: space.l },
});
