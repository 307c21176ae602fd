import {
  createDrawerNavigator,
  getDrawerStatusFromState,
  type DrawerContentComponentProps,
} from '@react-navigation/drawer';
import { useEffect, useState, type ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { NavigationDrawerHeader } from '@/components/headers/HeaderComponent';
import { approvalStack } from '@/records/chain';
import { featureScreens, type DrawerItem, type ScreenName } from '@/routes';
import { useAppSelector } from '@/state';

import { CustomSidebarMenu } from './CustomSidebarMenu';
import { FeatureStack } from './FeatureStack';
import { guarded } from './ScreenGuard';
import { items } from './items';

const Drawer = createDrawerNavigator();

const screenNamed = (wanted: ScreenName): ComponentType =>
  featureScreens().find(([name]) => name === wanted)![1]();

const stackOn = (first: ScreenName) =>
  function StackOn() {
    return <FeatureStack first={first} load={() => screenNamed(first)} />;
  };

/** Drawer items that need a stack, because their screen opens others on top of itself. */
const stacks: Readonly<Partial<Record<DrawerItem, ComponentType>>> = {
  settingScreenStack: stackOn('EntryFormPage'),
  rationCardEkyc: stackOn('RationCardEKYCPage'),
};

/** Renders the closed menu only once the app is idle, so that the first screen appears sooner. */
function LaterMenu(props: DrawerContentComponentProps) {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const waiting = requestIdleCallback(() => setReady(true));
    return () => cancelIdleCallback(waiting);
  }, []);
  if (!isReady) return null;
  // The closed menu is only moved off screen, so it must be hidden from screen readers, and from a browser's Tab key.
  const isClosed = getDrawerStatusFromState(props.state) === 'closed';
  return (
    <View
      ref={(view) => void (view && Object.assign(view, { inert: isClosed }))}
      style={styles.menu}
      aria-hidden={isClosed}
      importantForAccessibility={isClosed ? 'no-hide-descendants' : 'auto'}
    >
      <CustomSidebarMenu {...props} />
    </View>
  );
}

/** Everything that a signed-in user has, behind the items of the drawer. */
export function DrawerNavigatorRoutes() {
  const { t } = useLanguage();
  const roleId = useAppSelector(({ auth }) => auth.loginData?.roleId ?? 0);
  const hasEntryForms = approvalStack(roleId) === 'settingScreenStack';
  return (
    <Drawer.Navigator
      screenLayout={guarded}
      backBehavior="initialRoute"
      drawerContent={(props) => <LaterMenu {...props} />}
      screenOptions={{ overlayAccessibilityLabel: t('Close') }}
    >
      {items
        .filter(({ name }) => name !== 'settingScreenStack' || hasEntryForms)
        .map(({ name, screen, title }) => (
          <Drawer.Screen
            key={name}
            name={name}
            getComponent={() => stacks[name] ?? screenNamed(screen)}
            options={({ navigation }) => ({
              headerShown: title !== undefined,
              title: title && t(title),
              headerTitleStyle: styles.title,
              headerLeft: () => <NavigationDrawerHeader navigationProps={navigation} />,
            })}
          />
        ))}
    </Drawer.Navigator>
  );
}

const styles = StyleSheet.create({ menu: { flex: 1 }, title: { fontWeight: 'bold' } });
