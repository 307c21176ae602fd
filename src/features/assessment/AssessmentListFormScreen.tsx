import { RecordList } from '@/lists/RecordList';
import { APPROVAL_TILE } from '@/records/chain';
import { useRecords } from '@/records/useRecords';
import { goHome, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { assessment } from './assessment';
import { assessmentList } from './assessmentList';

export function AssessmentListFormScreen({ route }: ScreenProps<'AssessmentListFormScreen'>) {
  const { approval = false, formId } = route.params ?? {};
  const source = useRecords(assessment);
  useBackQuestion();
  return (
    <RecordList
      list={assessmentList}
      source={source}
      onOpen={(formData) => openScreen('AssessmentFormScreen', { formData, approval })}
      onAdd={approval || formId === APPROVAL_TILE ? undefined : () => openScreen('AssessmentFormScreen')}
      onBack={goHome}
    />
  );
}
