// The answer to her correction was lost: she had ticked one thing in place of another. Somebody else has ticked a third in its
// place since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test.each([
  ['family', 'family', 'familyRegistrationStatus', 'familyStatusId', 1],
  ['couple', 'eligibleCouple', 'ecRegConMethodList', 'conMethodId', 3],
  ['pregnancy', 'pregnantWoman', 'pwSymptomList', 'symptomId', 2],
  ['family', 'family', 'familyRegistrationStatus', 'familyStatusId', undefined],
])(
  '%s: what the other one has put in its place stands alone, or she is asked (%s, %s, %s, %s)',
  async (sample, table, list, key, first) => {
    const hers = await new Handset(worker).start();
    const theirs = await new Handset(sathi, worker).start();
    const [{ id }] = (await there(table)).filter((one) => one.userCode === worker && one.statusId === 13) as [
      Any,
    ];
    const chosen = async () =>
      (await there(table)).find((one) => one.id === id)[list].map((row: Any) => row[key]);
    const choose = async (phone: Handset, choice: number | undefined) => {
      await phone.refresh('family', 'eligibleCouple', table);
      const { kind, start } = phone.app.samples[sample]!;
      const form = await phone.open(kind, start, await phone.find(table, id));
      await form.press({ [list]: choice ? [{ [key]: choice }] : [] });
      later(3_600_000);
    };
    await choose(hers, first);
    breakLine();
    await choose(hers, 4);
    mendLine();
    await choose(theirs, 5);
    expect(await chosen()).toEqual([5]);
    const { left } = await hers.upload();
    expect(left.length > 0 || (await chosen())).toEqual(true);
  },
);
