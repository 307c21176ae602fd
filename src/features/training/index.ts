import { text } from '@/base/texts';
import type { Feature, FeatureParams } from '@/routes';

import { AllottedAssessmentResultScreen } from './AllottedAssessmentResultScreen';
import { AllottedAssessmentScreen, TrainingModuleListScreen } from './AllottedScreens';
import { AttendanceScreen } from './AttendanceScreen';
import { TrainingBatchListScreen, TrainingScreen, TrainingVenueListScreen } from './OrganiserScreens';
import { TrainingModuleEditScreen, TrainingModuleRegistrationScreen } from './TrainingFormScreens';
import { TrainingListScreen } from './TrainingListScreen';
import { TrainingModuleTabScreen } from './TrainingModuleTabScreen';
import { TrainingOnlineModuleScreen } from './TrainingOnlineModuleScreen';
import hindi from './hi.json';
import {
  testAnswers,
  trainingAttendance,
  trainingBatch,
  trainingModules,
  trainingRecord,
  trainingVenue,
} from './kinds';
import { opensWith } from './opensWith';
import type { AllottedAssessment } from './queries';
import type { StoredTraining } from './training';

type WithTraining = FeatureParams & { formData: StoredTraining };

declare module '@/base/screens' {
  interface Screens {
    TrainingModuleTabScreen: FeatureParams | undefined;
    TrainingModuleListScreen: FeatureParams | undefined;
    AttendanceScreen: WithTraining;
    TrainingOnlineModuleScreen: WithTraining | undefined;
    AllottedAssessmentScreen: FeatureParams | undefined;
    AllottedAssessmentResultScreen: FeatureParams & {
      selectedItem: AllottedAssessment;
      isCompleted?: boolean;
    };
    TrainingScreen: FeatureParams | undefined;
    TrainingModuleRegistrationScreen: (FeatureParams & { upDateFormData?: StoredTraining }) | undefined;
    TrainingModuleEditScreen: WithTraining;
    TrainingListScreen: FeatureParams | undefined;
    TrainingVenueListScreen: FeatureParams | undefined;
    TrainingBatchListScreen: FeatureParams | undefined;
  }
}

/** Trainings with their venues, batches and attendance, and the assessments that follow them. */
export const training: Feature = {
  kinds: () => [
    trainingModules,
    trainingRecord,
    trainingAttendance,
    trainingBatch,
    trainingVenue,
    testAnswers,
  ],
  hindi,
  screens: {
    TrainingModuleTabScreen: () => TrainingModuleTabScreen,
    TrainingModuleListScreen: () => TrainingModuleListScreen,
    AttendanceScreen: () => AttendanceScreen,
    TrainingOnlineModuleScreen: () => TrainingOnlineModuleScreen,
    AllottedAssessmentScreen: () => AllottedAssessmentScreen,
    AllottedAssessmentResultScreen: () => AllottedAssessmentResultScreen,
    TrainingScreen: () => TrainingScreen,
    TrainingModuleRegistrationScreen: () => TrainingModuleRegistrationScreen,
    TrainingModuleEditScreen: () => TrainingModuleEditScreen,
    // No tile leads here: `TrainingScreen` lists the trainings.
    TrainingListScreen: () => TrainingListScreen,
    TrainingVenueListScreen: () => TrainingVenueListScreen,
    TrainingBatchListScreen: () => TrainingBatchListScreen,
  },
  tiles: [{ name: 'training', formId: 47, title: text('Training Module'), icon: 'SURVEY_DONE' }],
  ways: [{ from: ['home', 'hub'], formId: 47, screen: 'TrainingModuleTabScreen' }],
  opensWith: () => opensWith,
};
