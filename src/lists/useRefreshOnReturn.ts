import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';

/** Loads a list again when its screen is back in front. */
export function useRefreshOnReturn(refresh: () => void): void {
  const navigation = useNavigation();
  useEffect(() => {
    let wasAway = false;
    const stops = [
      navigation.addListener('blur', () => (wasAway = true)),
      navigation.addListener('focus', () => wasAway && refresh()),
    ];
    return () => stops.forEach((stop) => stop());
  }, [navigation, refresh]);
}
