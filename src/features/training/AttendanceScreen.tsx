import { useEffect, useMemo, useRef, useState } from 'react';
import { Image, StyleSheet } from 'react-native';

import { AppOkAlert, AppOkCancelAlert, AppYesNoAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { openServerLink } from '@/base/links';
import { mayLocate, offerSettings } from '@/base/permissions';
import { t, text, useLanguage, type Language } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader, useLoading } from '@/components/frames/Loader';
import { radius } from '@/components/theme/look';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { draftKey } from '@/forms/draft';
import { RecordMarks, waitsFor } from '@/lists/Marks';
import { useActing } from '@/records/acting';
import { firstWaitingFile } from '@/records/files';
import { defineQuery } from '@/records/queries';
import { openEditor, saveRecord } from '@/records/save';
import { useOnTheWay } from '@/records/useRecords';
import { useServerQuery } from '@/records/useServerQuery';
import { openWaiting, returnTo, type ScreenProps } from '@/routes';

import { TrainingFrame } from './TrainingFrame';
import { Shown } from './formParts';
import { isAttendanceAt, trainingAttendance } from './kinds';
import { handleJoinTraining, openGoogleMapsDirections } from './links';
import {
  findPosition,
  isAtVenue,
  keepProof,
  keptProof,
  openCamera,
  positionOf,
  type Proof,
} from './presence';
import { cadresOf, fileOf, nameIn, trainerNames, trainersWithCodes, type StoredTraining } from './training';

const nothing = () => {};
const askToGo = () => t('Your attendance is not marked yet. The photo stays on this phone. Go back?');

/**
 * The photo that proves her presence, the way to take it, and to forget it once it is on its way. Warns her at once
 * where she is not at the venue.
 */
function useProof(
  training: StoredTraining,
  venue: ReturnType<typeof positionOf>,
  during: ReturnType<typeof useLoading>[1],
) {
  const [proof, setProof] = useState<Proof>();
  const hasBegun = useRef(false);
  const draft = draftKey('attendance', useActing().user?.userCode ?? '', Number(training.id));

  useEffect(() => {
    keptProof(draft).then((kept) => setProof((taken) => taken ?? kept), console.warn);
  }, [draft]);

  useEffect(() => {
    let isOpen = true;
    const warn = async () => {
      const position = (await mayLocate()) && (await findPosition());
      // A capture that she has begun checks the place itself.
      if (position && isOpen && !hasBegun.current) isAtVenue(position, venue);
    };
    void warn();
    return () => {
      isOpen = false;
    };
  }, [venue]);

  const capture = async () => {
    hasBegun.current = true;
    const taken = await openCamera(venue, draft, during);
    if (taken) setProof(taken);
  };
  return { proof, capture, forget: () => keepProof(draft, undefined) };
}

/** Opens the files of a training. */
function Documents({ training }: { training: StoredTraining }) {
  const { t } = useLanguage();
  return Object.entries(documents).map(([type, title]) => {
    const file = fileOf(training, type);
    return (
      file && (
        <AppButton
          key={type}
          title={t(title)}
          icon="file-text"
          kind="quiet"
          onPress={() => openServerLink(file.uri, text('file not available'))}
        />
      )
    );
  });
}

const waitingPhoto = defineQuery((rowKey: number) => firstWaitingFile(trainingAttendance, rowKey));

/** Her attendance at a training, while it waits on the phone. */
function useWaitingAttendance(training: StoredTraining) {
  const waiting = useOnTheWay(trainingAttendance).find((one) => isAttendanceAt(one, training));
  const photo = useServerQuery(waiting && waitingPhoto(waiting.rowKey), { once: true }).answer;
  return { waiting, photo };
}

export function AttendanceScreen({ route: { params } }: ScreenProps<'AttendanceScreen'>) {
  const { language, t } = useLanguage();
  const { formData: training, approval } = params;
  const venue = useMemo(() => positionOf(training), [training]);
  const [attended] = training.attandanceList ?? [];
  const [isSent, setSent] = useState(false);
  const [loading, during] = useLoading();
  const [editor] = useState(openEditor);
  const { proof, capture, forget } = useProof(training, venue, during);
  const { waiting, photo: photoThatWaits } = useWaitingAttendance(training);

  /** The server takes an attendance once. What was sent in this opening of the screen is sent again by its button. */
  const unlessWaiting = (begin: () => void) => () => {
    if (!waiting || waiting.rowKey === editor.row?.rowKey) return begin();
    AppOkAlert([waiting.refusal ?? t(waitsFor(waiting)), t('You find it under Sync Data.')].join('\n'), () =>
      openWaiting(trainingAttendance, waiting),
    );
  };

  const handleMarkAttendance = async ({ photo, position }: Proof) => {
    const values = { training, position, photo: approval ? null : photo };
    const { state, message } = await during(() => saveRecord(trainingAttendance, values, undefined, editor));
    if (state === 'refused') return AppOkAlert(message);
    setSent(true);
    await forget();
    AppOkAlert(message, () => returnTo('TrainingModuleListScreen'));
  };

  const submit = unlessWaiting(() => {
    if (attended || isSent) AppOkAlert(t('Attendance Details already submitted'));
    else if (!proof) AppYesNoAlert(t('Please capture a photo before marking attendance'), capture);
    else
      AppOkCancelAlert(t('Are you sure you want to submit the attendance?'), () =>
        handleMarkAttendance(proof),
      );
  });

  const join = async () => {
    if (await mayLocate()) await handleJoinTraining(training.trainingLink);
    else
      offerSettings(`${t('Permission Required')}\n${t('Location permission is required to join training')}`);
  };

  // Before she has attended, a photo there is another participant's.
  const photoSent = attended && fileOf(training, 'TRAINING_PHOTO')?.uri;
  const photo = proof?.photo.uri ?? photoThatWaits ?? photoSent;
  const { ptcpLatitude: latitude, ptcpLongitude: longitude } = waiting ?? attended ?? {};
  const position = proof?.position ?? positionOf({ latitude, longitude });
  return (
    <TrainingFrame
      title={text('Attendance')}
      footer={<AppButton title={t('Mark Attendance')} onPress={submit} />}
    >
      <LeaveGuard active={!!proof && !attended && !waiting && !isSent} onLeave={nothing} asks={askToGo} />
      <Shown label={text('Training Name')} value={nameIn(language, training, 'trainingName')} />
      {waiting ? <RecordMarks record={waiting} /> : null}
      <AppButton title={t('Capture Photo')} icon="camera" kind="quiet" onPress={unlessWaiting(capture)} />
      {photo ? (
        <Image
          source={{ uri: photo }}
          style={styles.photo}
          resizeMode="contain"
          aria-label={t('Attendance Photo')}
        />
      ) : null}
      {position ? (
        <Shown
          label={text('Your Location')}
          value={`${position.latitude.toFixed(5)}, ${position.longitude.toFixed(5)}`}
        />
      ) : null}
      <Shown label={text('Venue')} value={nameIn(language, training, 'venueName')} />
      {venue ? (
        <AppButton
          title={t('Get Directions')}
          icon="map-pin"
          kind="quiet"
          onPress={() => openGoogleMapsDirections(venue)}
        />
      ) : null}
      {detailsOf(training, language).map(([label, value]) => (
        <Shown key={label} label={label} value={value} />
      ))}
      <AppButton title={t('Join')} icon="external-link" kind="quiet" onPress={join} />
      <Documents training={training} />
      <Loader loading={loading} />
    </TrainingFrame>
  );
}

const documents = {
  TRAINING_CONTENT: text('Training Content'),
  TRAINING_NOTICE: text('Training Notice'),
  TRAINING_OTHER_DOC: text('Other Document'),
};

function detailsOf(training: StoredTraining, language: Language): [label: string, value: unknown][] {
  const moment = (date?: string | null, time?: string | null) =>
    [DateHelper.formatToOnlyDate(date), time].filter(Boolean).join(' ');
  const batches = training.batchList?.map((one) =>
    [nameIn(language, one, 'topicName'), one.batchId].join('-'),
  );
  return [
    [text('From Training Date'), moment(training.fromDate, training.fromTime)],
    [text('To Training Date'), moment(training.toDate, training.toTime)],
    [text('Training Topic'), nameIn(language, training, 'topicName')],
    [text('Cadre'), cadresOf(training, language)],
    [text('Session'), nameIn(language, training, 'sessionName')],
    [text('Trainer Role'), nameIn(language, training, 'roleName')],
    [text('Trainer'), trainerNames(training)],
    [text('Trainer Name and Code'), trainersWithCodes(training)],
    [text('Batch'), batches?.join(', ')],
    [text('Training Mode'), nameIn(language, training, 'trainingModeName')],
    [text('Training Link'), training.trainingLink],
  ];
}

const styles = StyleSheet.create({ photo: { width: '100%', height: 180, borderRadius: radius.m } });
