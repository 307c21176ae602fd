// She corrects a household in a form that was open for long, and its list comes without it.
import { mendLine, reachServer } from '../../testing/line';
import '../../testing/mocks';
import { desk, Handset, later, there, type Any } from '../../testing/twoPhones';

jest.mock('@/base/log');

test.each([
  [
    'leaves it out',
    (rows: Any[], id: number) => ({ status: 'OK', data: rows.filter((one) => one.id !== id) }),
  ],
  ['says that there is none', () => ({ status: 'EXPECTATION_FAILED', message: 'No record found' })],
])(
  'she is asked before her form goes over what somebody else has corrected, where the server %s',
  async (_, told) => {
    const hers = await new Handset('61000001').start();
    const { kind, start } = hers.app.samples.family!;
    await hers.refresh('family');
    const [family] = await hers.list('family');
    const form = await hers.open(kind, start as (one?: Any) => Any, family);
    later(660_000);
    const rows = await there('family');
    for (const row of rows) row.mobNo = '9812312312';
    await desk().demo('records', { kind: 'family', rows });
    globalThis.fetch = async (address, options) => {
      if (!String(address).includes('getFamilyList')) return reachServer(address, options);
      const { data } = (await (await reachServer(address, options)).json()) as { data: Any[] };
      return new Response(JSON.stringify(told(data, family.id)));
    };
    const saved = async () => (await there('family')).find(({ id }) => id === family.id);
    expect(await form.press({ tolaName: 'Upar Para' })).toMatchObject({
      state: 'refused',
      message: expect.stringContaining('The server does not show this record now.'),
    });
    expect(await saved()).toMatchObject({ mobNo: '9812312312' });
    expect(await form.press({})).toMatchObject({ state: 'sent' });
    expect(await saved()).toMatchObject({ tolaName: 'Upar Para' });
    mendLine();
  },
);
