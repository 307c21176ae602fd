// She corrects a record, and no answer comes back;
// somebody else corrects the same record before her phone sends hers again.
import { askedAboutOthers, breakLine, mendLine } from './line';
import { desk, Handset, later, there, type Any } from './twoPhones';

const village = { worker: '61000001', sathi: '51000001' };
const town = { worker: '62000001', sathi: '53000001' };
const anHour = 3_600_000;

/** What is changed in a form, or what makes that from the form's values. */
type Changes = Any | ((values: Any) => Any);

export interface TwoEdits {
  /** The record, by its name in the samples. */
  sample: string;
  /** The form of the other one, where that is not the same. */
  theirSample?: string;
  inTown?: true;
  /** Which of the worker's records it is: the last of these. */
  which?(record: Any): unknown;
  /** What the server's record says at first. */
  before?: Any;
  hers: Changes;
  /** Her request is lost, not only the answer. */
  neverArrives?: true;
  /** What she corrects next, of which the request is lost. */
  again?: Changes;
  /** Of that, too, only the answer is lost. */
  againArrives?: true;
  theirs?: Changes;
  /** What becomes of the record on the server after that: a decision, or what somebody corrects without the app. */
  onServer?: Any;
  /** What she corrects after that without a network, on what her phone shows. */
  next?: Changes;
  /** Where she is asked, she presses "Send all the same". */
  insists?: true;
}

/** The record as its list gives it to its form. */
async function opened({ app }: Handset, sample: string, { id, userCode }: Any, isRenewed = true) {
  const { kind, opens, table } = app.samples[sample]!;
  const fromServer = async (): Promise<Any[]> =>
    table === 'users'
      ? [((await app.api.user.getProfileById(userCode)) as Any).data]
      : ((await (kind as Any).list({ userCode }, 0)) as Any).data;
  const isOnPhone = !kind.serverOnly && table !== 'users';
  if (isOnPhone && isRenewed) await app.refreshList(kind);
  const rows = isOnPhone ? await app.listRecords<Any>(kind) : await fromServer();
  const listed = { rowKey: id, sync_status: 1, ...rows.find((one) => one.id === id) };
  return { ...listed, ...((await opens?.(listed))?.params as Any)?.formData };
}

/**
 * Lets her correct a record, then somebody else, and then her phone upload. Gives the server's record `before` all
 * that, with `hers`, with `theirs`, and `now`, and why hers stays on her phone.
 */
export async function correctBoth({ sample, theirSample = sample, ...edits }: TwoEdits) {
  const { worker, sathi } = edits.inTown ? town : village;
  const hers = await new Handset(worker).start();
  const theirs = await new Handset(sathi, worker).start();
  for (const phone of [hers, theirs]) await phone.refresh('family', 'familyMember', 'birth');
  const { kind, table = kind.mode!.key } = hers.app.samples[sample]!;
  const { id } = (await there(table, worker)).filter(edits.which ?? (() => true)).at(-1)!;
  const record = async (): Promise<Any> => (await there(table)).find((one) => one.id === id);
  const store = async (changes: Any) => {
    const rows = (await there(table)).map((one) => (one.id === id ? { ...one, ...changes } : one));
    await desk().demo('records', { kind: table, rows });
  };
  const correct = async (phone: Handset, of: string, changes: Changes, isRenewed?: boolean) => {
    const form = await phone.open(
      phone.app.samples[of]!.kind,
      phone.app.samples[of]!.start,
      await opened(phone, of, await record(), isRenewed),
    );
    return form.press(changes);
  };

  await store(edits.before);
  const states = { before: await record() } as Record<'before' | 'hers' | 'theirs' | 'now', Any>;
  breakLine(!edits.neverArrives);
  expect(await correct(hers, sample, edits.hers)).toMatchObject({ state: 'kept' });
  mendLine();
  if (edits.again) {
    later(anHour);
    breakLine(!!edits.againArrives);
    expect(await correct(hers, sample, edits.again, false)).toMatchObject({ state: 'kept' });
    mendLine();
  }
  states.hers = await record();
  later(anHour);
  if (edits.theirs) expect(await correct(theirs, theirSample, edits.theirs)).toMatchObject({ state: 'sent' });
  const { entryDate } = await record();
  // The hour between them stands in no request: that has the moment from the machine's clock.
  const isLater = edits.theirs && /:\d\d/.test(entryDate);
  await store({
    ...(isLater && { entryDate: new Date(Date.parse(entryDate) + anHour).toISOString() }),
    ...edits.onServer,
  });
  states.theirs = await record();
  if (edits.next) {
    hers.connected(false);
    await correct(hers, sample, edits.next, false);
    hers.connected(true);
  }
  later(anHour);
  const { left } = await hers.upload();
  if (edits.insists && left.length > 0) {
    for (const { row } of await hers.waiting()) await hers.app.sendAgain(kind, row.rowKey, worker);
    await hers.upload();
  }
  states.now = await record();
  return { ...states, left };
}

/** Her request has arrived, and what the other one has made of it since stands: at most she is asked. */
export async function expectTheirsToStand(field: string, edits: TwoEdits): Promise<void> {
  const { before, hers, theirs, now, left } = await correctBoth(edits);
  expect(hers[field]).not.toEqual(before[field]);
  expect(theirs[field]).not.toEqual(hers[field]);
  for (const reason of left) expect(reason).toMatch(askedAboutOthers);
  expect(now).toEqual(theirs);
}
