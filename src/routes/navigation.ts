import {
  CommonActions,
  createNavigationContainerRef,
  type NavigationState,
  type PartialState,
} from '@react-navigation/native';

import { approvalStack } from '@/records/chain';
import { store } from '@/state';

import type { ScreenName, Screens } from '.';

/** The way to navigate from code that is no screen. */
export const navigationRef = createNavigationContainerRef();

type State = NavigationState | PartialState<NavigationState>;
type Route = State['routes'][number];

const DRAWER = 'DrawerNavigationRoutes';
const HOME = 'homeScreenStack';

/** The stack on which feature screens stand: the drawer of block supervisors has none for them. */
const roleStack = () => approvalStack(store.getState().auth.loginData?.roleId ?? 0);

const frontRoute = (state?: State): Route | undefined =>
  state && state.routes[state.index ?? state.routes.length - 1];

function isInFront(stack: string): boolean {
  let route = frontRoute(navigationRef.getRootState());
  while (route && route.name !== stack) route = frontRoute(route.state);
  return route !== undefined;
}

/**
 * Brings a stack to the front with these screens and no others. The home screen stays as it is; what else
 * was open is closed, so that "back" never leads into an old form.
 */
function arrange(stack: string, routes: { name: string; params?: object }[]): void {
  const drawer = navigationRef.getRootState()?.routes.find(({ name }) => name === DRAWER);
  const front = { name: stack, state: { routes } };
  const items = drawer?.state?.routes.map((item) => {
    if (item.name === HOME) return item;
    return item.name === stack ? front : { name: item.name };
  });
  const index = items?.findIndex(({ name }) => name === stack) ?? -1;
  const home = {
    key: drawer?.key,
    name: DRAWER,
    state: items && { routes: items, index: Math.max(index, 0) },
  };
  // The stack of block supervisors stands over the drawer, not in it.
  const all = stack === 'Auth' ? [home, front] : [home];
  navigationRef.dispatch(CommonActions.reset({ index: all.length - 1, routes: all as Route[] } as State));
}

type Given<Name extends ScreenName> = undefined extends Screens[Name]
  ? [params?: Screens[Name]]
  : [params: Screens[Name]];

/** Opens a screen over the one in front, on the stack that the user's role has. */
export function openScreen<Name extends ScreenName>(name: Name, ...[params]: Given<Name>): void {
  if (isInFront(roleStack())) navigationRef.dispatch(CommonActions.navigate(name, params as object));
  else arrange(roleStack(), [{ name, params: params as object }]);
}

/** Opens a screen in place of all that stand on the role's stack, as a list after its form was saved. */
export function resetTo<Name extends ScreenName>(name: Name, ...[params]: Given<Name>): void {
  arrange(roleStack(), [{ name, params: params as object }]);
}

export const goHome = (): void => arrange(HOME, []);

/** Leaves a feature's list for the place where features are opened: the entry forms, or home. */
export function goToStart(): void {
  const { isDataEntry } = store.getState().auth;
  if (isDataEntry && roleStack() === 'settingScreenStack') arrange(roleStack(), [{ name: 'EntryFormPage' }]);
  else goHome();
}
