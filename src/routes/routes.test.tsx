import {
  createNavigatorFactory,
  DrawerRouter,
  NavigationContainer,
  StackRouter,
  useNavigationBuilder,
} from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';
import { Fragment, type ReactNode } from 'react';
import { Text } from 'react-native';

import { showToast } from '@/base/toast';
import { acting, actFor, actMeanwhile, endActing } from '@/records/acting';
import type { HubRow, RecordModeEntry } from '@/records/chain';
import { actions, store } from '@/state';

import {
  backToList,
  correctWaiting,
  goHome,
  goToSignIn,
  goToStart,
  navigationRef,
  openFeature,
  openForApproval,
  openItem,
  openOnceHome,
  openOver,
  openScreen,
  registerFeatures,
  resetTo,
  returnToPeople,
  sendNow,
  type Feature,
} from '.';

jest.mock('@/base/log');
jest.mock('@/base/toast');

declare module '.' {
  interface Screens {
    List: { formId?: number } | undefined;
    Form: undefined;
  }
}

const hubRow = { title: 'Families', list: 'FamilyFormsModuleListScreen', formId: 101 } as HubRow;
const mode = { approval: hubRow } as RecordModeEntry;

const page = (name: string) =>
  function Page({ route }: { route: { params?: object } }) {
    return <Text>{`${name} ${JSON.stringify(route.params ?? {})}`}</Text>;
  };
const feature = {
  screens: {
    List: () => page('List'),
    Form: () => page('Form'),
    EntryFormPage: () => page('Entry forms'),
    PushNotification: () => page('Notifications'),
    FamilyFormsModuleListScreen: () => page('Families'),
    KorvelListPage: () => page('Workers'),
    KorvelSathiListPage: () => page('Korvel Sathis'),
  },
  ways: [
    { from: 'home', formId: 1, roles: [6], screen: 'List', params: { formId: 7 } },
    { from: ['home', 'hub'], formId: 1, screen: 'Form' },
  ],
} as unknown as Feature;

/** A navigator that draws the screen in front, or with `all` also those beneath it, which then keep their state. */
const navigator = (router: typeof StackRouter | typeof DrawerRouter, all = false) =>
  createNavigatorFactory(function Plain(props: { children: ReactNode }) {
    const { state, descriptors, NavigationContent } = useNavigationBuilder(router as never, props as never);
    const drawn = state.routes.slice(all ? 0 : state.index, state.index + 1);
    return (
      <NavigationContent>
        {drawn.map(({ key }) => (
          <Fragment key={key}>{descriptors[key]!.render()}</Fragment>
        ))}
      </NavigationContent>
    );
  })();
const Root = navigator(StackRouter, true);
const Stack = navigator(StackRouter);
const Drawer = navigator(DrawerRouter);

const Features = ({ first }: { first?: ReactNode }) => (
  <Stack.Navigator>
    {first}
    {Object.entries(feature.screens ?? {}).map(([name, load]) => (
      <Stack.Screen key={name} name={name} getComponent={load as never} />
    ))}
  </Stack.Navigator>
);
const SignIn = () => <Features first={<Stack.Screen name="LoginScreen" component={page('Sign-in')} />} />;
const App = () => (
  <Drawer.Navigator {...({ backBehavior: 'initialRoute' } as object)}>
    <Drawer.Screen name="homeScreenStack" component={page('Home')} />
    <Drawer.Screen name="settingScreenStack" component={Features} />
    <Drawer.Screen name="uploadScreenStack" component={page('Sync Data')} />
    <Drawer.Screen name="PushNotification" component={page('Notifications')} />
  </Drawer.Navigator>
);

function start(roleId: number) {
  store.dispatch({ type: 'DO_LOGIN', payload: { id: 1, userCode: '1', name: 'Sunita', roleId } });
  registerFeatures([feature]);
  render(
    <NavigationContainer ref={navigationRef}>
      <Root.Navigator>
        <Root.Screen name="DrawerNavigationRoutes" component={App} />
        <Root.Screen name="Auth" component={SignIn} />
      </Root.Navigator>
    </NavigationContainer>,
  );
}
const after = (...moves: (() => void)[]) => {
  for (const move of moves) act(move);
  return (screen.getAllByText(/./).at(-1)!.props as { children: string }).children.split(' {')[0];
};
const back = () => navigationRef.goBack();

afterEach(() => act(() => store.dispatch(actions.doLogoutActions())));

// 4 has its features over the drawer, the others in it.
test.each([6, 5, 4])('role %d goes into features and back, and never meets an old form', (role) => {
  start(role);
  expect(after(() => openScreen('List'))).toBe('List');
  expect(after(() => openScreen('Form'))).toBe('Form');
  expect(after(back)).toBe('List');
  expect(after(back)).toBe('Home');

  after(
    () => openScreen('List'),
    () => openScreen('Form'),
  );
  expect(after(goHome)).toBe('Home');
  expect(after(() => openScreen('List'), back)).toBe('Home');

  // After a form was saved, its list stands alone.
  after(
    () => openScreen('List'),
    () => openScreen('Form'),
  );
  expect(after(() => resetTo('List'))).toBe('List');
  expect(after(back)).toBe('Home');
});

test.each([6, 4])('role %d: what is told late does not lead past the sign-in, and home opens', (role) => {
  start(role);
  expect(after(() => openScreen('List'), goToSignIn)).toBe('Sign-in');
  const late = [() => openScreen('List'), () => resetTo('List'), () => backToList({ mode }), sendNow];
  for (const move of [...late, () => openItem('uploadScreenStack')]) expect(after(move)).toBe('Sign-in');
  expect(after(goHome)).toBe('Home');
});

test.each([6, 4])(
  'role %d: a wish to read her notifications waits for home, and is never met at the sign-in',
  (role) => {
    start(role);
    const [first, second] = [openOnceHome, openOver].map((open) => () => void open('PushNotification'));
    expect(after(() => openScreen('Form'), first!)).toBe('Notifications');
    // Over a block supervisor's stack, or in it, "back" leads to the form.
    expect(after(back)).toBe('Form');
    expect(after(goToSignIn, second!)).toBe('Sign-in');
    expect(after(first!)).toBe('Sign-in');
    expect(after(goHome)).toBe('Notifications');
    expect(after(back)).toBe('Home');
    expect(after(() => openScreen('List'))).toBe('List');

    after(goToSignIn);
    const giveUp = openOnceHome('PushNotification');
    expect(after(giveUp, goHome)).toBe('Home');
  },
);

test('the same number means another thing in each catalogue, and for each role', () => {
  start(6);
  expect(after(() => openFeature('home', 1))).toBe('List');
  expect(screen.getByText('List {"formId":7,"approval":false,"isNotKorvel":false}')).toBeTruthy();
  expect(after(goHome, () => openFeature('hub', 1))).toBe('Form');
  expect(after(goHome, () => openForApproval(hubRow, { korvelCode: '1' }))).toBe('Families');
  expect(screen.getByText('Families {"formId":101,"approval":true,"korvelCode":"1"}')).toBeTruthy();

  expect(after(goHome, () => openFeature('worker', 1))).toBe('Home');
  expect(showToast).toHaveBeenLastCalledWith('यहाँ आपके लिए कोई काम नहीं है।');
});

test('a person is left for the list in which she was picked, as it was', () => {
  start(4);
  const leave = () => returnToPeople('KorvelSathiListPage', { formId: 6 });
  const toWorkers = () => openScreen('KorvelListPage', { formId: 33 });
  after(() => openScreen('KorvelSathiListPage', { formId: 6 }), toWorkers);
  expect(after(() => openScreen('Form'), leave)).toBe('Workers');
  expect(screen.getByText('Workers {"formId":33}')).toBeTruthy();
  expect(after(back, () => openScreen('Form'), leave)).toBe('Korvel Sathis');
  expect(after(goHome, () => openScreen('Form'), leave)).toBe('Korvel Sathis');
});

test('who came from the entry forms leaves a list for them', () => {
  start(6);
  expect(after(() => openScreen('List'), goToStart)).toBe('Home');
  store.dispatch(actions.saveIsDataEntry(true));
  expect(after(() => openScreen('List'), goToStart)).toBe('Entry forms');
});

test.each([5, 4])(
  'role %d: a record that waits leads back to Sync Data, until she leaves it by the drawer',
  (role) => {
    start(role);
    const [hers, other] = [{ userCode: '2' }, { userCode: '3' }];
    const correct = (owner?: object) => () => {
      correctWaiting('Form' as never, {}, actMeanwhile(owner as typeof hers | undefined));
    };
    const worker = () => acting().worker?.userCode;
    const fromSyncData = () => {
      openItem('uploadScreenStack');
      actFor(other);
    };
    expect([after(fromSyncData, correct(hers)), worker()]).toEqual(['Form', '2']);
    expect([after(() => backToList({ mode })), worker()]).toEqual(['Sync Data', '3']);
    // Many forms lead home by the back key, or to a list that stands alone.
    for (const leave of [back, goHome, goToStart, () => resetTo('List')]) {
      expect([after(correct(hers), leave), worker()]).toEqual(['Sync Data', '3']);
    }
    expect(after(back)).toBe('Home');

    // By the drawer. The list is the first screen of the entry forms here.
    expect([after(correct(hers), () => openItem('settingScreenStack')), worker()]).toEqual(['List', '3']);
    const home = () => {
      // Over the drawer she has no item of it to press, but a notice may lead away.
      if (role === 4) openItem('homeScreenStack');
      else navigationRef.navigate('homeScreenStack' as never);
      endActing();
    };
    expect([after(fromSyncData, correct(), home), worker()]).toEqual(['Home', undefined]);
    expect([after(() => openScreen('List')), worker()]).toEqual(['List', undefined]);
  },
);
