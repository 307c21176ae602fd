import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { useActing } from '@/records/acting';
import { supervisorRoles, workerRoles } from '@/records/chain';
import { goToStart, openScreen, type ScreenProps } from '@/routes';

import { TrainingFrame } from './TrainingFrame';
import { backOr } from './ways';

interface Entry {
  title: string;
  screen:
    | 'TrainingModuleListScreen'
    | 'AllottedAssessmentScreen'
    | 'TrainingScreen'
    | 'TrainingVenueListScreen'
    | 'TrainingBatchListScreen'
    | 'AssessmentListFormScreen';
  roles?: readonly number[];
}

const entries: readonly Entry[] = [
  { title: text('Allotted Training'), screen: 'TrainingModuleListScreen' },
  { title: text('Allotted Assessment'), screen: 'AllottedAssessmentScreen' },
  { title: text('Create Training'), screen: 'TrainingScreen', roles: supervisorRoles },
  { title: text('Training Venue List'), screen: 'TrainingVenueListScreen', roles: supervisorRoles },
  { title: text('Training Batch List'), screen: 'TrainingBatchListScreen', roles: supervisorRoles },
  { title: text('Assessment Registrations'), screen: 'AssessmentListFormScreen', roles: workerRoles },
];

export function TrainingModuleTabScreen({ route: { params } }: ScreenProps<'TrainingModuleTabScreen'>) {
  const { t } = useLanguage();
  const role = Number(useActing().user?.roleId);
  return (
    <TrainingFrame title={text('Training Module')} onBack={backOr(params, goToStart)}>
      {entries
        .filter(({ roles }) => !roles || roles.includes(role))
        .map(({ title, screen }) => (
          <AppButton
            key={screen}
            title={t(title)}
            onPress={() => openScreen(screen, { formId: params?.formId })}
          />
        ))}
    </TrainingFrame>
  );
}
