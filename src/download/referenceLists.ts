import { sideBySide } from '@/base/sideBySide';
import { t, text } from '@/base/texts';
import { api, dataOf, type ApiReply } from '@/server/api';
import { loadLists, store } from '@/state';
import {
  referenceLists,
  type ReferenceList,
  type ReferenceName,
  type Request,
  type Run,
  type ServerList,
} from '@/state/referenceLists';
import { HomeVisitDaysRepository, NewMasterQuesRepository, QuesVisitMappingRepository } from '@/store';

import { namesInPassing } from './refused';
import { isNo, SessionEnded, type DownloadStep } from './steps';
import { tryTwice } from './tryTwice';

type Entries = readonly object[];

/** A list of the server's, and how it is stored. */
interface Source {
  title: string;
  from: Request;
  keep: (entries: Entries) => Promise<void>;
}

/** Tells the user something in passing. */
type Tell = (message: string) => void;

/** A phone that is short of room or busy may refuse at first. */
async function insist(store: () => Promise<unknown>): Promise<void> {
  for (let attempt = 1; ; attempt += 1) {
    try {
      await store();
      return;
    } catch (error) {
      if (attempt === 3) throw error;
    }
  }
}

/** Stores a list in place of the one that is there. */
export const keepList = ({ table, id, name }: ReferenceList, entries: Entries): Promise<void> =>
  insist(() =>
    table.storeRow({ id, createdAt: new Date(), name, json: JSON.stringify(entries), sync_status: 1 }),
  );

/** Visits look up their days and questions one by one, so these lists are kept entry by entry. */
const schedule: readonly (Source & { table: { countRows(): Promise<number> } })[] = [
  {
    title: text('Days of home visits'),
    from: 'getAllHomeVisitDays',
    table: HomeVisitDaysRepository,
    keep: (days) =>
      insist(() => HomeVisitDaysRepository.storeRows(days.map((day) => ({ ...day, sync_status: 1 })))),
  },
  {
    title: text('Questions of each visit'),
    from: 'getAllHomeVisitMapping',
    table: QuesVisitMappingRepository,
    keep: (links) =>
      insist(() => QuesVisitMappingRepository.storeRows(links.map((link) => ({ ...link, sync_status: 1 })))),
  },
  {
    title: text('Home visit questions'),
    from: 'getAllHomeVisitQuestions',
    table: NewMasterQuesRepository,
    keep: (questions) => insist(() => NewMasterQuesRepository.storeRows(questions)),
  },
];

function send(request: Request): Promise<ApiReply> {
  const [method, ...values] = typeof request === 'string' ? [request] : request;
  return ({ ...api.user, ...api.master }[method] as (...values: readonly unknown[]) => Promise<ApiReply>)(
    ...values,
  );
}

const isEntry = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** The list in a reply. That of the incentives lies one level deeper; that of the designations may be an object. */
function entriesOf(reply: ApiReply): Entries {
  const data = dataOf<Entries | { incentiveGrpModelList?: Entries }>(reply);
  const list = data && 'incentiveGrpModelList' in data ? data.incentiveGrpModelList : data;
  return Array.isArray(list) ? list : Object.values(list ?? {}).filter(isEntry);
}

/** Brings one list. False where it is empty. */
async function bring({ from, keep }: Source): Promise<boolean> {
  const entries = entriesOf(await tryTwice(() => send(from)));
  // An empty list would leave every form without its choices: the one that is there still serves.
  if (entries.length > 0) await keep(entries);
  return entries.length > 0;
}

/** Tells which lists have not come. A toast takes the place of the last one, so each names them all. */
function telling(tell?: Tell): Tell {
  const missing = new Set<string>();
  return (title) => {
    missing.add(title);
    tell?.(t('Master {{list}} are not downloaded', { list: namesInPassing(missing) }));
  };
}

const step = (source: Source, run: Run, miss: Tell): DownloadStep => ({
  name: source.title,
  async run() {
    const hasCome = await bring(source).catch((error) => {
      // Where no user is to be told, or nobody is signed in yet, the next run asks again.
      const mayWait = run === 'background' || run === 'first';
      if (mayWait && (isNo(error) || (run === 'first' && error instanceof SessionEnded))) return false;
      throw error;
    });
    if (!hasCome) miss(source.title);
  },
});

const serverLists = Object.entries(referenceLists).filter(
  (entry): entry is [ReferenceName, ServerList] => 'runs' in entry[1],
);

const sourceOf = (list: ServerList, run: Run): Source => ({
  title: list.title,
  from: (run !== 'first' && list.laterFrom) || list.from,
  keep: (entries) => keepList(list, entries),
});

/**
 * Brings some lists anew for the open screens, without a word. Those that do not come stay as they are. Gives those for
 * which the server has not answered: it may have none, or refuse them.
 */
export async function renewLists(names: readonly ReferenceName[]): Promise<readonly ReferenceName[]> {
  const unanswered: ReferenceName[] = [];
  const wanted = serverLists.filter(([name]) => names.includes(name));
  await sideBySide(4, wanted, ([name, list]) =>
    bring(sourceOf(list, 'background')).catch((error) => {
      if (!isNo(error)) unanswered.push(name);
    }),
  );
  await store.dispatch(loadLists(names));
  return unanswered;
}

/** The lists of which the phone holds nothing: the server had none yet, or refused them. */
async function missingLists(run: Run): Promise<Source[]> {
  await store.dispatch(loadLists());
  const { master } = store.getState();
  const counts = await Promise.all(schedule.map(({ table }) => table.countRows()));
  return [
    ...serverLists.flatMap(([name, list]) => (master[name].length === 0 ? sourceOf(list, run) : [])),
    ...schedule.filter((_, place) => counts[place] === 0),
  ];
}

/** The lists that a run brings, each as a step of its own. They do not wait for one another. */
export function listSteps(run: Run, tell?: Tell): DownloadStep[] {
  const sources = [
    ...serverLists.filter(([, { runs }]) => runs.includes(run)).map(([, list]) => sourceOf(list, run)),
    ...(run === 'signIn' ? [] : schedule),
  ];
  const miss = telling(tell);
  const steps = sources.map((source) => step(source, run, miss));
  if (run === 'first') return steps;
  const rest: DownloadStep = {
    name: text('Lists that were still empty'),
    async run() {
      const missing = await missingLists(run);
      const others = missing.filter(({ title }) => !sources.some((source) => source.title === title));
      await sideBySide(4, others, (source) =>
        bring(source).catch((error) => {
          if (!isNo(error)) throw error;
        }),
      );
    },
  };
  return [...steps, rest];
}
