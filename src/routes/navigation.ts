import {
  CommonActions,
  createNavigationContainerRef,
  StackActions,
  type NavigationState,
  type PartialState,
} from '@react-navigation/native';

import { leaveScreens } from '@/base/alerts';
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

function routeInFront(stack: Stack): Route | undefined {
  let route = frontRoute(navigationRef.getRootState());
  while (route && route.name !== stack) route = frontRoute(route.state);
  return route;
}

const isInFront = (stack: Stack): boolean => routeInFront(stack) !== undefined;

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
 * are those of an item that is one screen. `from` is the item to which "back" leads before home.
 */
export function bringToFront(stack: Stack, name?: ScreenName, params?: object, from?: DrawerItem): void {
  const root = navigationRef.getRootState();
  const front = name ? newRoute(stack, { routes: [{ name, params }] }) : newRoute(stack, undefined, params);
  let drawer = root?.routes.find((route) => route.name === DRAWER) ?? newRoute(DRAWER);
  if (drawer.state) {
    const routes = drawer.state.routes.map((item) => {
      if (item.name === 'homeScreenStack') return item;
      return item.name === stack ? front : newRoute(item.name);
    });
    const placeOf = (item?: Stack) => routes.findIndex(({ name: other }) => other === item);
    // "Back" leads home from everywhere.
    const places = [...new Set([0, placeOf(from), placeOf(stack)])].filter((place) => place >= 0);
    const index = places.at(-1) ?? 0;
    const history = places.map((place) => ({ type: 'route', key: routes[place]?.key }));
    drawer = { ...drawer, state: { ...drawer.state, routes, index, history } } as Route;
  }
  // The stack of block supervisors stands over the drawer, not in it.
  const routes = stack === 'Auth' ? [drawer, front] : [drawer];
  // Whole states, not outlines of them: a navigator that closes would write its old state over an outline.
  navigationRef.dispatch(
    CommonActions.reset({ ...root, index: routes.length - 1, routes } as NavigationState),
  );
}

/**
 * Opens a screen over the one in front where that stands on the same stack. On a slow phone she may press two rows of a
 * list before the form of the first stands there: it is then built anew for the second, or it would save the one as the
 * other.
 */
export function openOn(stack: Stack, name: ScreenName, params?: object): void {
  const screen = frontRoute(routeInFront(stack)?.state);
  const isOther = screen?.name === name && JSON.stringify(screen.params) !== JSON.stringify(params);
  if (isOther) navigationRef.dispatch(StackActions.replace(name, params));
  else if (isInFront(stack)) navigationRef.dispatch(CommonActions.navigate(name, params));
  else bringToFront(stack, name, params);
}

/**
 * Opens an item of the drawer that is one screen. Over a stack, "back" leads to what was open there, as she left it.
 */
export function openOver(item: DrawerItem & ScreenName): void {
  if (isAtSignIn()) return;
  const stack = (['Auth', 'settingScreenStack', 'rationCardEkyc'] as const).find(isInFront);
  if (stack) openOn(stack, item);
  else bringToFront(item);
}

/**
 * Does the same as soon as the drawer stands: until then the app still decides where it begins, or she signs in. The
 * returned function gives it up.
 */
export function openOnceHome(item: DrawerItem & ScreenName): () => void {
  const open = () => {
    const drawer = navigationRef.getRootState()?.routes.find(({ name }) => name === DRAWER);
    if (!drawer?.state) return;
    giveUp();
    openOver(item);
  };
  const giveUp = navigationRef.addListener('state', open);
  open();
  return giveUp;
}

/** Closes the screen in front, and what stands between it and an earlier one, which stays as the user left it. */
export function backOn(stack: Stack, name: ScreenName, params?: object): void {
  if (isInFront(stack)) navigationRef.dispatch(StackActions.popTo(name, params, { merge: true }));
  else bringToFront(stack, name, params);
}

/** The nearest of these screens that lies beneath the one in front. */
export function nearestBeneath<Name extends ScreenName>(
  stack: Stack,
  names: readonly Name[],
): Name | undefined {
  const { routes = [], index = routes.length - 1 } = routeInFront(stack)?.state ?? {};
  const beneath = routes.slice(0, index).map(({ name }) => name);
  return beneath.reverse().find((name): name is Name => names.some((one) => one === name));
}

const holds = (state: State | undefined, name: string): boolean =>
  !!state?.routes.some((route) => route.name === name || holds(route.state, name));

/** The item from which the stack in front was opened, until she leaves it. */
let origin: { item: DrawerItem; stack: Stack } | undefined;

/**
 * Opens a screen from an item of the drawer, and comes back to that when it has closed, wherever it leads otherwise: a
 * form to the list of its kind, the back key home. Who leaves it for another part of the app stays there. `whenLeft`
 * runs first, in both cases.
 */
export function openFrom(
  item: DrawerItem,
  stack: Stack,
  name: ScreenName,
  params: object,
  whenLeft: () => void,
): void {
  bringToFront(stack, name, params, item);
  const mine = (origin = { item, stack });
  const opened = routeInFront(stack)?.key;
  const stop = navigationRef.addListener('state', () => {
    const front = routeInFront(stack);
    const isElsewhere = front?.key !== opened;
    if (!isElsewhere && (!front?.state || holds(front.state, name))) return;
    stop();
    if (origin === mine) origin = undefined;
    whenLeft();
    if (!isElsewhere) bringToFront(item);
  });
}

/** Leads a screen that closes back to where it was opened from; `otherwise` runs where that was no item. */
export function backToOrigin(otherwise: () => void): void {
  if (origin && isInFront(origin.stack)) bringToFront(origin.item);
  else otherwise();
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

/** Whether the sign-in is all that is open. An answer that comes late, or a notice, must not lead past it. */
export function isAtSignIn(): boolean {
  const [first, ...others] = navigationRef.getRootState()?.routes ?? [];
  if (first?.name !== 'Auth' || others.length > 0) return false;
  return !first.state || first.state.routes[0]?.name === 'LoginScreen';
}

/** Closes everything for the sign-in. Nobody is signed out by it. */
export function goToSignIn(): void {
  leaveScreens();
  navigationRef.dispatch(routeActions.startAt('Auth'));
}
