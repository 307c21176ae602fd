import { drafts } from '@/store/drafts';

import type { AnyField, AnyValues } from './check';
import { flatFields } from './layout';

/** Numbers and words that must not lie about in the clear, under whatever name a record holds them. */
const SECRET_NAME = /aadha?ar|otp|password/i;

function secretNames(fields: readonly AnyField[]): string[] {
  return flatFields(fields).flatMap((field) => {
    if (!('name' in field)) return [];
    if (field.kind === 'rows') return secretNames(field.fields);
    return field.secret || field.kind === 'aadhaar' ? [field.name] : [];
  });
}

/** What the user has changed, as a text that may be stored; nothing when there is nothing to keep. */
export function draftText(
  fields: readonly AnyField[],
  start: AnyValues,
  values: AnyValues,
): string | undefined {
  const secret = new Set(secretNames(fields));
  const withoutSecrets = (key: string, value: unknown) =>
    secret.has(key) || SECRET_NAME.test(key) ? undefined : value;
  const changed = Object.fromEntries(
    Object.entries(values).filter(([key, value]) => JSON.stringify(value) !== JSON.stringify(start[key])),
  );
  const text = JSON.stringify(changed, withoutSecrets);
  return text === '{}' ? undefined : text;
}

/** With the user in it, nobody is offered what another one typed on this phone. */
export const draftKey = (form: string, user: string, record: number | undefined): string =>
  `@draft/${form}/${user}/${record ?? 'new'}`;

export async function readDraft(key: string): Promise<AnyValues | undefined> {
  const text = await drafts.get(key);
  return text ? (JSON.parse(text) as AnyValues) : undefined;
}

export const writeDraft = (key: string, text: string | undefined): Promise<void> =>
  text ? drafts.set(key, text) : drafts.remove(key);
