// Which lists the server has given to the signed-in user. Without a network, an empty one of these means "none".
import { getLoadedLists, getToldFields, saveLoadedLists, saveToldFields } from '@/server/session';

const fresh = new Set<string>();
let writing: Promise<void> = Promise.resolve();

const known = async (): Promise<string[]> => JSON.parse((await getLoadedLists()) || '[]') as string[];

/** Writes the names of all lists that have come meanwhile: a download brings hundreds at once. */
async function write(): Promise<void> {
  const names = [...fresh];
  fresh.clear();
  if (names.length === 0) return;
  const before = await known();
  const all = new Set([...before, ...names]);
  if (all.size > before.length) await saveLoadedLists(JSON.stringify([...all]));
}

export function noteLoaded(name: string): void {
  fresh.add(name);
  writing = writing.then(write).catch(console.warn);
}

/** Whether one of these lists has come since she signed in. */
export async function wasLoaded(names: readonly string[]): Promise<boolean> {
  await writing;
  const before = await known();
  return names.some((name) => before.includes(name));
}

/** The fields that the lists of each kind have told of some record. Nothing else tells that a list leaves out a blank. */
let told: Promise<Record<string, readonly string[]>> | undefined;

/** Notes fields that a list has told, and gives all that it ever has, also before the app was last ended. */
export async function noteFields(lists: string, names: Iterable<string>): Promise<ReadonlySet<string>> {
  told ??= getToldFields()
    .then((kept) => JSON.parse(kept || '{}') as Record<string, readonly string[]>)
    .catch(() => ({}));
  const fields = await told;
  const before = fields[lists] ?? [];
  const all = new Set([...before, ...names]);
  if (all.size > before.length) {
    fields[lists] = [...all];
    // A list has come also where a full phone cannot keep this.
    await saveToldFields(JSON.stringify(fields)).catch(console.warn);
  }
  return all;
}

export function forgetFields(): void {
  told = undefined;
}
