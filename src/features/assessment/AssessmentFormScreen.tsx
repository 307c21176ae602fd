import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { useLoading } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { backWhenTurnedDown } from '@/forms/deciding';
import { useFormHand } from '@/forms/useFormHand';
import { sharePdf } from '@/platform/pdf';
import { useActing } from '@/records/acting';
import { useServerQuery } from '@/records/useServerQuery';
import { returnTo, type FormParams, type ScreenProps } from '@/routes';
import { useAppSelector } from '@/state';

import { assessment, startOfAssessment, type Assessment } from './assessment';
import { assessmentForm, newestOutline, type Given } from './assessmentForm';
import { onlyDecides } from './assessmentList';
import { blankForm } from './blankForm';
import type { Group, Question } from './scoring';

const toList = () => returnTo('AssessmentListFormScreen', { formId: 1 });

const forSupervisor = ({ formData }: FormParams<Assessment>): FormParams<Assessment> =>
  formData ? { formData, approval: true } : { formData: startOfAssessment(), iSApprovalList: true };

export function AssessmentFormScreen({ route: { params = {} } }: ScreenProps<'AssessmentFormScreen'>) {
  const role = Number(useActing().user?.roleId);
  const { answer, loading, problem, refresh } = useServerQuery(newestOutline(), {
    once: true,
    remembered: true,
  });
  const groups = useAppSelector(({ master }) => master.assessmentGroupsList) as readonly Group[];
  const questions = useAppSelector(({ master }) => master.assessmentList) as readonly Question[];
  // Without an answer of the server, the questions kept on the phone serve.
  const isLoaded = !!answer || (!!problem && groups.length > 0 && questions.length > 0);
  return (
    <RecordForm
      kind={assessment}
      title={text('Assessment Form')}
      form={assessmentForm}
      params={onlyDecides.includes(role) ? forSupervisor(params) : params}
      start={startOfAssessment}
      given={{
        groups: answer?.groups ?? groups,
        questions: answer?.questions ?? questions,
        isLoaded,
      }}
      // A supervisor decides on no figures whose questions she cannot read.
      waitsFor={{ answer: isLoaded || undefined, loading, problem, refresh }}
      button={params.approval || onlyDecides.includes(role) ? undefined : text('Save')}
      footer={<PdfButton />}
      decision={{ afterRefusal: backWhenTurnedDown() }}
      onSaved={toList}
      onDecided={toList}
    />
  );
}

function PdfButton() {
  const { t } = useLanguage();
  const { values, given } = useFormHand<Assessment, Given>();
  const [busy, during] = useLoading();
  const createPDF = () =>
    during(() => sharePdf(blankForm(values.assessmentDetailsList, given), 'assessment')).then(
      () => AppOkAlert('"assessment.pdf"', null, 'OK', t('Successfully Generated PDF')),
      () => AppOkAlert(t('The PDF could not be made.')),
    );
  return (
    <AppButton
      title={t('Blank form as PDF')}
      kind="quiet"
      icon="file-text"
      busy={busy}
      onPress={createPDF}
      style={styles.pdf}
    />
  );
}

const styles = StyleSheet.create({ pdf: { margin: space.xs } });
