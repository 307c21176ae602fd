import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { acting, ofUser } from '@/records/acting';
import { returnTo, type ScreenProps } from '@/routes';
import { api, isOk, messageOf } from '@/server/api';

import { TrainingFrame } from './TrainingFrame';
import { Shown } from './formParts';
import { handleJoinTraining } from './links';
import { cadresOf, nameIn, onlineDay, type StoredTraining } from './training';
import { backOr } from './ways';

async function saveParticipantAssessment({ id }: StoredTraining): Promise<void> {
  const { user } = acting();
  const body = { id: 0, trainingId: id ?? null, userId: user?.id ?? null, roleId: user?.roleId };
  const reply = await api.user.postSaveParticipantAssessment(ofUser(), body);
  if (!isOk(reply)) AppOkAlert(messageOf(reply));
}

export function TrainingOnlineModuleScreen({ route: { params } }: ScreenProps<'TrainingOnlineModuleScreen'>) {
  const { language, t } = useLanguage();
  const training = params?.formData ?? {};
  // The server counts every press. The link opens without waiting for its answer.
  const join = () =>
    Promise.all([saveParticipantAssessment(training), handleJoinTraining(training.contentUrl)]);
  return (
    <TrainingFrame
      title={text('Training Details')}
      onBack={backOr(params, () => returnTo('TrainingModuleListScreen'))}
    >
      <Shown star label={text('Head Of Topic')} value={nameIn(language, training, 'headTopicName')} />
      <Shown star label={text('Training Topic')} value={nameIn(language, training, 'topicName')} />
      <Shown star label={text('Cadre')} value={cadresOf(training, language)} />
      <Shown star label={text('Training Date')} value={onlineDay(training)} />
      <Shown star label={text('Training Time')} value={training.trngTime} />
      <Shown star label={text('Content URL')} value={training.contentUrl} />
      <AppButton title={t('Join')} icon="external-link" onPress={join} />
      <Shown star label={text('IEC Content Link')} value={training.iecContentUrl} />
      <AppButton
        title={t('Join')}
        icon="external-link"
        kind="quiet"
        onPress={() => handleJoinTraining(training.iecContentUrl)}
      />
    </TrainingFrame>
  );
}
