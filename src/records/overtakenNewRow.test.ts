// She has added a row to a record, the answer was lost, and somebody else has corrected that row since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const [worker, sathi] = ['61000001', '51000001'];

const lastOf = (list: string, changes: Any) => (values: Any) => ({
  [list]: values[list].map((row: Any, place: number) =>
    place === values[list].length - 1 ? { ...row, ...changes } : row,
  ),
});

test.each<[string, string, string, string, string, Any, Any]>([
  [
    'child of a couple',
    'couple',
    'eligibleCouple',
    'ecChildBirthDetail',
    'ecChildBirthDetailModel',
    { childDob: '2024-02-01' },
    { childDob: '2025-02-01' },
  ],
  [
    'remark on an illness',
    'survey',
    'homeSurvey',
    'homeSurveyDiseaseList',
    'homeSurveyDiseaseList',
    { diseaseTypeId: 1, diseaseId: 1, remarks: 'Weak' },
    { remarks: 'Stronger' },
  ],
])(
  'a %s is there once, as it was corrected, or she is asked',
  async (_, sample, table, list, listed, row, right) => {
    const hers = await new Handset(worker).start();
    const theirs = await new Handset(sathi, worker).start();
    for (const phone of [hers, theirs])
      await phone.refresh('family', 'familyMember', 'eligibleCouple', 'homeSurvey');
    const { id } = (await hers.list(table)).find((one) => one[listed]?.length && !one.isPregnant);
    const open = async (phone: Handset) => {
      const { kind, start } = phone.app.samples[sample]!;
      return phone.open(kind, start as Any, await phone.find(table, id));
    };
    const rows = async () => (await there(table)).find((one) => one.id === id)[listed];
    const blank = sample === 'survey' ? hers.app.own.newRow() : {};

    const form = await open(hers);
    breakLine();
    await form.press((values: Any) => ({ [list]: [...values[list], { ...blank, ...row }] }));
    mendLine();
    later(3_600_000);
    await theirs.refresh(table);
    expect(await (await open(theirs)).press(lastOf(list, right))).toMatchObject({ state: 'sent' });
    const before = await rows();
    expect(before.at(-1)).toMatchObject(right);
    later(3_600_000);
    await hers.upload();
    expect(await rows()).toHaveLength(before.length);
    expect((await rows()).at(-1)).toMatchObject(right);
  },
);
