import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { RecordMode, type RecordModeKey } from '@/records/chain';
import { store } from '@/state';

import { openScreen } from './navigation';

export { goHome, goToStart, navigationRef, openScreen, resetTo } from './navigation';

/**
 * What each screen is opened with. The room that has the screen adds it:
 *
 *     declare module '@/routes' {
 *       interface Screens {
 *         FamilyRegistrationScreen: { formData?: Family };
 *       }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the rooms that have screens
export interface Screens {}

export type ScreenName = keyof Screens & string;

// The navigators take a type for their parameters, not an interface.
type ScreenList = { [Name in ScreenName]: Screens[Name] };

/** The properties of a screen: `route.params` is what it was opened with. */
export type ScreenProps<Name extends ScreenName> = NativeStackScreenProps<ScreenList, Name>;

/** What tiles and rows hand to the screen that they open. */
export interface FeatureParams {
  /** The number under which the catalogue knows the form. */
  formId?: number;
  /** The records were opened for a decision. */
  approval?: boolean;
  /** A supervisor works for a worker that she picked. */
  isNotKorvel?: boolean;
}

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
  params?: object;
}

/** What a room tells the shell about its screens. A plain object: it is read at every start. */
export interface Feature {
  /**
   * Each screen by its name. A file's code runs when its screen is first drawn, however it is imported:
   * `FamilyRegistrationScreen: () => FamilyRegistrationScreen`.
   */
  screens: { readonly [Name in ScreenName]?: () => ComponentType<ScreenProps<Name>> };
  ways?: readonly Way[];
}

let features: readonly Feature[] = [];

export function registerFeatures(all: readonly Feature[]): void {
  features = all;
}

/** The screens of all features, for the stacks that hold them. */
export const featureScreens = (): [name: string, load: () => ComponentType][] =>
  features.flatMap(({ screens }) => Object.entries(screens));

const notBuilt = () => showToast(t('This part of the app is not ready yet'));

const isBuilt = (screen: string): boolean => features.some(({ screens }) => screen in screens);

/** What a tile or row opens for this role; nothing where no feature answers to it. */
export function findWay(catalogue: Catalogue, formId: number, role?: number): Way | undefined {
  return features
    .flatMap(({ ways = [] }) => ways)
    .find(
      (way) =>
        way.formId === formId &&
        [way.from].flat().includes(catalogue) &&
        (!way.roles || (role !== undefined && way.roles.includes(role))),
    );
}

/** Opens what stands behind a tile or row, or says that it is not built yet. */
export function openFeature(catalogue: Catalogue, formId: number, params?: object): void {
  const way = findWay(catalogue, formId, store.getState().auth.loginData?.roleId);
  if (!way) return notBuilt();
  openScreen(way.screen, { formId, approval: false, isNotKorvel: false, ...way.params, ...params } as never);
}

/** Opens the list of a record kind with the records that wait for a decision. */
export function openForApproval(kind: RecordModeKey, params: object): void {
  const { approval } = RecordMode[kind];
  if (!approval || !isBuilt(approval.route)) return notBuilt();
  openScreen(approval.route as ScreenName, { formId: approval.formId, approval: true, ...params } as never);
}
