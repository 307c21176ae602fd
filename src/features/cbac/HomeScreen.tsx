import { useMemo, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { Loader, useOneRequest } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { RecordList, useListSituation } from '@/lists/RecordList';
import type { RowAction } from '@/lists/RowTools';
import { TabBar } from '@/lists/TabBar';
import { followTaps } from '@/lists/taps';
import { useAsTheyStand } from '@/records/asTheyStand';
import { defineQuery, listFrom } from '@/records/queries';
import { useServerList, useServerQuery, type QueryAnswer } from '@/records/useServerQuery';
import { backToApproval, goToStart, openScreen, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api } from '@/server/api';
import { getApprovalStatusById } from '@/state/labels';
import type { ListItem } from '@/state/lists';

import { cbacChecklist, lastVisitOf, myApprovedFamilies, myRecords, type CbacRecord } from './cbac';
import { folderCards, folderTable, pendingTable, recordTable, screenedOf } from './lists';
import { cbacMode } from './modes';

const tabs = [{ title: text('CBAC Form (Family Folder)') }, { title: text('CBAC List') }] as const;

const formStatuses = defineQuery(() => listFrom<ListItem>(api.master.getAllFormApprovalStatus({})));

const none: readonly CbacRecord[] = [];
const waitingChecklists = { kind: cbacChecklist };

/** A worker's approved families and her checklists, or those of her checklists that wait for a decision. */
export function CBACFormFamilyListScreen({ route }: ScreenProps<'CBACFormFamilyListScreen'>) {
  useBackQuestion();
  const { approval = false, formData, isNotKorvel } = route.params ?? {};
  const [open, setOpen] = useState<(typeof tabs)[number]>(tabs[0]);
  const records = useServerQuery(!approval && myRecords());
  const [loading, once] = useOneRequest();
  const bar = approval ? null : <TabBar tabs={tabs} open={open} onOpen={setOpen} />;
  const given = useAsTheyStand(cbacMode, (approval && formData ? formData : none) as readonly CbacRecord[]);
  const handed = approval ? given : undefined;
  return (
    <>
      {approval || open === tabs[1] ? (
        <CBACAllList records={records} handed={handed} isNotKorvel={isNotKorvel} bar={bar} once={once} />
      ) : (
        <Folders records={records.answer} bar={bar} />
      )}
      {/* The loader stands outside the list, which is not drawn again while the form covers it. */}
      <Loader loading={loading} />
    </>
  );
}

function Folders({ records, bar }: { records?: readonly CbacRecord[]; bar: ReactNode }) {
  const { language, t } = useLanguage();
  const [asCards, setAsCards] = useState(false);
  const source = useServerList(myApprovedFamilies());
  // The server's names for the statuses. Until they come, the phone's own list names them.
  const statuses = useServerQuery(formStatuses()).answer;
  const families = source.records;
  const folders = useMemo(
    () =>
      families.map((family) => ({
        ...family,
        filled: records && screenedOf(records, family),
        statusName: statuses && getApprovalStatusById(family.statusId, statuses, language),
      })),
    [families, records, statuses, language],
  );
  const view = (title: string, isOn: boolean) => (
    <AppButton
      title={title}
      kind={isOn ? 'main' : 'quiet'}
      onPress={() => setAsCards(!asCards)}
      style={styles.view}
    />
  );
  return (
    <RecordList
      list={asCards ? folderCards : folderTable}
      source={{ ...source, records: folders }}
      onOpen={(formData) => openScreen('CBACHeadMemberListScreen', { formData, approval: false })}
      onBack={goToStart}
      hint={t('A family stands here once it is fully approved.')}
      emptyText={t('No family is fully approved yet.')}
    >
      {bar}
      <View style={styles.views}>
        {view(t('List View'), !asCards)}
        {view(t('Card View'), asCards)}
      </View>
    </RecordList>
  );
}

interface Props {
  records: QueryAnswer<readonly CbacRecord[]>;
  handed?: readonly CbacRecord[];
  isNotKorvel?: boolean;
  bar: ReactNode;
  /** Runs one request at a time, and covers the screen meanwhile. */
  once: ReturnType<typeof useOneRequest>[1];
}

function CBACAllList({ records: { answer = none, ...state }, handed, isNotKorvel, bar, once }: Props) {
  const approval = !!handed;
  const at = useListSituation(approval);

  const open = (memberData: CbacRecord, isEditCbac: boolean) =>
    openScreen('CBACEditPage', { memberData, approval, isNotKorvel, isEditCbac });
  const update = (record: CbacRecord) => followTaps(recordTable.taps, record, at, () => open(record, true));
  const follow = (record: CbacRecord) =>
    once(async () => open(await lastVisitOf(record).catch(() => record), false));
  const actions: RowAction<CbacRecord>[] = [
    { icon: 'edit', name: text('Update CBCA'), press: update },
    { icon: 'plus-circle', name: text('Follow-up'), show: () => !approval, press: follow, besides: true },
  ];
  return (
    <RecordList
      list={approval ? pendingTable : recordTable}
      onItsWay={waitingChecklists}
      source={{ ...state, records: answer }}
      handed={handed}
      onOpen={(record) => open(record, true)}
      actions={actions}
      onBack={approval ? backToApproval : goToStart}
    >
      {bar}
    </RecordList>
  );
}

const styles = StyleSheet.create({
  views: { flexDirection: 'row', padding: space.xs, gap: space.s },
  view: { flex: 1 },
});
