// A new record whose answer was lost, and which somebody else has given to another household before her phone looks for it.
import '../../testing/mocks';
import { breakLine, mendLine } from '../../testing/line';
import { Handset, later, there } from '../../testing/twoPhones';

jest.mock('@/base/log');
jest.setTimeout(60_000);

const [worker, sathi] = ['61000001', '51000001'];

test.each(['birth', 'couple', 'death'])(
  'a %s whose answer was lost is there once, where it was moved to another household since',
  async (sample) => {
    const hers = await new Handset(worker).start();
    const theirs = await new Handset(sathi, worker).start();
    await hers.refresh('family', 'eligibleCouple', 'birth', 'death');
    const { kind, start, typed } = hers.app.samples[sample]!;
    const name = kind.mode!.key;
    const [couple, other] = (await hers.list('eligibleCouple')).filter(({ isPregnant }) => !isPregnant);
    const home = async (of: string) =>
      of === 'family' ? { rowKey: couple.familyMbrId } : { ...couple, rowKey: couple.id };
    const known = (await there(name)).map(({ id }) => id);
    const news = async () => (await there(name)).filter(({ id }) => !known.includes(id));

    breakLine();
    const form = await hers.open(kind, start);
    expect(await form.press(await typed({ waiting: home, sent: home }))).toMatchObject({ state: 'kept' });
    mendLine();
    hers.connected(false);

    later(3_600_000);
    await theirs.refresh(name);
    const [{ id }] = (await news()) as [{ id: number }];
    const seen = await theirs.find(name, id);
    const correction = await theirs.open(
      theirs.app.samples[sample]!.kind,
      theirs.app.samples[sample]!.start,
      seen,
    );
    const moved = { familyMbrId: other.familyMbrId, ...(sample === 'birth' && { ecId: other.id }) };
    expect(await correction.press(moved)).toMatchObject({ state: 'sent' });

    later(3_600_000);
    hers.connected(true);
    await hers.upload();
    const [[waits]] = [await hers.waiting()];
    const { asks } = JSON.parse(waits!.row.refusal!);
    expect(asks).toBe('arrived');
    await hers.app.confirmArrived(kind, waits!.row.rowKey, worker);
    expect(await hers.waiting()).toEqual([]);
    expect((await news()).map(({ familyMbrId }) => familyMbrId)).toEqual([other.familyMbrId]);
  },
);
