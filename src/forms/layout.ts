// Pages and grids only arrange fields. Whoever checks or keeps values sees one flat list.
import type { Field, Page } from './declaration';

type AnyField = Field<Record<string, unknown>, unknown>;
export type AnyPage = Page<Record<string, unknown>, unknown> & { fields: AnyField[] };

/** The fields ahead of the first page, which stand on every page, and the pages. */
export function pagesOf(fields: readonly AnyField[]): { head: AnyField[]; pages: AnyPage[] } {
  const head: AnyField[] = [];
  const pages: AnyPage[] = [];
  for (const field of fields) {
    if (field.kind === 'page') pages.push({ ...field, fields: [] });
    else (pages[pages.length - 1]?.fields ?? head).push(field);
  }
  return { head, pages };
}

const within =
  ({ show }: Pick<AnyField, 'show'>) =>
  (field: AnyField): AnyField =>
    show ? { ...field, show: (at) => show(at) && (field.show?.(at) ?? true) } : field;

/** All fields in the order of the screen. A field is hidden with its page or its row of a grid. */
export function flatFields(fields: readonly AnyField[]): AnyField[] {
  const { head, pages } = pagesOf(fields);
  return [...head, ...pages.flatMap((page) => page.fields.map(within(page)))].flatMap((field) =>
    field.kind === 'gridRow' ? field.cells.filter((cell) => !!cell).map(within(field)) : field,
  );
}

/** Whether a value, as "members.0.name", is entered on this page. */
export const isOnPage = (page: AnyPage, path: string): boolean =>
  flatFields(page.fields).some((field) => 'name' in field && field.name === path.split('.')[0]);
