// Two forms for which the server has no method: Submit says that nothing was saved.
import { StyleSheet, View } from 'react-native';

import { t as translate, text, useLanguage } from '@/base/texts';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import type { PlaceNames } from '@/components/kit';
import { tone } from '@/components/theme/look';
import { Form } from '@/forms/Form';
import type { FormDeclaration } from '@/forms/declaration';
import { acting } from '@/records/acting';
import { saveRecord } from '@/records/save';
import { goHome, type ScreenProps } from '@/routes';
import { store, type Worker } from '@/state';

/** The household's number that goes with the values; none where the form was opened for a worker. */
export const familyIdOf = (worker?: Worker): string =>
  worker ? '' : `${acting().user?.userCode}${String(store.getState().master.familyCount).padStart(5, '0')}`;

interface Props<Values extends object> {
  title: string;
  form: FormDeclaration<Values>;
  start: Values;
  worker?: Worker;
  withoutLanguage?: boolean;
}

function ProgrammeForm<Values extends object>({
  title,
  form,
  start,
  worker,
  withoutLanguage,
}: Props<Values>) {
  const { t } = useLanguage();
  const submit = (values: Values) =>
    saveRecord({ title, entity: 'OtherMeetingForm' }, { ...values, family_id: familyIdOf(worker) });
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(title)} withoutLanguage={withoutLanguage} />
      <Form
        form={form}
        start={start}
        mode="new"
        given={undefined}
        button={text('Submit')}
        onSubmit={submit}
        onDone={goHome}
        onBackKey={goHome}
      >
        <Datashow formData={worker as PlaceNames | undefined} />
      </Form>
    </View>
  );
}

const surveyForm: FormDeclaration<object> = {
  name: 'programmeSurvey',
  fields: [{ kind: 'heading', label: text('This survey has no questions yet.') }],
};

export const HealthProgramSurveyPage = ({ route: { params } }: ScreenProps<'HealthProgramSurveyPage'>) => (
  <ProgrammeForm
    title={text('Health Program Survey')}
    form={surveyForm}
    start={{}}
    worker={params?.formData}
  />
);

const noContent = { programName: '', contentType: '', description: '' };
const contentName = text('Name of the Content IEC Material');
const description = text('Description');
const contentTypes = [text('Document'), text('Photo'), text('Audio'), text('Video')];

const contentForm: FormDeclaration<typeof noContent> = {
  name: 'iecContent',
  fields: [
    {
      kind: 'text',
      name: 'programName',
      label: contentName,
      star: true,
      placeholder: contentName,
      maxLength: 100,
    },
    {
      kind: 'choice',
      name: 'contentType',
      label: text('Types of Content IEC Material'),
      star: true,
      items: () => contentTypes.map((id) => ({ id, label: translate(id) })),
    },
    {
      kind: 'text',
      name: 'description',
      label: description,
      star: true,
      placeholder: description,
      maxLength: 100,
    },
  ],
};

export const IECContentManagementPage = () => (
  <ProgrammeForm
    title={text('IEC Content Management')}
    form={contentForm}
    start={noContent}
    withoutLanguage
  />
);

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: tone.ground } });
