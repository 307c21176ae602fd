import { useNavigationState } from '@react-navigation/native';
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, Pressable, StyleSheet, View } from 'react-native';

import { toDate } from '@/base/dates';
import { t, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { Sheet } from '@/components/frames/Sheet';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { AppText } from '@/components/theme/AppText';
import { IconButton } from '@/components/theme/IconButton';
import { radius, space, tone } from '@/components/theme/look';
import { rfv } from '@/components/theme/sizing';
import { kinds } from '@/features/kinds';
import { RecordMode } from '@/features/modes';
import { acting } from '@/records/acting';
import { defineQuery } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useAppSelector } from '@/state';

import {
  bodyOf,
  deletetheNotification,
  entriesOf,
  fetchHistory,
  handleNotificationPress,
  notificationKey,
  notifications,
  type BellEntry,
} from './history';
import { newsOf, verdictOf, type News } from './news';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** How long ago something happened; after a day, when. */
export function formatTimestamp(createdOn: BellEntry['createdOn'], language: 'hi' | 'en'): string {
  const date = toDate(createdOn);
  if (!date) return '';
  // Where the server's clock is ahead of the phone's, a new notification would lie in the future.
  const count = Math.max(0, Math.floor((Date.now() - date.getTime()) / 1000));
  if (count < MINUTE) return t('{{count}} seconds ago', { count });
  if (count < HOUR) return t('{{count}} minutes ago', { count: Math.floor(count / MINUTE) });
  if (count < DAY) return t('{{count}} hours ago', { count: Math.floor(count / HOUR) });
  return date.toLocaleString(language === 'hi' ? 'hi-IN-u-nu-latn' : 'en-US', {
    year: 'numeric',
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  });
}

/** What a notification is about, as the app calls that kind of record. */
function subjectOf({ modeId, modeName }: BellEntry): string {
  const kind = kinds.find(({ mode }) => mode?.modeId === modeId);
  if (kind) return t(kind.title);
  // Her own profile is none of the records that the phone lists.
  return modeId === RecordMode.korvelSathiProfile.modeId ? t('Korvel Sathi Profile') : (modeName ?? '');
}

type CardProps = { one: BellEntry; news?: News; onMenu: (one: BellEntry) => void };

const Card = memo(function Card({ one, news, onMenu }: CardProps) {
  const { t, language } = useLanguage();
  const levels = useAppSelector(({ master }) => master.serviceApprovalsList);
  const lines = [
    [verdictOf(one, levels, language), news?.who].filter(Boolean).join(' · '),
    news?.reason && `${t('Reject Reason')}: ${news.reason}`,
    ...(news?.cameBack ?? []),
    // It names the record in English: where the phone knows that, its own words say more.
    !news?.who && bodyOf(one),
  ];
  const isNew = one.isRead !== true;
  return (
    <View style={[styles.card, one.read === true && styles.read]}>
      <Pressable
        onPress={() => void handleNotificationPress(one)}
        accessibilityRole="button"
        style={styles.words}
      >
        <View style={styles.head}>
          {isNew ? <View style={styles.dot} /> : null}
          <AppText color="text" style={styles.name} tx={subjectOf(one)} />
        </View>
        <AppText color="text" style={styles.body} tx={lines.filter(Boolean).join('\n')} />
        <AppText style={styles.time} tx={formatTimestamp(one.createdOn, language)} />
      </Pressable>
      <IconButton icon="more-vertical" name={t('Menu')} onPress={() => onMenu(one)} />
    </View>
  );
});

const none: readonly News[] = [];

/**
 * What the phone can say of each entry: at once from what it holds, and again when the lists have come. They are
 * requested once the newest entries are here.
 */
function useNews(entries: readonly BellEntry[], areNewest: boolean): readonly News[] {
  const levels = useAppSelector(({ master }) => master.serviceApprovalsList);
  const [known, setKnown] = useState({ entries, news: none });
  const heard = useRef<{ keys: readonly string[]; at: number }>({ keys: [], at: 0 });
  useEffect(() => {
    let open = true;
    const keys = entries.map(notificationKey);
    // Where she has only read or removed one, the lists that have come still hold.
    const isNew = keys.some((key) => !heard.current.keys.includes(key));
    if (isNew || !areNewest) heard.current = { keys, at: Date.now() };
    const { at } = heard.current;
    const look = async (fresh: boolean) => {
      const news = await newsOf(entries, levels, fresh, at);
      if (open) setKnown({ entries, news });
    };
    look(false)
      .then(() => (areNewest ? look(true) : undefined))
      .catch(console.warn);
    return () => {
      open = false;
    };
  }, [entries, levels, areNewest]);
  return known.entries === entries ? known.news : none;
}

const newest = defineQuery(
  async () => {
    const { user } = acting();
    const problem = user && (await fetchHistory(user));
    if (problem) throw new Error(problem);
    return true;
  },
  { own: true },
);

/** The user's notifications, the unread ones with a red dot. */
export function PushNotification() {
  const { t } = useLanguage();
  const history = notifications.use();
  const entries = useMemo(() => entriesOf(history), [history]);
  const { answer: hasCome, loading, problem, refresh } = useServerQuery(newest());
  const news = useNews(entries, !loading);
  const [menuOf, setMenuOf] = useState<BellEntry>();
  // Opened by its bell, the page lies over what she was doing.
  const liesOver = useNavigationState(({ type, index }) => type === 'stack' && index > 0);
  useBackQuestion(!liesOver);

  const remove = () => {
    setMenuOf(undefined);
    if (menuOf) void deletetheNotification(menuOf);
  };

  return (
    <View style={styles.page}>
      <ScreenHeader title={t('Push Notifications')} withoutLanguage />
      {problem || (!hasCome && entries.length === 0) ? (
        <AnswerLine problem={problem} onRetry={refresh} />
      ) : null}
      <FlatList
        data={entries}
        keyExtractor={notificationKey}
        contentContainerStyle={styles.list}
        extraData={news}
        ListEmptyComponent={
          hasCome && !problem ? (
            <AppText
              color="text"
              preset="PARAGRAPH_1M_16"
              style={styles.none}
              tx={t('You have no notifications.')}
            />
          ) : null
        }
        renderItem={({ item, index }) => <Card one={item} news={news[index]} onMenu={setMenuOf} />}
      />
      {menuOf ? (
        <Sheet title={subjectOf(menuOf)} onClose={() => setMenuOf(undefined)}>
          <AppButton
            title={t('Remove this Notification')}
            kind="wrong"
            icon="trash-2"
            onPress={remove}
            style={styles.remove}
          />
        </Sheet>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  list: { gap: space.s, padding: space.m, paddingBottom: space.l },
  none: { padding: space.l, textAlign: 'center' },
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    backgroundColor: tone.surface,
    borderWidth: 1,
    borderColor: tone.hairline,
    borderRadius: radius.m,
  },
  read: { backgroundColor: tone.ground },
  words: { flex: 1, gap: space.xs, padding: space.m },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  dot: { width: 10, height: 10, backgroundColor: '#C4122F', borderRadius: radius.round },
  name: { flexShrink: 1, fontSize: rfv(17), fontWeight: 'bold' },
  body: { fontSize: rfv(16) },
  time: { alignSelf: 'flex-end', color: tone.inkSoft, fontSize: rfv(13) },
  remove: { margin: space.l },
});
