import {
  CommonActions,
  createNavigationContainerRef,
  StackActions,
  type NavigationState,
  type PartialState,
} from '@react-navigation/native';

/** The way to navigate from code that is no screen. */
export const navigationRef = createNavigationContainerRef();

/** The items of the drawer, in their order. */
export type DrawerItem =
  | 'homeScreenStack'
  | 'TeleconsultationScreen'
  | 'settingScreenStack'
  | 'uploadScreenStack'
  | 'eventScreenStack'
  | 'rationCardEkyc'
  | 'PushNotification';

type Stack = DrawerItem | 'Auth';

type State = NavigationState | PartialState<NavigationState>;
type Route = State['routes'][number];

const DRAWER = 'DrawerNavigationRoutes';

const frontRoute = (state?: State): Route | undefined =>
  state && state.routes[state.index ?? state.routes.length - 1];

function isInFront(stack: Stack): boolean {
  let route = frontRoute(navigationRef.getRootState());
  while (route && route.name !== stack) route = frontRoute(route.state);
  return route !== undefined;
}

/**
 * Brings a stack to the front, where a screen is named with it and no others. The home screen stays as it
 * is; what else was open is closed, so that "back" never leads into an old form.
 */
export function bringToFront(stack: Stack, name?: string, params?: object): void {
  const drawer = navigationRef.getRootState()?.routes.find((route) => route.name === DRAWER);
  const front = { name: stack, state: name ? { routes: [{ name, params }] } : undefined };
  const items = drawer?.state?.routes.map((item) => {
    if (item.name === 'homeScreenStack') return item;
    return item.name === stack ? front : { name: item.name };
  });
  const index = Math.max(0, items?.findIndex((item) => item.name === stack) ?? 0);
  const home = { key: drawer?.key, name: DRAWER, state: items && { routes: items, index } };
  // The stack of block supervisors stands over the drawer, not in it.
  const routes = (stack === 'Auth' ? [home, front] : [home]) as Route[];
  navigationRef.dispatch(CommonActions.reset({ index: routes.length - 1, routes } as State));
}

/** Opens a screen over the one in front where that stands on the same stack. */
export function openOn(stack: Stack, name: string, params?: object): void {
  if (isInFront(stack)) navigationRef.dispatch(CommonActions.navigate(name, params));
  else bringToFront(stack, name, params);
}

/** Closes the screen in front, and what stands between it and an earlier one, which stays as the user left it. */
export function backOn(stack: Stack, name: string, params?: object): void {
  if (isInFront(stack)) navigationRef.dispatch(StackActions.popTo(name, params, { merge: true }));
  else bringToFront(stack, name, params);
}
