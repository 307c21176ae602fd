import {
  CommonActions,
  createNavigationContainerRef,
  StackActions,
  type NavigationState,
  type PartialState,
} from '@react-navigation/native';

import type { ScreenName } from '@/base/screens';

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

let opened = 0;
/** A route that no navigator has met: it is built anew. */
const newRoute = (name: string, state?: Route['state'], params?: object): Route => ({
  key: `${name}-new-${(opened += 1)}`,
  name,
  state,
  params,
});

/**
 * Brings a stack to the front, where a screen is named with it and no others. The home screen stays as it
 * is; what else was open is closed, so that "back" never leads into an old form. Without a name, the parameters
 * are those of an item that is one screen.
 */
export function bringToFront(stack: Stack, name?: ScreenName, params?: object): void {
  const root = navigationRef.getRootState();
  const front = name ? newRoute(stack, { routes: [{ name, params }] }) : newRoute(stack, undefined, params);
  let drawer = root?.routes.find((route) => route.name === DRAWER) ?? newRoute(DRAWER);
  if (drawer.state) {
    const routes = drawer.state.routes.map((item) => {
      if (item.name === 'homeScreenStack') return item;
      return item.name === stack ? front : newRoute(item.name);
    });
    const index = Math.max(
      0,
      routes.findIndex((item) => item.name === stack),
    );
    // "Back" leads home from everywhere.
    const history = [...new Set([0, index])].map((place) => ({ type: 'route', key: routes[place]?.key }));
    drawer = { ...drawer, state: { ...drawer.state, routes, index, history } } as Route;
  }
  // The stack of block supervisors stands over the drawer, not in it.
  const routes = stack === 'Auth' ? [drawer, front] : [drawer];
  // Whole states, not outlines of them: a navigator that closes would write its old state over an outline.
  navigationRef.dispatch(
    CommonActions.reset({ ...root, index: routes.length - 1, routes } as NavigationState),
  );
}

/** Opens a screen over the one in front where that stands on the same stack. */
export function openOn(stack: Stack, name: ScreenName, params?: object): void {
  if (isInFront(stack)) navigationRef.dispatch(CommonActions.navigate(name, params));
  else bringToFront(stack, name, params);
}

/** Closes the screen in front, and what stands between it and an earlier one, which stays as the user left it. */
export function backOn(stack: Stack, name: ScreenName, params?: object): void {
  if (isInFront(stack)) navigationRef.dispatch(StackActions.popTo(name, params, { merge: true }));
  else bringToFront(stack, name, params);
}

const holds = (state: State | undefined, name: string): boolean =>
  !!state?.routes.some((route) => route.name === name || holds(route.state, name));

/**
 * Opens a screen from an item of the drawer, and comes back to that when it has closed, whichever way it does: a form
 * leads to the list of its kind. Home stays home. `whenClosed` runs first.
 */
export function openFrom(
  item: DrawerItem,
  stack: Stack,
  name: ScreenName,
  params: object,
  whenClosed: () => void,
): void {
  bringToFront(stack, name, params);
  const stop = navigationRef.addListener('state', () => {
    const root = navigationRef.getRootState();
    if (!root || holds(root, name)) return;
    stop();
    whenClosed();
    if (isInFront(stack)) bringToFront(item);
  });
}

/** The screens of the root stack. */
export type RootScreen = 'SplashScreen' | 'Auth' | typeof DRAWER;

/** React Navigation's own actions take any text as a name: these take only the names that exist. */
export const routeActions = {
  startAt: (name: RootScreen) => CommonActions.reset({ index: 0, routes: [{ name }] }),
  open: (name: ScreenName | 'LoginScreen') => CommonActions.navigate(name),
  openOnAuth: (screen: ScreenName) => CommonActions.navigate('Auth', { screen }),
  /** Leaves nothing beneath the screen, so that the back key cannot lead away from it into the sign-in. */
  startOnAuth: (screen: ScreenName) =>
    CommonActions.reset({ index: 0, routes: [{ name: 'Auth', state: { routes: [{ name: screen }] } }] }),
};

/** Closes everything: the splash screen decides where the app goes on. */
export const beginAnew = (): void => navigationRef.dispatch(routeActions.startAt('SplashScreen'));

/** Closes everything for the sign-in. Nobody is signed out by it. */
export const goToSignIn = (): void => navigationRef.dispatch(routeActions.startAt('Auth'));
