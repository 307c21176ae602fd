// The questions of the checklist and the options of their answers, which only the server has.
import { currentLanguage, text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import { defineQuery, listFrom } from '@/records/queries';
import { api } from '@/server/api';

import type { AnswerRow } from './answerRows';

/** The sections in the order in which a record holds them, which is not that of the tabs. */
export const sections = ['A', 'B1', 'C', 'B2', 'B3', 'D'] as const;
export type Section = (typeof sections)[number];

export const bySection = <Value>(make: (section: Section) => Value) =>
  Object.fromEntries(sections.map((section) => [section, make(section)])) as Record<Section, Value>;

const places: Record<Section, [partId: number, subPartId?: number]> = {
  A: [1],
  B1: [2, 1],
  B2: [2, 2],
  B3: [2, 3],
  C: [3],
  D: [4],
};

/** One answer to choose. A record holds the whole chosen option, with all its keys. */
export interface Option extends PickItem {
  id: number;
  score?: number;
  [key: string]: unknown;
}

type Item = Record<string, unknown>;

/** Makes an option of an item of the server. Its `name` stands under `key`, with the Hindi text beside it. */
const named = (item: Item, name: string, key = name): Option => {
  const label = item[name] as string;
  const labelHindi = (item[`${name}Hn`] as string | null) || label;
  const language = currentLanguage();
  return { id: item.id as number, [key]: label, label, [`${key}Hn`]: labelHindi, labelHindi, language };
};
const scored = (item: Item, name: string, key?: string): Option => ({
  ...named(item, name, key),
  score: Number(item.score) || 0,
});

const getAge = (items: readonly Item[]) => items.map((item) => scored(item, 'age'));
const getWaist = (items: readonly Item[]) => items.map((item) => scored(item, 'measurement'));
const getCooking = (items: readonly Item[]) => items.map((item) => named(item, 'fuelName'));
const getOcupation = (items: readonly Item[]) =>
  items.map((item) => scored(item, 'occupationalExposureName'));
const getDepress = (items: readonly Item[]) => items.map((item) => scored(item, 'depressName', 'age'));
const getGutkaKhaini = (items: readonly Item[]): Option[] =>
  items.map((item) => ({
    ...named(item, 'consumeType'),
    answerStatus: false,
    answerType: item.answerType ?? null,
    score: Number(item.score) || 0,
    partId: item.partId,
  }));

export const loadAgeGroups = () => listFrom(api.master.getMasterAgeGroup()).then(getAge);
export const loadTobacco = () => listFrom(api.user.getCbacgutkaorKhaini()).then(getGutkaKhaini);
export const loadWaists = () => listFrom(api.user.getCbacMeasureMentofWaist()).then(getWaist);

async function loadOptions() {
  const [counselling, cooking, occupation, measurementOfWaist, gutkha, masterAgeGroup, masterDepressGroup] =
    await Promise.all([
      listFrom<{ id: number; counselling: string }>(api.user.getCbacCounsellingQuests()),
      listFrom(api.user.getCbacCookingFuelQuests()).then(getCooking),
      listFrom(api.user.getCbacOcupationExpQuests()).then(getOcupation),
      loadWaists(),
      loadTobacco(),
      loadAgeGroups(),
      listFrom(api.master.getAllCbacDepress()).then(getDepress),
    ]);
  return { counselling, cooking, occupation, measurementOfWaist, gutkha, masterAgeGroup, masterDepressGroup };
}

export type Options = Awaited<ReturnType<typeof loadOptions>>;

export interface Questionnaire {
  questions: Record<Section, readonly AnswerRow[]>;
  options: Options;
}

const questionnaire = (loadQuestions: () => Promise<Questionnaire['questions']>) =>
  defineQuery(async (): Promise<Questionnaire> => {
    const [questions, options] = await Promise.all([loadQuestions(), loadOptions()]);
    // A checklist that is saved without questions would wipe out the answers of its record.
    if (sections.every((section) => questions[section].length === 0)) {
      throw new Error(text('The server has sent no questions for the checklist.'));
    }
    return { questions, options };
  });

export const loadedAtOnce = questionnaire(async () => {
  const all = await listFrom<AnswerRow>(api.master.getAllCbacQuestions());
  return bySection((section) => {
    const [part, group] = places[section];
    return all.filter(
      ({ partId, subPartId }) => Number(partId) === part && (!group || Number(subPartId) === group),
    );
  });
});

export const loadedByPart = questionnaire(async () => {
  const lists = await Promise.all(
    sections.map((section) => {
      const [part, group] = places[section];
      return listFrom<AnswerRow>(
        group ? api.user.getCbacGroupQuestnsubQuests(group) : api.user.getCbacAllQuestionList(part),
      );
    }),
  );
  return bySection((section) => lists[sections.indexOf(section)] ?? []);
});
