import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { Form } from '@/forms/Form';
import { goToStart, type ScreenProps } from '@/routes';

import { useHouseholds } from './fields';
import {
  childReview,
  maternalReview,
  saveReview,
  startOfReview,
  type Review,
  type StoredReview,
} from './reviews';

function ReviewScreen({ review, stored }: { review: Review; stored?: StoredReview }) {
  const { t } = useLanguage();
  const { families } = useHouseholds();
  // A list of workers hands over a profile in the place of a review: it has an id, but no answers.
  const value = stored?.value;
  return (
    <View style={styles.screen}>
      <ScreenHeader title={t(review.title)} />
      <Form
        form={review.form}
        start={startOfReview(review, value)}
        mode={value ? 'edit' : 'new'}
        opened={value && { rowKey: Number(stored?.id) }}
        given={{ families }}
        onSubmit={(values) => saveReview(review, values, stored)}
        onDone={goToStart}
      >
        <Datashow formData={value} />
        <AppText
          preset="PARAGRAPH_2M_14"
          style={styles.note}
          tx={t(
            'This review stays on this phone. It is not sent to anybody, and cannot be opened again once it is saved.',
          )}
        />
      </Form>
    </View>
  );
}

export const MaternalDeathScreen = ({ route }: ScreenProps<'MaternalDeathScreen'>) => (
  <ReviewScreen review={maternalReview} stored={route.params?.formData} />
);

export const ChilddeathreviewScreen = ({ route }: ScreenProps<'ChilddeathreviewScreen'>) => (
  <ReviewScreen review={childReview} stored={route.params?.formData} />
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: tone.ground },
  note: { padding: space.m, color: tone.waiting, backgroundColor: tone.waitingSoft },
});
