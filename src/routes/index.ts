import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { approvalStack, RecordMode, type RecordModeKey } from '@/records/chain';
import { store } from '@/state';

import { backOn, bringToFront, openOn, type DrawerItem } from './navigation';

export { navigationRef, type DrawerItem } from './navigation';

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

/** What the form of a record is opened with. */
export interface FormParams<Rec extends object = object> extends FeatureParams {
  /** The record to open; without it, a new one is begun. */
  formData?: Rec;
  /** The record is only looked at. */
  iSApprovalList?: boolean;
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
export const featureScreens = () =>
  features.flatMap(({ screens }) => Object.entries(screens) as [name: string, load: () => ComponentType][]);

export const isBuilt = (name: string): boolean => features.some(({ screens }) => name in screens);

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

const role = () => store.getState().auth.loginData?.roleId ?? 0;

/** The stack on which feature screens stand: the drawer of block supervisors has none for them. */
const roleStack = () => approvalStack(role());

/** Moves to a screen, or says that it is not there yet. */
function go(move: typeof openOn, name: string | undefined, params?: object): void {
  if (name && isBuilt(name)) move(roleStack(), name, params);
  else showToast(t('This part of the app is not ready yet'));
}

type Given<Name extends ScreenName> = undefined extends Screens[Name]
  ? [params?: Screens[Name]]
  : [params: Screens[Name]];

/** Opens a screen over the one in front, on the stack that the user's role has. */
export function openScreen<Name extends ScreenName>(name: Name, ...[params]: Given<Name>): void {
  go(openOn, name, params);
}

/** Opens a screen in place of all that stand on the role's stack, as a list after its form was saved. */
export function resetTo<Name extends ScreenName>(name: Name, ...[params]: Given<Name>): void {
  go(bringToFront, name, params);
}

/** Opens the form of a record kind: what the kind calls `form`. */
export const openForm = (form: string | undefined, params: FormParams): void => go(openOn, form, params);

/** Leaves a form for the list of its kind, which is as the user left it where she came from there. */
export const backToList = (kind: RecordModeKey): void => go(backOn, RecordMode[kind].approval?.route);

/** Leaves a worker's records for the hub that counts what waits for a decision. */
export const backToApproval = (): void =>
  go(backOn, 'ApprovalManagementPage', { formData: store.getState().auth.selectedKorvel });

/** Goes back to a screen that was opened before, as the list of workers; where it was not, it opens. */
export function returnTo<Name extends ScreenName>(name: Name, ...[params]: Given<Name>): void {
  go(backOn, name, params);
}

/** Opens what stands behind a tile or row. */
export function openFeature(catalogue: Catalogue, formId: number, params?: object): void {
  const way = findWay(catalogue, formId, role());
  go(openOn, way?.screen, { formId, approval: false, isNotKorvel: false, ...way?.params, ...params });
}

/** Opens the list of a record kind with the records that wait for a decision. */
export function openForApproval(kind: RecordModeKey, params: object): void {
  const { approval } = RecordMode[kind];
  go(openOn, approval?.route, { formId: approval?.formId, approval: true, ...params });
}

/** Opens what an item of the drawer opens, as "Sync Data" from a notice. */
export const openItem = (item: DrawerItem): void => bringToFront(item);

export const goHome = (): void => openItem('homeScreenStack');

/** Leaves a feature's list for the place where features are opened: the entry forms, or home. */
export function goToStart(): void {
  const { isDataEntry } = store.getState().auth;
  if (isDataEntry && roleStack() === 'settingScreenStack')
    bringToFront('settingScreenStack', 'EntryFormPage');
  else goHome();
}
