// The worker's remark on an illness never arrived, and her Korvel Sathi has saved that survey since.
import '../../../testing/mocks';
import { breakLine, mendLine } from '../../../testing/line';
import { Handset, later, there, type Any } from '../../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test('a remark that never arrived is sent, though somebody else has corrected the mobile number', async () => {
  const phones = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
  const [hers, theirs] = phones as [Handset, Handset];
  for (const phone of phones) await phone.refresh('family', 'familyMember', 'homeSurvey');
  const { id } = (await hers.list('homeSurvey')).find((one) => one.homeSurveyDiseaseList?.length);
  const open = async (phone: Handset) => {
    const { kind, start } = phone.app.samples.survey!;
    return phone.open(kind, start as (one?: Any) => Any, await phone.find('homeSurvey', id));
  };
  const form = await open(hers);
  breakLine(false);
  const remark = ({ homeSurveyDiseaseList: [first, ...others] }: Any) => ({
    homeSurveyDiseaseList: [{ ...first, remarks: 'Gets tablets' }, ...others],
  });
  expect(await form.press(remark)).toMatchObject({ state: 'kept' });
  mendLine();
  later(660_000);
  expect(await (await open(theirs)).press({ mobNo: '9876533333' })).toMatchObject({ state: 'sent' });
  later(660_000);
  expect(await hers.upload()).toMatchObject({ left: [] });
  expect((await there('homeSurvey')).find((one) => one.id === id)).toMatchObject({
    mobNo: '9876533333',
    homeSurveyDiseaseList: [expect.objectContaining({ remarks: 'Gets tablets' })],
  });
});
