import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert, AppOkCancelAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { labelOf } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { Form } from '@/forms/Form';
import { useLateDecision } from '@/forms/deciding';
import type { FormDeclaration } from '@/forms/declaration';
import { decide, type Decision } from '@/records/decide';
import { backToApproval } from '@/routes';
import { isTurnedDown, type ApiReply } from '@/server/api';
import { usePickList } from '@/state/pickLists';

import { OpenChildData } from './ChildDetails';
import { answerText } from './answers';
import { homeVisit } from './kinds';
import { childStatus } from './lists';
import type { VisitQuestion } from './questions';
import type { Visit } from './visit';

interface Props {
  title: string;
  visit: Visit;
  questions: readonly VisitQuestion[];
}

/** Leaves the visit once the server has turned its approval down: a second try would fare no better. */
function afterRefusal(reply: ApiReply, approved: boolean): void {
  if (approved && isTurnedDown(reply)) backToApproval();
}

const answersOnly: FormDeclaration<Visit> = { name: 'homeVisitDecision', fields: [] };

/** The answers of a visit, for a supervisor to read and decide on. */
export function HbncHomeVisitContainerApproval({ title, visit, questions }: Props) {
  const { t, language } = useLanguage();
  const [decision, setDecision] = useState<Decision>({ reason: '' });

  const choose = (next: Decision) => {
    if (next.choice === 'reject' && decision.choice !== 'reject') AppOkAlert(t('Reject reason is mandatory'));
    setDecision(next);
  };

  useLateDecision(homeVisit, visit, backToApproval);

  const isMeant = ({ choice, reason }: Decision) =>
    choice !== 'approve' ||
    new Promise<boolean>((answer) =>
      AppOkCancelAlert(
        t('Are you sure, You want to Approve'),
        () => answer(true),
        () => {
          setDecision({ reason });
          answer(false);
        },
      ),
    );

  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(title)} onBack={backToApproval} />
      <OpenChildData child={visit} visitDays={visit.visitDays} />
      <Form
        form={answersOnly}
        start={visit}
        mode="approve"
        given={undefined}
        heldDecision={[decision, choose]}
        onDecide={async (made) =>
          (await isMeant(made)) ? decide(homeVisit, visit, made, { afterRefusal }) : undefined
        }
        onDone={backToApproval}
      >
        {/* A visit that closes a case may have no answer at all: then this status is what there is to decide on. */}
        <AppText
          preset="HEADING_B_14"
          color="black"
          tx={`${t('Child Status')}: ${childStatus(visit, { language })}`}
        />
        <AppText preset="HEADING_B_16" color="black" role="heading" tx={t('Question & Answers')} />
        <Answers visit={visit} questions={questions} />
      </Form>
    </View>
  );
}

// The answers are not drawn again while she types her reason.
const Answers = memo(function Answers({ visit, questions }: Omit<Props, 'title'>) {
  const { language } = useLanguage();
  const warmTypes = usePickList('warmTypes');
  const answers = new Map(visit.homeVisitDetails?.map(({ quesId, answer }) => [Number(quesId), answer]));
  return questions.map((question) => (
    <View key={question.id} style={styles.row}>
      <AppText preset="PARAGRAPH_2R_14" color="text" tx={`Q. ${labelOf(question, language)}`} />
      <AppText
        preset="HEADING_B_14"
        color="black"
        tx={`-> ${answerText(question.id, answers.get(question.id), warmTypes, language)}`}
      />
    </View>
  ));
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  row: {
    padding: space.s,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
});
