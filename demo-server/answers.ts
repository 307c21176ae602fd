import type { Answer } from './calls';
import { features } from './features';
import { identityAnswers } from './identity';
import { listsByValue, referenceLists } from './lists';
import { peopleAnswers } from './people';
import { countRecords, decide, recordAnswers } from './records';

const sources = [{ lists: referenceLists, listsByValue }, ...features];
const lists = sources
  .flatMap((one) => Object.entries(one.lists ?? {}))
  .map(([name, value]): [string, Answer] => [name, () => (typeof value === 'function' ? value() : value)]);
const byValue = sources
  .flatMap((one) => Object.entries(one.listsByValue ?? {}))
  .map(([name, listOf]): [string, Answer] => [name, ({ id }) => listOf(Number(id))]);

/** What the phone may ask before anybody has signed in. */
const publicAnswers: Record<string, Answer> = {
  ...Object.fromEntries([...lists, ...byValue]),
  getStates: peopleAnswers.getStates as Answer,
};
export const isPublic = (method: string) => method in publicAnswers;

/** The handlers of all methods but those of the sign-in. */
export const answers = (): Record<string, Answer> => ({
  ...recordAnswers(),
  ...peopleAnswers,
  ...Object.fromEntries(features.flatMap((feature) => Object.entries(feature.answers ?? {}))),
  ...identityAnswers(),
  ...publicAnswers,
  sendFormApproval: decide,
  getAllServicesListStatusParams: countRecords,
});
