import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

import { featureScreens, type ScreenName } from '@/routes';

import { guarded } from './ScreenGuard';

const Stack = createNativeStackNavigator();

/** A stack navigator with every registered screen, beginning with `first`. */
export function FeatureStack({
  first,
  load,
}: {
  first: ScreenName | 'LoginScreen';
  load: () => ComponentType;
}) {
  return (
    <Stack.Navigator screenLayout={guarded} screenOptions={{ headerShown: false }}>
      <Stack.Screen name={first} getComponent={load} />
      {featureScreens()
        .filter(([name]) => name !== first)
        .map(([name, loadFeature]) => (
          <Stack.Screen key={name} name={name} getComponent={loadFeature} />
        ))}
    </Stack.Navigator>
  );
}
