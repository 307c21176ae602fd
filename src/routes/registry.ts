// What the features have told about themselves: kinds of record, screens, ways to them, Hindi texts.
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import type { ScreenName, Screens } from '@/base/screens';
import { addHindi } from '@/base/texts';
import type { RecordModeKey } from '@/records/chain';
import type { RecordKind } from '@/records/kinds';
import { fromKind, type PendingSource } from '@/records/pending';

import type { TileDeclaration } from './tiles';

// The navigators take a type for their parameters, not an interface.
type ScreenList = { [Name in ScreenName]: Screens[Name] };

/** The properties of a screen: `route.params` is what it was opened with. */
export type ScreenProps<Name extends ScreenName> = NativeStackScreenProps<ScreenList, Name>;

/** Where tiles and rows stand that open features. Each numbers its forms for itself. */
export type Catalogue =
  /** The tiles of the home screen. */
  | 'home'
  /** The tiles of the entry forms. */
  | 'hub'
  /** A worker in a supervisor's list, picked for one kind of record. */
  | 'worker';

/** What a tile or row opens. Without roles, it does so for everybody. */
export interface Way {
  from: Catalogue | readonly Catalogue[];
  formId: number;
  roles?: readonly number[];
  screen: ScreenName;
  /** Opens in place of `screen` for a worker who was picked through the entry forms. */
  direct?: ScreenName;
  params?: object;
  /** Fetches what the screen cannot do without, and tells whether it came: a press on the tile waits for this. */
  isReady?: () => Promise<boolean>;
}

/** A button in the small menu behind a tile. Several features can add to one menu. */
export interface MenuEntry extends Pick<Way, 'from' | 'formId' | 'roles' | 'params'> {
  /** An English wording, marked with `text()`. */
  title: string;
  /** Left out, the button does what the tile would do without a menu. */
  screen?: ScreenName;
  /** Work that starts when its screen opens. Nothing waits for it. */
  alongside?: () => void;
}

/** What the index of screens opens a screen with, where it needs something. */
export type OpensWith = { readonly [Name in ScreenName]?: () => Screens[Name] | Promise<Screens[Name]> };

/**
 * All that the app knows of a feature. The object is read at every start, also by the background task, so code
 * is named behind a function: a file runs only when that function is first called.
 */
export interface Feature {
  /** Its kinds of record, in the order of their download. */
  kinds?: () => readonly RecordKind[];
  /** Where rows of the approval hub get a worker's records, unless from the `list` of their mode's kind. */
  pending?: () => { readonly [Mode in RecordModeKey]?: PendingSource };
  /** Each screen by its name: `FamilyRegistrationScreen: () => FamilyRegistrationScreen`. */
  screens?: { readonly [Name in ScreenName]?: () => ComponentType<ScreenProps<Name>> };
  /** Its tiles on home and among the entry forms. Their order stands in `tiles.ts`. */
  tiles?: readonly TileDeclaration[];
  /** What its tiles and rows open. */
  ways?: readonly Way[];
  menus?: readonly MenuEntry[];
  /** The Hindi texts of its `hi.json`. */
  hindi?: Readonly<Record<string, string>>;
  opensWith?: () => OpensWith;
}

let features: readonly Feature[] = [];

/** Adds features to those that are known. */
export function registerFeatures(more: readonly Feature[]): void {
  const added = more.filter((feature) => !features.includes(feature));
  features = [...features, ...added];
  addHindi(Object.assign({}, ...added.map(({ hindi }) => hindi)));
}

/** Every kind, in the order of the features. */
export const allKinds = (some = features): readonly RecordKind[] =>
  some.flatMap(({ kinds }) => kinds?.() ?? []);

/** The same in the order of the download. */
export const kindsOf = (some = features): readonly RecordKind[] =>
  [...allKinds(some)].sort((one, other) => (one.late ?? 0) - (other.late ?? 0));

/** Where a row of the approval hub gets a worker's records. */
export function pendingSource(mode: RecordModeKey): PendingSource | undefined {
  const kind = kindsOf().find((one) => one.mode?.key === mode && one.list);
  return features.map(({ pending }) => pending?.()[mode]).find(Boolean) ?? (kind && fromKind(kind));
}

/** The screens of all features, for the stacks that hold them. */
export const featureScreens = () =>
  features.flatMap(
    ({ screens = {} }) => Object.entries(screens) as [name: ScreenName, load: () => ComponentType][],
  );

export const isBuilt = (name: ScreenName): boolean => features.some(({ screens = {} }) => name in screens);

export const sampleParams = async (name: ScreenName): Promise<object | undefined> =>
  features
    .find(({ screens = {} }) => name in screens)
    ?.opensWith?.()
    [name]?.();

export const allTiles = (): readonly TileDeclaration[] => features.flatMap(({ tiles = [] }) => tiles);

export const findTile = (formId: number): TileDeclaration | undefined =>
  allTiles().find((tile) => tile.formId === formId);

const answers = (catalogue: Catalogue, formId: number, role?: number) => (way: Way | MenuEntry) =>
  way.formId === formId &&
  [way.from].flat().includes(catalogue) &&
  (!way.roles || (role !== undefined && way.roles.includes(role)));

/** The buttons behind a tile for this role; none where it opens a screen at once. */
export const findMenu = (catalogue: Catalogue, formId: number, role?: number): MenuEntry[] =>
  features.flatMap(({ menus = [] }) => menus).filter(answers(catalogue, formId, role));

/** What a tile or row opens for this role; nothing where no feature answers to it. */
export function findWay(catalogue: Catalogue, formId: number, role?: number): Way | undefined {
  return features.flatMap(({ ways = [] }) => ways).find(answers(catalogue, formId, role));
}
