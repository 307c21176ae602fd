import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useLanguage } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { RecordList } from '@/lists/RecordList';
import type { OnItsWay } from '@/lists/useWaitingRows';
import { isRejected } from '@/records/chain';
import { useServerList } from '@/records/useServerQuery';
import { backToApproval, goHome, openScreen, returnTo, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import {
  adultsOf,
  cbacChecklist,
  isChecklistOf,
  lastVisitTo,
  myFamilies,
  withIdentity,
  type CbacMember,
  type CbacRecord,
  type Person,
} from './cbac';
import { CBAC_EMPTY, CBAC_HOME, CBAC_TILE } from './formIds';
import { familyCards, isOfFamily, memberTable } from './lists';

/** A person has one first checklist: while that waits, she leads to it, in the list of her people alone. */
const firstChecklists = (isOfList: (record: CbacRecord) => boolean): OnItsWay<Person> => ({
  kind: cbacChecklist,
  keep: (record) => !record.id && !record.isFollowup && isOfList(record),
  isOf: isChecklistOf,
});

/** The members of one family who are old enough to be screened. */
export function CBACHeadMemberListScreen({ route }: ScreenProps<'CBACHeadMemberListScreen'>) {
  useBackQuestion();
  const { t } = useLanguage();
  const { formData: family, approval = false, isNotKorvel } = route.params;
  const source = useServerList(family.familyMbrIdInt && adultsOf(family.familyMbrIdInt));
  const onItsWay = useMemo(() => firstChecklists((record) => isOfFamily(record, family)), [family]);
  const [loading, during] = useLoading();
  const open = (member: CbacMember) =>
    void during(async () => {
      const visit = approval ? undefined : await lastVisitTo(member, source.records);
      if (visit) {
        const isEditCbac = isRejected(visit);
        return openScreen('CBACEditPage', { memberData: visit, approval, isNotKorvel, isEditCbac });
      }
      const cbacfamilyformData = await withIdentity(member);
      openScreen('CBACRegistrationPage', { formId: CBAC_TILE, cbacfamilyformData, approval });
    });
  const line = (label: string, value: string | number | null | undefined) => (
    <AppText preset="PARAGRAPH_2M_14" color="text" tx={`${label}: ${value ?? ''}`} />
  );
  const back = () => returnTo('CBACFormFamilyListScreen', { formId: CBAC_HOME, isNotKorvel });
  return (
    <>
      <RecordList
        list={memberTable}
        source={source}
        onItsWay={onItsWay}
        onOpen={open}
        onBack={approval ? backToApproval : back}
        emptyText={t('Nobody in this family is 30 years or older.')}
      >
        <View style={styles.summary}>
          <View style={styles.left}>
            {line(t('Family ID'), family.familyMbrIdInt)}
            {line(t('Head of the Family'), family.name)}
            {line(t('CBAC Beneficiary'), family.name)}
          </View>
          <View>
            {line(t('Total Member'), family.totalMbrCounts)}
            {line(`30+ ${t('Member')}`, source.records.length)}
          </View>
        </View>
      </RecordList>
      <Loader loading={loading} />
    </>
  );
}

/** All families of the signed-in user as cards, each of which opens the plain checklist page. */
export function CBACFormListScreen({ route }: ScreenProps<'CBACFormListScreen'>) {
  useBackQuestion();
  const { formId, approval = false, isNotKorvel } = route.params ?? {};
  const source = useServerList(formId !== CBAC_EMPTY && myFamilies());
  const families = source.records;
  const onItsWay = useMemo(
    () => firstChecklists((record) => families.some((one) => isChecklistOf(record, one))),
    [families],
  );
  return (
    <RecordList
      list={familyCards}
      source={source}
      onItsWay={onItsWay}
      onOpen={(cbacfamilyformData) => openScreen('CBACRegistrationPage', { cbacfamilyformData, approval })}
      onOpenByArrow={(formData) => openScreen('CBACRegistrationPage', { formData, approval, isNotKorvel })}
      onBack={goHome}
    />
  );
}

const styles = StyleSheet.create({
  summary: {
    flexDirection: 'row',
    margin: space.xs,
    padding: space.s,
    gap: space.m,
    backgroundColor: tone.surface,
    borderRadius: radius.m,
  },
  left: { flex: 1 },
});
