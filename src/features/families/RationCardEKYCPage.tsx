import { useCallback, useMemo, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { searchedFor } from '@/base/values';
import { AppButton } from '@/components/fields/AppButton';
import { AppTextField } from '@/components/fields/AppTextField';
import { Loader, useLoading } from '@/components/frames/Loader';
import { NoInternetModal } from '@/components/frames/NetworkModals';
import { SafeAreaCompact } from '@/components/frames/SafeAreaCompact';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { space, tone } from '@/components/theme/look';
import { CardRows } from '@/lists/CardRows';
import { useListSituation } from '@/lists/RecordList';
import type { Column, ListedRecord } from '@/lists/declaration';
import { goHome, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { useOnline } from '@/server/useOnline';

import { genderName, getRationcardByID, type Member, type RationCard } from './ekyc';

type Row = Member & ListedRecord;

const name = (whose: 'member' | 'father' | 'mother', title: string): Column<Row> => ({
  title,
  value: (member, { language }) =>
    (language === 'hi' && member[`${whose}_name_regional`]) || member[`${whose}_name_eng`],
});

const linesOf = (card?: RationCard): readonly Column<Row>[] => [
  { title: text('Ration card'), value: () => card?.rationCardID },
  name('member', text('Name')),
  name('father', text('Father Name')),
  name('mother', text('Mother Name')),
  { title: text('DOB'), value: 'year_of_birth' },
  { title: text('Gender'), value: ({ gender }) => genderName(gender) },
  { title: text('Mobile No.'), value: 'mobile_number' },
];

/** Finds the family on a ration card. A tap on one of its members begins her e-KYC. */
export function RationCardEKYCPage({ navigation }: ScreenProps<'RationCardEKYCPage'>) {
  const { t } = useLanguage();
  const at = useListSituation(false);
  const [loading, during] = useLoading();
  const [rationCardId, setRationCardId] = useState('');
  const [card, setCard] = useState<RationCard>();
  const lines = useMemo(() => linesOf(card), [card]);
  const isOffline = useOnline() === false;
  const [isTold, setTold] = useState(false);
  useBackQuestion();

  const search = async () => {
    const idNumber = searchedFor(rationCardId);
    if (!idNumber) return AppOkAlert(t('please enter ration card id'));
    // An open keyboard would leave no room for the members that are found.
    Keyboard.dismiss();
    const found = await during(() => getRationcardByID(idNumber));
    const isFound = typeof found !== 'string';
    // Another family's members must not stand under a number that was not found.
    setCard(isFound ? found : undefined);
    if (!isFound) AppOkAlert(found);
  };

  const open = useCallback(
    (formData: Member) => {
      const { family_id, rationCardID } = card ?? {};
      navigation.navigate('RationCardEKYCDetailPage', { formData, family_id, rationCardID });
    },
    [navigation, card],
  );

  return (
    <SafeAreaCompact style={styles.page}>
      <ScreenHeader title={t('E-KYC')} onBack={goHome} />
      <Datashow monthOnly />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.top}
        contentContainerStyle={styles.search}
      >
        <AppTextField
          title={t('Ration card id')}
          mandatory="*"
          placeHolder={t('Enter Ration Card ID')}
          value={rationCardId}
          onChangeText={setRationCardId}
          onSubmitEditing={search}
          keyboardType="numeric"
        />
        <AppButton title={t('Search')} icon="search" onPress={search} />
      </ScrollView>
      {card ? (
        <View style={styles.page}>
          <CardRows records={card.family} columns={lines} at={at} onPress={open} />
        </View>
      ) : null}
      <Loader loading={loading} />
      <NoInternetModal visible={isOffline && !isTold} onRequestClose={() => setTold(true)} />
    </SafeAreaCompact>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  top: { flexGrow: 0 },
  search: { padding: space.m, paddingTop: 0 },
});
