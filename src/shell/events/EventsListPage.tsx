import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useMemo, useState } from 'react';
import { ActivityIndicator, FlatList, Pressable, StyleSheet, View } from 'react-native';

import { DateHelper } from '@/base/dates';
import { openWebLink } from '@/base/links';
import { useLanguage } from '@/base/texts';
import { SearchInput } from '@/components/fields/SearchInput';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import type { EventNotice } from '@/components/kit';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { goHome } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useAppSelector } from '@/state';

import { callEventList, events } from './events';

/** Titles are found in any case; everything else as it is typed, blanks included. */
export function searchFilterFunction(all: readonly EventNotice[], typed: string): readonly EventNotice[] {
  const wanted = typed.toUpperCase();
  return all.filter(
    ({ id, eventTitle, eventDetails, eventDate }) =>
      (eventTitle ?? '').toUpperCase().includes(wanted) ||
      [id, eventDetails, eventDate].some((value) => String(value ?? '').includes(typed)),
  );
}

export function EventsListPage() {
  const { t } = useLanguage();
  const user = useAppSelector(({ auth }) => auth.loginData);
  const known = events.use();
  const [typed, setTyped] = useState('');
  const [loading, setLoading] = useState(true);
  const shown = useMemo(() => searchFilterFunction(known ?? [], typed), [known, typed]);
  useBackQuestion();

  useFocusEffect(
    useCallback(() => {
      if (user) void callEventList(user).finally(() => setLoading(false));
    }, [user]),
  );

  const line = (label: string, value?: string | null) => (
    <AppText color="text" style={styles.line}>
      <AppText color="text" style={[styles.line, styles.label]} tx={label} />
      {` ${value ?? ''}`}
    </AppText>
  );
  return (
    <View style={styles.page}>
      <ScreenHeader title={t('Events List')} onBack={goHome} />
      <SearchInput value={typed} onChangeText={setTyped} style={styles.search} />
      <FlatList
        data={shown}
        keyExtractor={(_, place) => String(place)}
        contentContainerStyle={styles.list}
        ListEmptyComponent={loading ? <ActivityIndicator size="large" color={tone.main} /> : null}
        renderItem={({ item }) => (
          <Pressable
            onPress={() => void openWebLink(item.eventURL ?? '')}
            accessibilityRole="link"
            style={({ pressed }) => [styles.card, pressed && styles.pressed]}
          >
            {line(t('Event Title :'), item.eventTitle)}
            {line(t('Event Details :'), item.eventDetails)}
            {line(t('Event Date :'), DateHelper.formatToOnlyDate(item.eventDate))}
            {line(t('Link :'), item.eventURL)}
          </Pressable>
        )}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  search: { margin: space.xs },
  list: { gap: space.s, padding: space.xs, paddingBottom: space.l },
  card: {
    gap: space.xs,
    padding: space.m,
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
  pressed: { opacity: 0.75 },
  line: { lineHeight: undefined },
  label: { fontWeight: 'bold' },
});
