import { t, text } from '@/base/texts';
import { api, dataOf, type ApiReply } from '@/server/api';
import {
  referenceLists,
  type ReferenceList,
  type Request,
  type Run,
  type ServerList,
} from '@/state/referenceLists';
import { HomeVisitDaysRepository, NewMasterQuesRepository, QuesVisitMappingRepository } from '@/store';

import { ask } from './ask';
import { Refusal, type DownloadStep } from './steps';

type Entries = readonly object[];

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
const schedule: readonly [title: string, from: Request, keep: (entries: Entries) => Promise<void>][] = [
  [
    text('Days of home visits'),
    'getAllHomeVisitDays',
    (days) =>
      insist(() => HomeVisitDaysRepository.storeRows(days.map((day) => ({ ...day, sync_status: 1 })))),
  ],
  [
    text('Questions of each visit'),
    'getAllHomeVisitMapping',
    (links) =>
      insist(() => QuesVisitMappingRepository.storeRows(links.map((link) => ({ ...link, sync_status: 1 })))),
  ],
  [
    text('Home visit questions'),
    'getAllHomeVisitQuestions',
    (questions) => insist(() => NewMasterQuesRepository.storeRows(questions)),
  ],
];

function send(request: Request): Promise<ApiReply> {
  const [method, ...values] = typeof request === 'string' ? [request] : request;
  return ({ ...api.user, ...api.master }[method] as (...values: readonly unknown[]) => Promise<ApiReply>)(
    ...values,
  );
}

/** The list in a reply. That of the incentives lies one level deeper. */
function entriesOf(reply: ApiReply): Entries {
  const data = dataOf<Entries | { incentiveGrpModelList?: Entries }>(reply);
  const list = data && 'incentiveGrpModelList' in data ? data.incentiveGrpModelList : data;
  return Array.isArray(list) ? list : [];
}

const step = (
  title: string,
  from: Request,
  keep: (entries: Entries) => Promise<void>,
  tell?: Tell,
  mayBeRefused?: boolean,
): DownloadStep => ({
  name: title,
  async run() {
    const reply = await ask(() => send(from)).catch((error) => {
      if (mayBeRefused && error instanceof Refusal) return null;
      throw error;
    });
    const entries = entriesOf(reply);
    // An empty list would leave every form without its choices: the one that is there still serves.
    if (entries.length > 0) await keep(entries);
    else tell?.(t('Master {{list}} are not downloaded', { list: t(title) }));
  },
});

/** The lists that a run brings, each as a step of its own. They do not wait for one another. */
export function listSteps(run: Run, tell?: Tell): DownloadStep[] {
  const lists: (ReferenceList | ServerList)[] = Object.values(referenceLists);
  const steps = lists
    .filter((list): list is ServerList => 'runs' in list && list.runs.includes(run))
    .map((list) => {
      const from = (run !== 'first' && list.laterFrom) || list.from;
      return step(list.title, from, (entries) => keepList(list, entries), tell, list.mayBeRefused);
    });
  if (run === 'signIn') return steps;
  return [...steps, ...schedule.map(([title, from, keep]) => step(title, from, keep, tell))];
}
