import { check } from '@/forms/check';
import { startDataSource } from '@/store';

import { childReview, maternalReview, saveReview, startOfReview, type Review } from './reviews';

jest.mock('@/base/log');

const about = { mode: 'new', role: 6, urban: false, given: { families: [] } } as const;
const missing = (review: Review) => Object.keys(check(review.form, about, startOfReview(review)).messages);

test('the maternal review needs four of its 38 answers, that of a child all 21', () => {
  expect(Object.keys(startOfReview(maternalReview))).toHaveLength(38);
  expect(missing(maternalReview)).toEqual(['name_of_chc', 'name_of_district', 'name_of_hsc_hwc', 'landmark']);
  expect(missing(childReview)).toHaveLength(21);
});

test('each save adds a row, an edit reaches its own, and one that finds none says so', async () => {
  await startDataSource();
  const values = { ...startOfReview(maternalReview), cause_of_death: ' Natural' };
  await saveReview(maternalReview, values);
  // A worker's profile has an id, and is no review.
  await saveReview(maternalReview, values, { id: 1 });
  const value = { landmark: 'School' };
  expect(
    await saveReview(maternalReview, startOfReview(maternalReview, value), { id: 2, value }),
  ).toMatchObject({ state: 'kept' });
  expect(await saveReview(maternalReview, values, { id: 3, value })).toMatchObject({ state: 'refused' });
  expect(await new maternalReview.Table().get({}, 'MaternalDeathReviewList')).toMatchObject([
    { json: JSON.stringify(values), sync_status: 0 },
    { json: JSON.stringify(value), sync_status: 0 },
  ]);
});
