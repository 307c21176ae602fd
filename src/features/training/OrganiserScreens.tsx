// The tables of those who hold trainings: the trainings, their venues and their batches.
import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';

import { mayUse } from '@/base/permissions';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { FormDialog } from '@/forms/FormDialog';
import { RecordList, type RecordListProps } from '@/lists/RecordList';
import type { ListedRecord } from '@/lists/declaration';
import type { Position } from '@/platform/position';
import type { RecordKind } from '@/records/kinds';
import type { ServerQuery } from '@/records/queries';
import { saveRecord, type Editor } from '@/records/save';
import { useServerList } from '@/records/useServerQuery';
import { goHome, type FeatureParams, type ScreenProps } from '@/routes';

import { VenueMap } from './VenueMap';
import { batchForm } from './forms';
import { trainingBatch, trainingRecord, trainingVenue, type Venue } from './kinds';
import { findPosition } from './presence';
import { batches, trainings, venues } from './queries';
import { batchTable, trainingTable, venueTable } from './tables';
import { startOfBatch } from './training';
import { noVenue, venueForm } from './venueForm';
import { backOr, openRegistration, useOpenTraining } from './ways';

interface Props<Row extends ListedRecord> extends Pick<RecordListProps<Row>, 'list' | 'onAdd'> {
  query: ServerQuery<readonly Row[]>;
  kind: RecordKind;
  params?: FeatureParams;
  /** Left out, every row opens an empty registration. */
  onOpen?: (row: Row) => void;
}

function Table<Row extends ListedRecord>({ query, kind, params, onOpen, ...table }: Props<Row>) {
  const source = useServerList(query, kind);
  return (
    <RecordList
      {...table}
      source={source}
      onOpen={onOpen ?? (() => openRegistration(params))}
      onBack={backOr(params, goHome)}
    />
  );
}

export function TrainingScreen({ route: { params } }: ScreenProps<'TrainingScreen'>) {
  const { loading, open } = useOpenTraining('TrainingModuleEditScreen', params);
  return (
    <>
      <Table
        list={trainingTable}
        query={trainings()}
        kind={trainingRecord}
        params={params}
        onOpen={open}
        onAdd={() => openRegistration(params)}
      />
      <Loader loading={loading} />
    </>
  );
}

export function TrainingBatchListScreen({ route: { params } }: ScreenProps<'TrainingBatchListScreen'>) {
  const [isAdding, setAdding] = useState(false);
  return (
    <>
      <Table
        list={batchTable}
        query={batches()}
        kind={trainingBatch}
        params={params}
        onAdd={() => setAdding(true)}
      />
      {isAdding ? (
        <FormDialog
          title={text('Create Batch')}
          form={batchForm}
          start={startOfBatch()}
          given={undefined}
          button={text('Save Batch')}
          onSubmit={(values, editor) => saveRecord(trainingBatch, values, undefined, editor)}
          onClose={() => setAdding(false)}
        />
      ) : null}
    </>
  );
}

/** Looks for the phone's position whenever the screen comes to the front. Nothing waits for it. */
function useMyLocation(): Position | undefined {
  const [position, setPosition] = useState<Position>();
  useFocusEffect(
    useCallback(() => {
      void mayUse(
        'location',
        text('Location Permission Need to be accepted in Setting'),
        text('Need Location Permission'),
      )
        .then((may) => (may ? findPosition() : undefined))
        .then((found) => found && setPosition(found));
    }, []),
  );
  return position;
}

export function TrainingVenueListScreen({ route: { params } }: ScreenProps<'TrainingVenueListScreen'>) {
  const { t } = useLanguage();
  const myLocation = useMyLocation();
  const typed = useRef(noVenue);
  const given = useMemo(() => ({ remember: (venue: Venue) => void (typed.current = venue) }), []);
  const [adding, setAdding] = useState<Venue>();
  const [hasMap, setMap] = useState(false);
  const save = async (values: Venue, editor: Editor) => {
    const outcome = await saveRecord(trainingVenue, values, undefined, editor);
    // The pop-up opens empty after a save, also where she has closed it meanwhile.
    if (outcome.state === 'sent') given.remember(noVenue);
    return outcome;
  };
  return (
    <>
      <Table
        list={venueTable}
        query={venues()}
        kind={trainingVenue}
        params={params}
        onAdd={() => setAdding(typed.current)}
      />
      {adding ? (
        <FormDialog
          title={text('Create Venue')}
          form={venueForm}
          start={adding}
          given={given}
          button={text('Submit')}
          onSubmit={save}
          onClose={() => setAdding(undefined)}
          footer={
            <AppButton
              title={t('Map')}
              icon="map-pin"
              kind="quiet"
              onPress={() => setMap(true)}
              style={styles.map}
            />
          }
        />
      ) : null}
      {hasMap ? <VenueMap myLocation={myLocation} onClose={() => setMap(false)} /> : null}
    </>
  );
}

const styles = StyleSheet.create({ map: { marginHorizontal: space.m, marginTop: space.xs } });
