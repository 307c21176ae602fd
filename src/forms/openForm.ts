import { createFormControl } from 'react-hook-form';
import type { View } from 'react-native';

import { withOnly } from '@/base/values';

import { isEmpty, type AnySituation, type AnyValueField, type AnyValues, type Surroundings } from './check';
import type { Hand } from './declaration';

/** A drawn part of a form, and the values that it read when it was last drawn. */
interface Follower {
  reads: ReadonlySet<string>;
  redraw: () => void;
}

const EVERYTHING = '*';

/** Whether two values are the same answer: a list gives an id as a number, a record as a text. */
const isSame = (one: unknown, other: unknown) =>
  typeof one === 'object' || typeof other === 'object'
    ? JSON.stringify(one) === JSON.stringify(other)
    : String(one) === String(other);

/** The value of the record in which a name lies: "members" for "members.0.age". */
const rootOf = (name: string) => name.split('.', 1)[0]!;

/** A change of a row concerns the readers of its list, and the other way round. */
const concerns = (changed: string, read: string) =>
  read === changed || changed.startsWith(`${read}.`) || read.startsWith(`${changed}.`);

/** Where a field stands: in which row, if any, and so where its values lie, as "members.0.". */
export interface Place {
  path: string;
  index: number;
}

/** Something from the server without which the form cannot be saved. */
interface Hold {
  problem?: string;
  refresh: () => void;
}

/** One open form: its values and messages, and which of its parts follow which value. */
export class OpenForm {
  private readonly control;
  /** The drawn parts by the roots of what they read, so that a letter costs the same however long the form is. */
  private readonly followers = new Map<string, Set<Follower>>();
  private readonly wrong = new Map<string, string>();
  /** Counts the changes, so that a part notices one that came while it was being drawn. */
  changes = 0;
  /** The fields on the screen, by the name of their value. */
  readonly views = new Map<string, View>();
  readonly holds = new Set<Hold>();
  /** The server is just checking these typed values. Each check tells whether its value may stay. */
  readonly verifying = new Set<Promise<boolean>>();
  /** The values with which the form began, with what it has filled in by itself before she answered anything. */
  begun: AnyValues;
  /** The values on which a draft of hers stands that she goes on with, where the record reads otherwise by now. */
  stood?: AnyValues;
  /** What her answers have brought with them, as the names of a couple that she has chosen. */
  readonly brought: AnyValues = {};
  private hasAnswers = false;
  private onTyped = () => {};
  private press = () => {};

  constructor(
    readonly start: AnyValues,
    private about: Surroundings,
    /** Names this user's form of this record over a restart, where it has a draft. */
    readonly draftKey?: string,
    /** Those under which its draft may lie, too. */
    readonly formerDraftKeys: () => Promise<readonly string[]> = async () => [],
  ) {
    this.begun = start;
    this.control = createFormControl<AnyValues>({ defaultValues: start });
    // The library keeps values only once somebody listens. For a listener to values it would copy all at each letter.
    this.control.subscribe({ formState: {}, callback() {} });
  }

  private tell(changed: string): void {
    this.changes += 1;
    // The lists are copied, since a part that is told may follow anew at once.
    for (const { redraw } of [...(this.followers.get(EVERYTHING) ?? [])]) redraw();
    for (const { reads, redraw } of [...(this.followers.get(rootOf(changed)) ?? [])]) {
      if ([...reads].some((read) => concerns(changed, read))) redraw();
    }
  }

  surround(about: Surroundings): void {
    this.about = about;
  }

  /** Calls the listener when the user has changed something. What the form works out by itself is no change of hers. */
  whenTyped(listener: () => void): () => void {
    this.onTyped = listener;
    return () => {
      this.onTyped = () => {};
    };
  }

  /** Notes what the form's button does, for a field that presses it. */
  submitsBy(press: () => void): void {
    this.press = press;
  }

  follow(follower: Follower): () => void {
    const roots = [...follower.reads].map(rootOf);
    for (const root of roots) this.followers.set(root, (this.followers.get(root) ?? new Set()).add(follower));
    return () => {
      for (const root of roots) this.followers.get(root)?.delete(follower);
    };
  }

  /** Tells of each change of this value, and of its message. */
  followName(name: string, redraw: () => void): () => void {
    return this.follow({ reads: new Set([name]), redraw });
  }

  /** Hands on what `read` gives: now, and whenever one of the names that it noted has changed. */
  watch<Result>(read: (note: Set<string>) => Result, handOn: (result: Result) => void): () => void {
    let stop = () => {};
    const redraw = () => {
      stop();
      const reads = new Set<string>();
      const result = read(reads);
      // The part follows before the result is handed on, which may change a value from which that was worked out.
      stop = this.follow({ reads, redraw });
      handOn(result);
    };
    redraw();
    return () => stop();
  }

  /** Keeps a value in the record that is worked out from others, now and whenever one of them changes. */
  keepWorkedOut(name: string, place: Place, workOut: (at: AnySituation) => unknown): () => void {
    const path = place.path + name;
    const row = place.path.slice(0, -1);
    return this.watch(
      (note) => {
        // A value would bring back a row that was taken out: it waits for the next row in this place.
        const isGone = row && !this.value(row);
        // The value's own name is noted, too: a draft may bring back the figure of another day.
        note.add(isGone ? row : path);
        return isGone ? undefined : workOut(this.situation(place, note));
      },
      // Setting the same figure again would take its message away.
      (value) => Object.is(value, this.value(path)) || this.set({ [name]: value }, place),
    );
  }

  /** Whether the server does not give what the form stands on: then nobody can save it, whatever she types. */
  isStuck(): boolean {
    return [...this.holds].some(({ problem }) => problem);
  }

  hold(hold: Hold): () => void {
    this.holds.add(hold);
    return () => {
      this.holds.delete(hold);
    };
  }

  /** How a part of the opened record stood when the form began; nothing for a new record or a new row. */
  before({ path, index }: Place): AnySituation | undefined {
    const steps = path.split('.').slice(0, -1);
    const values = steps.reduce<AnyValues | undefined>((one, step) => one?.[step] as AnyValues, this.start);
    return values && this.about.mode !== 'new'
      ? { ...this.about, values, index, record: this.start }
      : undefined;
  }

  all(): AnyValues {
    return this.control.getValues();
  }

  value(name: string): unknown {
    return this.control.getValues(name);
  }

  /** Fills in what the form works out, or has asked the server for: no answer of hers. */
  set(changes: AnyValues, place: Place = top): void {
    this.put(changes, place);
    // What had to be requested may come after her first answer.
    const isNew = (name: string) => !this.hasAnswers || this.begun[name] === undefined;
    if (!place.path) this.begun = { ...this.begun, ...withOnly(changes, Object.keys(changes).filter(isNew)) };
  }

  private put(changes: AnyValues, { path }: Place): void {
    for (const [key, value] of Object.entries(changes)) {
      const before: unknown = this.control.getValues(path + key);
      this.control.setValue(path + key, value);
      if (!Object.is(before, this.control.getValues(path + key))) this.tell(path + key);
      // A value set by another field clears its own message.
      if (!isEmpty(value)) this.say(path + key, undefined);
    }
  }

  change(changes: AnyValues, place: Place = top): void {
    this.hasAnswers = true;
    this.put(changes, place);
    this.onTyped();
  }

  /** Takes her answer to a field, with all that changes by it. Tells whether it is another one than before. */
  answer(field: AnyValueField, value: unknown, place: Place, more?: AnyValues): boolean {
    const { values } = this.situation(place);
    // The same answer once more changes nothing, or it would empty the fields that follow from it.
    if (!isEmpty(value) && isSame(values[field.name], value)) return false;
    const below = field.clears && String(values[field.name]) !== String(value) ? field.clears : [];
    const cleared = Object.fromEntries(below.map((name) => [name, Array.isArray(values[name]) ? [] : null]));
    this.change({ ...cleared, [field.name]: value, ...more }, place);
    if (!place.path) Object.assign(this.brought, { [field.name]: undefined }, more);
    // While she types, a message would only be in the way: it comes when she leaves the field.
    this.say(place.path + field.name, undefined);
    field.onChange?.(this.hand(place));
    return true;
  }

  message(name: string): string | undefined {
    return this.wrong.get(name);
  }

  say(name: string, message: string | undefined): void {
    if ((message || undefined) === this.message(name)) return;
    if (message) this.wrong.set(name, message);
    else this.wrong.delete(name);
    this.tell(name);
  }

  /** Forgets the messages of a list whose rows have changed their places. */
  forgetRows(name: string): void {
    for (const wrong of [...this.wrong.keys()]) if (wrong.startsWith(`${name}.`)) this.say(wrong, undefined);
  }

  /** The messages of a whole check: a field that is not among them is right. */
  sayAll(messages: Record<string, string>): void {
    for (const name of [...this.wrong.keys()]) if (!(name in messages)) this.say(name, undefined);
    for (const [name, message] of Object.entries(messages)) this.say(name, message);
  }

  /** How the form stands for a part of it, at any moment. What is read from its values is noted. */
  situation({ path, index }: Place, note?: Set<string>): AnySituation {
    const read = (name: string) => this.control.getValues(name) as unknown;
    const own = () => (path ? read(path.slice(0, -1)) : this.all()) as Record<string | symbol, unknown>;
    const values = new Proxy<AnyValues>(
      {},
      {
        get(_, key) {
          if (typeof key === 'symbol') return undefined;
          note?.add(path + key);
          return read(path + key);
        },
        has: (_, key) => key in own(),
        ownKeys() {
          note?.add(EVERYTHING);
          return Reflect.ownKeys(own());
        },
        getOwnPropertyDescriptor: (_, key) => ({ value: own()[key], enumerable: true, configurable: true }),
      },
    );
    return { ...this.about, values, index, record: path ? this.situation(top, note).values : undefined };
  }

  hand(place: Place): Hand<AnyValues, unknown> {
    return {
      ...this.situation(place),
      set: (changes) => {
        this.change(changes, place);
        if (!place.path) Object.assign(this.brought, changes);
      },
      submit: () => this.press(),
    };
  }
}

export const top: Place = { path: '', index: -1 };
