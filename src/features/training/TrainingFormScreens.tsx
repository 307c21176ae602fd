import { useState } from 'react';

import { text } from '@/base/texts';
import { Loader } from '@/components/frames/Loader';
import { RecordForm } from '@/forms/RecordForm';
import type { FormDeclaration } from '@/forms/declaration';
import type { Listed } from '@/records/rows';
import { saveRecord } from '@/records/save';
import { useServerQuery } from '@/records/useServerQuery';
import { returnTo, type ScreenProps } from '@/routes';

import { editForm, registrationForm } from './forms';
import { trainingRecord } from './kinds';
import { filesOf } from './queries';
import { startOfTraining, type StoredTraining, type TrainingValues } from './training';

interface Props {
  title: string;
  form: FormDeclaration<TrainingValues>;
  stored?: StoredTraining;
  approval?: boolean;
}

/** Nobody decides on a training here: opened for approval, the form only leaves its file unsent. */
function TrainingForm({ title, form, stored, approval }: Props) {
  const [start] = useState(() => startOfTraining(stored));
  // A training that waits on the phone has a key of its own. What she leaves alone reads as the form has it.
  const opened = stored && ({ rowKey: start.id, ...stored, ...start } as Listed<TrainingValues>);
  return (
    <RecordForm
      kind={trainingRecord}
      title={title}
      form={form}
      params={{ formData: opened }}
      start={() => start}
      given={undefined}
      save={(values, editor) =>
        saveRecord(trainingRecord, approval ? { ...values, content: null } : values, opened, editor)
      }
      onSaved={() => returnTo('TrainingScreen')}
    />
  );
}

export const TrainingModuleRegistrationScreen = ({
  route: { params },
}: ScreenProps<'TrainingModuleRegistrationScreen'>) => (
  <TrainingForm
    title={text('Create Training')}
    form={registrationForm}
    stored={params?.upDateFormData}
    approval={params?.approval}
  />
);

export function TrainingModuleEditScreen({ route: { params } }: ScreenProps<'TrainingModuleEditScreen'>) {
  const { id, fileDetails } = params.formData;
  // One that waits is opened from the list, which tells no files.
  const { answer, loading } = useServerQuery(!!id && !fileDetails && filesOf(Number(id)), { once: true });
  if (loading) return <Loader loading />;
  return (
    <TrainingForm
      title={text('Edit Training')}
      form={editForm}
      stored={{ ...params.formData, fileDetails: fileDetails ?? answer }}
      approval={params.approval}
    />
  );
}
