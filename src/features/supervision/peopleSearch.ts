import { useRef, useState } from 'react';

import { searchedFor } from '@/base/values';
import { find } from '@/lists/texts';
import { ofUser } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { readRecord } from '@/records/rows';
import { AnmRepository, KorvelRepository } from '@/store';

import { ANMS } from './openWorker';
import type { Person } from './people';

export interface PeopleSearch {
  /** Narrows the rows at once. */
  filter?: (people: readonly Person[], text: string) => readonly Person[];
  /** Looks among the rows on the phone. It gives nothing for a text that is too short. */
  stored?: (text: string) => Promise<Person[] | undefined>;
}

const distinct = (people: readonly Person[]) => [
  ...new Map(people.map((one) => [JSON.stringify(one), one])).values(),
];

export const searchOfKorvelList: PeopleSearch = {
  filter: (people, text) => distinct(find(people, { anyCase: ['name'], asTyped: ['userCode'] }, text)),
};

const isNumber = (text: string) => !Number.isNaN(Number(text));

/** Her own profile, and one without a user code yet, are left out. */
const peopleIn = (rows: readonly { json: string | null }[]) =>
  rows
    .flatMap(({ json }) => (readRecord(json) as Person | undefined) ?? [])
    .filter(({ userCode }) => userCode && userCode !== ofUser().userCode);

/** The text is the whole pattern: it finds a whole id or name, with "%" and "_" as wildcards. */
export async function filterBYDb(text: string): Promise<Person[] | undefined> {
  if (text.length <= 2) return undefined;
  const where = isNumber(text) ? 'korvelId' : { field: 'name' };
  return peopleIn(await KorvelRepository.findRowsLike(where, text, ofUser()));
}

export async function filterBYDbAnm(text: string): Promise<Person[] | undefined> {
  if (text.length <= 4) return undefined;
  const where = isNumber(text) ? 'anmId' : { field: 'name' };
  return peopleIn(await AnmRepository.findRowsLike(where, text, ofUser()));
}

export function searchOfEntryForms(role: number, formId: number): PeopleSearch {
  const filter: PeopleSearch['filter'] = (people, text) =>
    find(people, { anyCase: ['name'], asTyped: ['userId', 'userCode'] }, text);
  if (role !== RoleId.BAF && role !== RoleId.UCF && role !== RoleId.ANM) return { filter };
  return formId === ANMS ? { filter, stored: filterBYDbAnm } : { stored: filterBYDb };
}

/** The text of a search box, and the people whom it leaves. */
export function usePeopleSearch(people: readonly Person[], { filter, stored }: PeopleSearch) {
  const [typed, setTyped] = useState('');
  const [found, setFound] = useState<readonly Person[]>();
  const newest = useRef(0);

  const searchFilterFunction = (now: string) => {
    const turn = (newest.current += 1);
    const text = searchedFor(now);
    setTyped(now);
    if (!text || filter) setFound(undefined);
    if (!text) return;
    stored?.(text).then((rows) => rows && turn === newest.current && setFound(rows), console.warn);
  };

  const text = searchedFor(typed);
  // The list's own entry is newer than the stored one, and knows whether it has been sent.
  const asListed = (one: Person) => people.find(({ userCode }) => userCode === one.userCode) ?? one;
  const shown = found?.map(asListed) ?? (text && filter ? filter(people, text) : people);
  return { typed, shown, searchFilterFunction };
}
