import { AppOkAlert } from '@/base/alerts';
import type { ScreenName, Screens } from '@/base/screens';
import { t } from '@/base/texts';
import { showToast } from '@/base/toast';
import { approvalStack, type HubRow } from '@/records/chain';
import { formOf, type RecordKind } from '@/records/kinds';
import { store } from '@/state';

import {
  backOn,
  backToOrigin,
  bringToFront,
  isAtSignIn,
  nearestBeneath,
  openFrom,
  openOn,
  type DrawerItem,
} from './navigation';
import { findWay, isBuilt, type Catalogue, type MenuEntry } from './registry';

export type { ScreenName, Screens };
export * from './registry';
export {
  beginAnew,
  goToSignIn,
  navigationRef,
  openOnceHome,
  openOver,
  routeActions,
  type DrawerItem,
  type RootScreen,
} from './navigation';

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

const role = () => store.getState().auth.loginData?.roleId ?? 0;

/** The stack on which feature screens stand: the drawer of block supervisors has none for them. */
const roleStack = () => approvalStack(role());

/** Moves to a screen, or says that there is none: some tiles open nothing for some roles. */
function go(move: typeof openOn, name: ScreenName | undefined, params?: object): void {
  if (isAtSignIn()) return;
  if (name && isBuilt(name)) move(roleStack(), name, params);
  else showToast(t('There is nothing to open here for your role.'));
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
  backToOrigin(() => go(bringToFront, name, params));
}

/** Opens the form of a record kind: what the kind calls `form`. */
export const openForm = (form: ScreenName | undefined, params: FormParams): void => go(openOn, form, params);

/** What a record that waits is opened with in its form. */
export const paramsOfWaiting = ({ reopened }: Pick<RecordKind, 'reopened'>, record: object): FormParams => ({
  formData: record,
  ...reopened?.(record),
});

/** Tells her where a record that waits cannot be corrected today, and that nothing of it is lost. */
export function saysClosed({ closedToday }: Pick<RecordKind, 'closedToday'>): boolean {
  const reason = closedToday?.();
  if (reason) AppOkAlert([t(reason), t('What you have entered is sent as it is.')].join('\n'));
  return !!reason;
}

/** Opens a record that waits in its form, as a list shows it. What has no form of its own stands on "Sync Data". */
export function openWaiting(kind: RecordKind, record: object): void {
  if (saysClosed(kind)) return;
  const form = formOf(kind, record);
  if (form && isBuilt(form)) openForm(form, paramsOfWaiting(kind, record));
  else openItem('uploadScreenStack');
}

/** Opens a record that waits in its form, and leads back to "Sync Data" afterwards. */
export function correctWaiting(form: ScreenName, params: FormParams, whenLeft: () => void): void {
  openFrom('uploadScreenStack', roleStack(), form, params, whenLeft);
}

/** Leaves a form for the list of its kind, which is as the user left it where she came from there. */
export const backToList = ({ mode }: Pick<RecordKind, 'mode'>): void => go(backOn, mode?.approval?.list);

/** Leaves a worker's records for the hub that counts what waits for a decision. */
export const backToApproval = (): void =>
  go(backOn, 'ApprovalManagementPage', { formData: store.getState().auth.selectedKorvel });

/** Goes back to a screen that was opened before, as the list of workers; where it was not, it opens. */
export function returnTo<Name extends ScreenName>(name: Name, ...[params]: Given<Name>): void {
  go(backOn, name, params);
}

/**
 * Leaves a person, or her records, for the list in which she was picked, as the user left it. Only where none lies open
 * does this one open.
 */
export function returnToPeople(
  name: 'KorvelListPage' | 'KorvelSathiListPage',
  params: Screens['KorvelListPage'],
): void {
  const open = nearestBeneath(roleStack(), ['KorvelListPage', 'KorvelSathiListPage']);
  go(backOn, open ?? name, open ? undefined : params);
}

/** Opens what stands behind a tile or row. */
export function openFeature(
  catalogue: Catalogue,
  formId: number,
  params?: object,
  isDirectFlow = false,
): void {
  const way = findWay(catalogue, formId, role());
  const screen = (isDirectFlow && way?.direct) || way?.screen;
  go(openOn, screen, { formId, approval: false, isNotKorvel: false, ...way?.params, ...params });
}

/** Opens the screen that a button of a tile's menu names. */
export function openMenuEntry({ screen, formId, params, alongside }: MenuEntry): void {
  go(openOn, screen, { formId, ...params });
  alongside?.();
}

/** Opens the list of a record kind with the records that wait for a decision. */
export function openForApproval({ list, formId }: HubRow, params: object): void {
  go(openOn, list, { formId, approval: true, ...params });
}

/** Opens what an item of the drawer opens, as "Sync Data" from a notice. */
export function openItem(item: DrawerItem): void {
  // Home is where a sign-in without a network leads.
  if (item === 'homeScreenStack' || !isAtSignIn()) bringToFront(item);
}

/** Opens "Sync Data", which begins to send at once. */
export function sendNow(): void {
  const params: Screens['DataUploadContainer'] = { isSending: true };
  if (!isAtSignIn()) bringToFront('uploadScreenStack', undefined, params);
}

export const goHome = (): void => backToOrigin(() => openItem('homeScreenStack'));

/** Leaves a feature's list for the place where features are opened: the entry forms, or home. */
export function goToStart(): void {
  const { isDataEntry } = store.getState().auth;
  if (isDataEntry && roleStack() === 'settingScreenStack') resetTo('EntryFormPage');
  else goHome();
}
