// She has added two rows in one save, and its answer was lost. Somebody else corrects the one since, and takes out the other.
import '../../testing/mocks';
import { expectTheirsToStand } from '../../testing/lostAnswer';
import type { Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

const illness = { id: null, homeSurveyFollowUpList: [], diseaseTypeId: 1 };
const child = { id: null, dmMdGiven: 'No' };

test.each([
  {
    sample: 'survey',
    list: 'homeSurveyDiseaseList',
    added: [
      { ...illness, diseaseId: 7, remarks: 'Weak' },
      { ...illness, diseaseTypeId: 2, diseaseId: 5, remarks: 'Since Monday' },
    ],
    corrected: { remarks: 'Stronger' },
  },
  {
    sample: 'deworming day',
    list: 'nddDetatils',
    listed: 'nddDetails',
    added: [
      { ...child, familyMbrId: 1, childName: 'Munna', ageyear: 5, motherName: 'Phulbasn' },
      { ...child, familyMbrId: 2, childName: 'Geeta', ageyear: 3, motherName: 'Sukhmati' },
    ],
    corrected: { motherName: 'Phulbasan' },
  },
])('what somebody has made of two rows of a $sample stands', async (one) => {
  const { sample, list, listed = list, added, corrected } = one as Any;
  await expectTheirsToStand(listed, {
    sample,
    which: (record) => record[listed]?.length,
    hers: (values: Any) => ({ [list]: [...values[list], ...added] }),
    theirs: (values: Any) => ({
      [list]: [...values[list].slice(0, -2), { ...values[list].at(-2), ...corrected }],
    }),
  });
});
