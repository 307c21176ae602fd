// What she has set to 0, cleared, numbered or ticked, whose answer got lost, and that somebody else has corrected since.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');
const worker = '61000001';

test.each<[string, string, string, Any, Any, Any, Any?]>([
  ['a number of women', 'family', 'family', { fcounts: 2 }, { fcounts: 0 }, { fcounts: 3 }],
  [
    'the mobile number of a birth',
    'birth',
    'birth',
    { mobNo: '9876500000' },
    { mobNo: null },
    { mobNo: '9876522222' },
  ],
  [
    "the Aadhaar number of a household's head",
    'family',
    'family',
    {},
    { encrAadharNo: '234567890123', aadharNo: null },
    { encrAadharNo: '345678901238', aadharNo: null },
    { aadharNo: '345678901238' },
  ],
  [
    'a symptom that she has ticked beside another value, and the other has unticked,',
    'pregnancy',
    'pregnantWoman',
    { pwSymptomList: [{ symptomId: 1 }] },
    { pwSymptomList: [{ symptomId: 1 }, { symptomId: 2 }], height: 151 },
    { pwSymptomList: [{ symptomId: 1 }] },
  ],
  [
    'a status that she has unticked beside another value, and the other has ticked again,',
    'family',
    'family',
    { familyRegistrationStatus: [{ familyStatusId: 1 }, { familyStatusId: 2 }] },
    { familyRegistrationStatus: [{ familyStatusId: 1 }], tolaName: 'Upper' },
    { familyRegistrationStatus: [{ familyStatusId: 1 }, { familyStatusId: 2 }] },
  ],
])(
  '%s stays as the other has corrected it, or she is asked',
  async (_, sample, table, before, hers, theirs, listed = theirs) => {
    const phones = [await new Handset(worker).start(), await new Handset('51000001', worker).start()];
    const [own, other] = phones as [Handset, Handset];
    await own.refresh(table);
    const { id } = (await own.list(table)).find(({ statusId }) => statusId === 13);
    const rows = await there(table);
    Object.assign(
      rows.find((one) => one.id === id),
      before,
    );
    await desk().demo('records', { kind: table, rows });
    const correct = async (phone: Handset, changes: Any) => {
      await phone.refresh(table);
      const { kind, start } = phone.app.samples[sample]!;
      const form = await phone.open(kind, start as (one?: Any) => Any, await phone.find(table, id));
      return () => form.press(changes);
    };
    const save = await correct(own, hers);
    breakLine();
    expect(await save()).toMatchObject({ state: 'kept' });
    mendLine();
    later(660_000);
    expect(await (await correct(other, theirs))()).toMatchObject({ state: 'sent' });
    later(660_000);
    await own.upload();
    expect((await there(table)).find((one) => one.id === id)).toMatchObject(listed);
  },
);
