// Whose turn it is in an upload. The server numbers visits as they come, so records go one after the other, in the order
// in which they were entered. Those that are put off for their numbers follow in a further round, for which each list is
// read once. Last come those on which the server was silent before.
import { rowName } from '@/records/attempts';
import { amendFailing, readFailing } from '@/records/failing';
import type { RecordKind } from '@/records/kinds';
import { listWith } from '@/records/lists';
import { readRecord } from '@/records/rows';
import { startRound, type Sent, type Trip } from '@/records/trip';
import type { RecordRow } from '@/store/road';

export interface Waiting {
  kind: RecordKind;
  row: RecordRow;
}

const rowNameOf = ({ kind, row }: Waiting): string => rowName(kind, row.rowKey);

/** The names of the records on which the server was silent when they were last sent, the latest at the end. */
export const silentBefore = async (): Promise<readonly string[]> => (await readFailing()).silentOn ?? [];

async function keepSilence(record: Waiting, wasSilent: boolean): Promise<void> {
  const name = rowNameOf(record);
  await amendFailing((failing) => {
    const others = (failing.silentOn ?? []).filter((one) => one !== name);
    failing.silentOn = wasSilent ? [...others, name] : others;
  });
}

/** The list with which a record is compared before it goes: nothing where it is new, and has not gone out yet. */
function listBefore({ kind, row }: Waiting): string | undefined {
  const record = readRecord(row.json) ?? {};
  return row.attempt || Number(record.id) ? listWith(kind, record, row.userCode).name : undefined;
}

export class Turns {
  /** Those still to come in this round. */
  private round: Waiting[];
  private nextRound: Waiting[] = [];
  private last: Waiting[];

  /**
   * A few silences in a row end an upload, so records that never get an answer would hold up all others each time. They
   * come last, and by `trip.last` also what belongs to them.
   */
  constructor(
    private readonly trip: Trip,
    waiting: readonly Waiting[],
    silentOn: readonly string[],
  ) {
    this.round = waiting.filter((one) => !silentOn.includes(rowNameOf(one)));
    this.last = silentOn.flatMap((name) => waiting.filter((one) => rowNameOf(one) === name));
    trip.last = new Set(silentOn);
  }

  /** Gives the record whose turn it is, and nothing after the last one. */
  next(): Waiting | undefined {
    if (this.round.length === 0) {
      if (this.nextRound.length === 0 && this.last.length > 0) this.beginLast();
      this.round = this.nextRound.splice(0);
      startRound(this.trip);
    }
    return this.round.shift();
  }

  private beginLast(): void {
    this.nextRound = this.last.splice(0);
    this.trip.last = undefined;
  }

  /** Whether those that come last have their turn by now. */
  get areLast(): boolean {
    return !this.trip.last;
  }

  /** Those still to come, but for the last. */
  get rest(): readonly Waiting[] {
    return [...this.round, ...this.nextRound];
  }

  putOff(record: Waiting, until: true | 'last'): void {
    (until === 'last' ? this.last : this.nextRound).push(record);
  }

  /** Notes whether the server was silent on a record. The next upload goes by that. */
  async noteSilence(record: Waiting, wasSilent: boolean, outcome: Sent): Promise<void> {
    await keepSilence(record, wasSilent);
    const isOfList = outcome.state === 'waiting' && !!outcome.untold && !outcome.unanswered;
    if (!wasSilent || !isOfList || !this.trip.last) return;
    // All others that wait for the same list would meet with the same silence, one after the other: they come last, too.
    const list = listBefore(record);
    for (const one of this.rest.filter((other) => listBefore(other) === list)) {
      this.trip.last.add(rowNameOf(one));
      await keepSilence(one, true);
    }
  }
}
