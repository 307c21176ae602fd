// A form can be open for an hour. Whatever waits is sent meanwhile, and what she then saves is a correction of that.
import type { AnyRecord } from '@/records/kinds';
import type { Listed } from '@/records/rows';

import { samples as declared, type Before } from '../samples';
import { testPhone } from '../testPhone';

jest.mock('@/base/log');

let samples = declared;
const one = testPhone(() => {
  ({ samples } = jest.requireActual('../samples'));
});

// Those that have a form to open them again, and a list that tells whether they have arrived.
const names = Object.keys(declared).filter((name) => {
  const { kind } = declared[name]!;
  return !!kind.form && !!kind.list;
});
const village = { worker: '61000004', supervisor: '51000002' };

const rowsOf = (table: string): Promise<AnyRecord[]> => one.desk().demo(`records?kind=${table}`);

/** Enters another record that this one needs, and sends it. */
const before: Before = {
  async waiting(name) {
    const sample = samples[name]!;
    const typed = await sample.typed(before);
    const values = { ...(await sample.start()), ...typed };
    await one.offline(async () =>
      one.app.road.saveRecord(sample.kind, (await sample.finish?.(values)) ?? values),
    );
    return (await one.app.road.listRecords<AnyRecord>(sample.kind))[0];
  },
  async sent(name) {
    await before.waiting(name);
    await one.upload();
    return (await one.app.road.listRecords<AnyRecord>(samples[name]!.kind))[0];
  },
};

test.each(names)('%s, corrected in a form that was open while it was sent, is there once', async (name) => {
  const { by = 'worker', user = village[by] } = declared[name]!;
  await one.signIn(user);
  const { downloads, records, state, road } = one.app;
  await downloads.firstDownload().run();
  await records.dataDownload(road.acting().user!).run();
  await state.store.dispatch(state.loadLists());
  const sample = samples[name]!;
  const { kind, table = kind.mode!.key } = sample;
  const planned = (await sample.planned?.(before)) as Listed<AnyRecord> | undefined;
  const typed = await sample.typed(before);
  const known = new Set((await rowsOf(table)).map((row) => JSON.stringify(row)));
  const start = await sample.start(planned);
  const values = { ...start, ...typed };
  const first = { ...values, ...sample.corrected(sample.mark(1), values) };

  const { fetch } = globalThis;
  globalThis.fetch = async () => new Response('{"status":504}', { status: 504 });
  await road.saveRecord(kind, (await sample.finish?.(first)) ?? first, planned);
  globalThis.fetch = fetch;
  const opened = (await road.listRecords<AnyRecord>(kind)).find(({ sync_status }) => sync_status === 0)!;
  const form = await sample.start(opened);
  one.later(601_000);
  expect(await one.upload()).toMatchObject({ left: [] });

  const second = { ...form, ...sample.corrected(sample.mark(2), form) };
  const saved = await road.saveRecord(kind, (await sample.finish?.(second)) ?? second, opened);
  expect(saved).toMatchObject({ state: 'sent' });
  const changed = (await rowsOf(table)).filter((row) => !known.has(JSON.stringify(row)));
  expect(changed.filter((row) => !(table === 'familyMember' && row.isHof))).toHaveLength(1);
  expect(JSON.stringify(changed)).toContain(String(sample.mark(2)));
});
