import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { inLanguage, text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { TickBox } from '@/components/fields/TickBox';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { sameId } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { space } from '@/components/theme/look';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { saveRecord } from '@/records/save';
import { useServerQuery } from '@/records/useServerQuery';
import { returnTo, type ScreenProps } from '@/routes';

import { TrainingFrame } from './TrainingFrame';
import { testAnswers } from './kinds';
import { questionsOf, type AssessmentQuestion } from './queries';
import { backOr } from './ways';

const toList = () => returnTo('AllottedAssessmentScreen');
const nothing = () => {};

/** One question at a time. The server marks the answers: the phone knows no right one. */
export function AllottedAssessmentResultScreen({
  route: { params },
}: ScreenProps<'AllottedAssessmentResultScreen'>) {
  const { language, t } = useLanguage();
  const { selectedItem, isCompleted = false } = params;
  const { answer: questions, problem, refresh } = useServerQuery(questionsOf(selectedItem), { once: true });
  const [picked, setPicked] = useState<Record<number, number>>({});
  const [place, setPlace] = useState(0);
  const [isSent, setSent] = useState(false);
  const [loading, once] = useOneRequest();
  const answerTo = ({ id, isSelectAns }: AssessmentQuestion) => picked[id] ?? isSelectAns ?? null;

  const submit = () => {
    const answers = (questions ?? []).map((one) => ({
      id: 0,
      asmnntId: selectedItem.id,
      quesId: one.id,
      ansId: answerTo(one),
    }));
    if (answers.some(({ ansId }) => ansId === null)) {
      return AppOkAlert(t('Please answer all questions before submitting.'));
    }
    once(async () => {
      const { state, message } = await saveRecord(testAnswers, {
        ...selectedItem,
        asmnntId: Number(selectedItem.id),
        answers,
      });
      if (state === 'refused') return AppOkAlert(message);
      setSent(true);
      AppOkAlert(message, toList);
    });
  };

  /** Not every question has been translated. She must be able to read what she answers. */
  const words = (english?: string, hindi?: string) => inLanguage(language, english || hindi, hindi);
  const question = questions?.[place];
  const isLast = place + 1 === questions?.length;
  const heading = question && `Q.${place + 1} ${words(question.ques, question.quesHn)}`;
  const turns = (
    <View style={styles.turns}>
      <View style={styles.turn}>
        {place > 0 ? (
          <AppButton title={t('Previous Question')} kind="quiet" onPress={() => setPlace(place - 1)} />
        ) : null}
      </View>
      <View style={styles.turn}>
        {isLast ? null : <AppButton title={t('Next Question')} onPress={() => setPlace(place + 1)} />}
        {isLast && !isCompleted ? (
          <AppButton title={t('Submit Assessment')} onPress={submit} disabled={isSent} />
        ) : null}
      </View>
    </View>
  );

  return (
    <TrainingFrame
      title={text('Allotted Assessment')}
      onBack={backOr(params, toList)}
      footer={question && turns}
    >
      <LeaveGuard active={Object.keys(picked).length > 0 && !isSent} onLeave={nothing} />
      {questions ? null : <AnswerLine problem={problem} onRetry={refresh} />}
      {questions?.length === 0 ? (
        <AppText preset="PARAGRAPH_1M_16" color="text" tx={t('No Records Found')} />
      ) : null}
      {question ? (
        <View role="radiogroup" aria-label={heading}>
          <AppText preset="HEADING_3M_18" color="black" tx={heading} />
          {question.trngQuesOptn?.map((option) => (
            <TickBox
              key={option.id}
              oneOf
              label={words(option.quesOption, option.quesOptionHn)}
              checked={sameId(answerTo(question), option.id)}
              onChange={() => setPicked({ ...picked, [question.id]: option.id })}
              disabled={isCompleted}
            />
          ))}
        </View>
      ) : null}
      <Loader loading={loading} />
    </TrainingFrame>
  );
}

const styles = StyleSheet.create({
  turns: { flexDirection: 'row', gap: space.s },
  turn: { flex: 1 },
});
