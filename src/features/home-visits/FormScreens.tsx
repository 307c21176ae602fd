import { useEffect, useMemo, useState } from 'react';

import { AppOkAlert } from '@/base/alerts';
import { t, text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { acting } from '@/records/acting';
import { isOfBlock, isWorker } from '@/records/chain';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor } from '@/records/save';
import { useHeldRecords } from '@/records/useRecords';
import { returnTo, returnToPeople, type ScreenProps } from '@/routes';
import { usePickList } from '@/state/pickLists';

import { OpenChildData } from './ChildDetails';
import { HbncHomeVisitContainerApproval } from './HbncHomeVisitContainerApproval';
import type { Questionnaire } from './answers';
import { HOME_VISITS, quesForPlanned, quesForSaved, type ChildFacts } from './children';
import { correctedVisit, homeVisit } from './kinds';
import { questionsOf } from './questions';
import { livingIn, newVisit, statusBefore, statusToCorrect, type Visit } from './visit';
import { caseClosed, openedVisit, visitForm, visitToSave } from './visitForm';

const formId = HOME_VISITS;
const titles = { HBNC: text('HBNC Home Visit'), HBYC: text('HBYC Home Visit') };

interface Props extends Questionnaire {
  child: ChildFacts;
  /** A new visit as it starts, or one that was entered before. */
  visit: Visit;
  isNew?: boolean;
  onBack?: () => void;
}

function VisitForm({ questions, quesFor, isSaved, earlierStatus, child, visit, isNew, onBack }: Props) {
  const lists = { warmTypes: usePickList('warmTypes'), govtInstitutes: usePickList('govtInstitutes') };
  const asked = useMemo(
    () => ({ questions, quesFor, isSaved, earlierStatus }),
    [questions, quesFor, isSaved, earlierStatus],
  );
  const form = useMemo(() => visitForm(asked), [asked]);
  const [start] = useState(() => (isNew ? visit : openedVisit(visit, asked, lists)));
  const opened = isNew ? undefined : (visit as Listed<Visit>);

  const save = async (values: Visit, editor: Editor) => {
    // For a young child she has read this already, when she answered that it is not alive.
    if (quesFor === 'HBNC' && !values.isMotherLive && !values.isChildLive) {
      await new Promise<void>((read) => AppOkAlert(t(caseClosed), read));
    }
    const request = visitToSave(values, start, asked);
    // The id does not tell whether the server has the visit: a new first visit has that of the planned one.
    return saveRecord(isSaved ? correctedVisit : homeVisit, request, opened, editor);
  };

  return (
    <RecordForm
      kind={homeVisit}
      title={titles[quesFor]}
      form={form}
      params={{ formData: opened }}
      start={() => start}
      given={lists}
      subject={`${visit.childId}/${visit.visitDays}`}
      button={text('Submit')}
      save={save}
      onSaved={() => returnTo('HomeVisitChildListSelect', { formId })}
      onBack={onBack}
    >
      <OpenChildData child={child} visitDays={visit.visitDays} />
    </RecordForm>
  );
}

/** Fills in one planned visit. */
export function HbncHomeVisitScreen({ route }: ScreenProps<'HbncHomeVisitScreen'>) {
  const { formData: child, selectedItem: entry } = route.params ?? {};
  const isLost = !child || !entry;
  useEffect(() => {
    if (isLost) returnTo('HomeVisitChildList', { formId });
  }, [isLost]);
  if (isLost) return null;
  const quesFor = quesForPlanned(entry.visitDays);
  return (
    <WhenAnswered
      query={questionsOf(Number(entry.visitDays), Number(entry.hvStatusId ?? 1), [])}
      title={titles[quesFor]}
    >
      {(questions) => (
        <VisitForm
          questions={questions}
          quesFor={quesFor}
          isSaved={false}
          child={child}
          visit={newVisit(child, entry)}
          isNew
        />
      )}
    </WhenAnswered>
  );
}

function backFromEdit({ childId }: Visit): void {
  const role = Number(acting().user?.roleId);
  if (isWorker(role)) returnTo('HbncHomeVisitListScreen', { formId, childId });
  else
    returnToPeople(isOfBlock(role) ? 'KorvelSathiListPage' : 'KorvelListPage', { formId, approval: false });
}

/** A visit that was entered before: corrected, or decided on. */
export function HbncHomeVisitScreenEditApproval({ route }: ScreenProps<'HbncHomeVisitScreenEditApproval'>) {
  const { formData: visit, approval } = route.params;
  const visits = useHeldRecords(homeVisit, { childId: visit.childId });
  // A new visit that still waits has the status of its schedule: it is corrected as a new one.
  const isSaved = visit.sync_status !== 0 || visit.plannedStatusId === undefined;
  const quesFor = isSaved
    ? (route.params.quesFor ?? quesForSaved(visit.visitDays))
    : quesForPlanned(visit.visitDays);
  const { isMotherLive, isChildLive } = livingIn(visit);
  if (!(isMotherLive && isChildLive) && !visits) return null;
  const earlierStatus = statusBefore(visit, visits ?? []);
  const savedStatus = approval ? visit.hvStatusId : statusToCorrect(visit, visits ?? []);
  const status = Number((isSaved ? savedStatus : visit.plannedStatusId) ?? 1);
  const answered = isSaved ? (visit.homeVisitDetails ?? []).map(({ quesId }) => Number(quesId)) : [];
  return (
    <WhenAnswered query={questionsOf(Number(visit.visitDays), status, answered)} title={titles[quesFor]}>
      {(questions) =>
        approval ? (
          <HbncHomeVisitContainerApproval title={titles[quesFor]} visit={visit} questions={questions} />
        ) : (
          <VisitForm
            questions={questions}
            quesFor={quesFor}
            isSaved={isSaved}
            earlierStatus={earlierStatus}
            child={visit}
            visit={visit}
            onBack={() => backFromEdit(visit)}
          />
        )
      }
    </WhenAnswered>
  );
}
