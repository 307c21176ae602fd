// The mothers' meetings as a table and as cards. The anaemia register shows them, too, under titles of its own.
import { useMemo, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { inLanguage, t, text, useLanguage } from '@/base/texts';
import { Facts } from '@/components/frames/Facts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { ReadingSheet } from '@/components/frames/ReadingSheet';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { CameBack } from '@/forms/CameBack';
import { RecordList, useListSituation, type RecordListProps } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { ButtonTable, fetchRecord, sayState, ownState, buttonTable } from '@/lists/buttonTables';
import { askToChange } from '@/lists/chain';
import type { ListDeclaration, ListSituation, Tap } from '@/lists/declaration';
import { followTaps } from '@/lists/taps';
import { firstWaitingFile } from '@/records/files';
import { isPhoneKey } from '@/records/needs';
import { defineQuery } from '@/records/queries';
import { dayOf } from '@/records/rows';
import { useServerQuery } from '@/records/useServerQuery';
import { goHome } from '@/routes';
import { api } from '@/server/api';
import { isConnectedToInternet } from '@/server/network';

import { maa } from './kinds';
import { registeredWomen, useNameLists } from './lookups';
import { isOtherPlace, photoOf, shareShown, withNames, type Meeting } from './meeting';

type Source = RecordListProps<Meeting>['source'];

const quarterName = (one: Meeting, at: ListSituation) =>
  inLanguage(at.language, one.quarterName, one.quarterNameHn);
const duration = (one: Meeting, at: ListSituation) => inLanguage(at.language, one.duration, one.durationHn);
const month = (one: Meeting, at: ListSituation) =>
  t(inLanguage(at.language, one.meetingMonth, one.meetingMonthHn));
const topicOf = ({ subject, subjectHn }: Meeting, language: string) =>
  (language === 'hi' ? subjectHn : subject) ?? '';

export const meetingTable = (title: string) =>
  buttonTable<Meeting>(title, [
    { title: text('Financial Year'), value: 'financialYear', width: 0.22 },
    {
      title: text('Quarter'),
      value: (one, at) => `${quarterName(one, at)}(${duration(one, at)})`,
      width: 0.38,
    },
    { title: text('Month'), value: month, width: 0.24 },
    { title: text('Program Date'), value: ({ programDateTime }) => dayOf(programDateTime), width: 0.26 },
  ]);

export const meetingCards = (title: string): ListDeclaration<Meeting> => ({
  title,
  look: 'cards',
  located: true,
  columns: [
    { title: text('Quarter Name'), value: quarterName },
    { title: text('Duration'), value: duration },
    { title: text('Subject'), value: (one, { language }) => topicOf(one, language) },
    { title: text('Meeting month'), value: month },
    { title: text('Approval Status'), value: ownState },
  ],
  taps: [...sayState, { open: 'edit' }],
});

export function useNamed(meetings: readonly Meeting[]): readonly Meeting[] {
  const lists = useNameLists();
  return useMemo(() => meetings.map((one) => withNames(one, lists)), [meetings, lists]);
}

const waitingPhoto = defineQuery((rowKey: number) => firstWaitingFile(maa, rowKey));

/** A meeting to read. `whole` adds the other place, the other participants and the photo. */
export function MeetingInfo({ meeting, whole = false }: { meeting: Meeting; whole?: boolean }) {
  const { t, language } = useLanguage();
  const registered = useServerQuery(registeredWomen(), { once: true }).answer;
  const waiting = useServerQuery(whole && meeting.rowKey && waitingPhoto(meeting.rowKey), {
    once: true,
  }).answer;
  const photo = whole ? (waiting ?? photoOf(meeting)?.uri) : undefined;
  const only = <Line,>(holds: boolean, line: Line) => (holds ? [line] : []);
  const counts = [
    [text('Total pregnant women attended'), meeting.totalMothersAttended],
    [text('Total number of lactating mothers'), meeting.pwLactatingAtt],
    [text('% of lactating mothers attended'), shareShown(meeting.pwLactatingPerc)],
    [text('Total number of Adolescent girls'), meeting.adlocentsGirls],
    [text('Total number of other participants'), meeting.others],
    [text('Total number of participants'), meeting.totalParticipants],
    ...only(whole, [text('Other Participants Attended'), meeting.otherParticipantAttended] as const),
    [text('Remarks'), meeting.remarks],
  ] as const;
  return (
    <>
      <Facts
        lines={[
          [text('Program Date'), dayOf(meeting.programDateTime)],
          [text('Meeting Place'), inLanguage(language, meeting.programPlace, meeting.programPlaceHn)],
          ...only(whole && isOtherPlace(meeting), [
            text('Other Meeting Place'),
            meeting.otherMeetingPlace,
          ] as const),
          [text('Topic of discussion'), topicOf(meeting, language)],
          [text('Total Pregnant Women Registered'), registered],
        ]}
      />
      <View>
        {counts.map(([label, value]) => (
          <View key={label} style={styles.line}>
            <AppText preset="PARAGRAPH_2R_14" color="text" style={styles.label} tx={t(label)} />
            <AppText preset="PARAGRAPH_2M_14" color="black" style={styles.value} tx={String(value ?? '')} />
          </View>
        ))}
      </View>
      {photo ? <Image source={{ uri: photo }} style={styles.photo} alt={t('Group photo')} /> : null}
    </>
  );
}

const editTaps: readonly Tap<Meeting>[] = [askToChange, { open: 'edit' }];

interface TableProps {
  list: ListDeclaration<Meeting>;
  source: Source;
  infoTitle: string;
  whole?: boolean;
  onEdit: (meeting: Meeting) => void;
  /** "Edit" only shows the meeting: there is nothing to ask about a change. */
  onlyReads?: boolean;
}

export function MeetingTable({ list, source, infoTitle, whole, onEdit, onlyReads }: TableProps) {
  const { t } = useLanguage();
  const at = useListSituation(false);
  const records = useNamed(source.records);
  const [viewed, setViewed] = useState<Meeting>();
  const close = () => setViewed(undefined);
  const actions: RowAction<Meeting>[] = [
    {
      icon: 'edit',
      name: text('Edit'),
      press: (meeting) => (onlyReads ? onEdit(meeting) : followTaps(editTaps, meeting, at, onEdit)),
    },
    { icon: 'eye', name: text('View'), press: setViewed },
  ];
  return (
    <>
      <ButtonTable list={list} source={{ ...source, records }} actions={actions} />
      {viewed ? (
        <ReadingSheet title={t(infoTitle)} onClose={close}>
          <CameBack record={viewed} />
          <MeetingInfo meeting={viewed} whole={whole} />
        </ReadingSheet>
      ) : null}
    </>
  );
}

interface CardsProps {
  list: ListDeclaration<Meeting>;
  source: Source;
  onOpen: (formData: Meeting, listItem: Meeting) => void;
  onAdd?: () => void;
}

/** The meeting behind a card, fetched from the server unless it waits on the phone or there is no network. */
async function newestOf(card: Meeting): Promise<Meeting | undefined> {
  const isOwn = card.sync_status === 0 || isPhoneKey(card.rowKey);
  if (isOwn || !(await isConnectedToInternet())) return card;
  return fetchRecord<Meeting>(api.user.getMaaItemById(card.id));
}

export function MeetingCards({ list, source, onOpen, onAdd }: CardsProps) {
  const { t } = useLanguage();
  const records = useNamed(source.records);
  const [loading, during] = useLoading();
  const open = async (card: Meeting) => {
    const meeting = await during(() => newestOf(card));
    if (meeting) onOpen(meeting, card);
  };
  return (
    <>
      <RecordList
        list={list}
        source={{ ...source, records }}
        onOpen={open}
        onAdd={onAdd}
        onBack={goHome}
        emptyText={t('No data available')}
      />
      <Loader loading={loading} />
    </>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    gap: space.m,
    paddingVertical: space.xs,
    borderTopWidth: 1,
    borderTopColor: tone.hairline,
  },
  label: { flex: 3 },
  value: { flex: 2 },
  photo: { width: 200, height: 200, alignSelf: 'center', borderRadius: radius.m },
});
