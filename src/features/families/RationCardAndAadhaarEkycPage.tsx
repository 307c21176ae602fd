import { useEffect, useState } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { IMAGE_KIND, KorvelImagePicker } from '@/components/attachments/profilePicker';
import { AppButton } from '@/components/fields/AppButton';
import { ChoiceField } from '@/components/fields/ChoiceField';
import { Loader, useLoading } from '@/components/frames/Loader';
import { SafeAreaCompact } from '@/components/frames/SafeAreaCompact';
import { Datashow } from '@/components/headers/Datashow';
import { ScreenHeader } from '@/components/headers/ScreenHeader';
import { labelOf, type PickItem } from '@/components/pickers/items';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import type { ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';
import { api, isOk, listOf } from '@/server/api';
import { pickList, usePickList } from '@/state/pickLists';

import { forgetPerson, genderCode, genderName, saveEkyc, verifiedPerson } from './ekyc';

const IMAGES_AND_PDF = 2;

/** The genders as the server has them now, or else as the phone has. */
function useGenders(): readonly PickItem[] {
  const stored = usePickList('gendersList');
  const [fetched, setFetched] = useState<readonly PickItem[]>([]);
  useEffect(() => {
    void api.master
      .getAllMastergenders({})
      .then((reply) => isOk(reply) && setFetched(pickList('gendersList', listOf(reply))));
  }, []);
  return fetched.length > 0 ? fetched : stored;
}

/** What the Aadhaar authority and the ration card say of a member, side by side, before both are sent. */
export function RationCardAndAadhaarEkycPage({
  navigation,
  route: { params },
}: ScreenProps<'RationCardAndAadhaarEkycPage'>) {
  const { language, t } = useLanguage();
  const [loading, during] = useLoading();
  const [person] = useState(verifiedPerson);
  useBackQuestion();
  useEffect(() => forgetPerson, []);
  const { formData: member, family_id } = params;
  const genders = useGenders().map((item) => ({ id: Number(item.id), label: labelOf(item, language) }));
  const [chosen, choose] = useState({
    aadhaar: genderCode(person?.Poi?.gender),
    ration: genderCode(member.gender),
  });
  const [file, setFile] = useState<{ uri: string; isImage: boolean }>();

  const inHindi = language === 'hi';
  const rows: readonly [title: string, aadhaar: unknown, rationCard: unknown][] = [
    [text('Name'), person?.Poi?.name, (inHindi && member.member_name_regional) || member.member_name_eng],
    [text('DOB'), person?.Poi?.dob, member.year_of_birth],
    [text('Gender'), genderName(person?.Poi?.gender), genderName(member.gender)],
    [text('Pin code'), person?.Poa?.pc, member.pincode],
    [text('Number'), person?.uid?.slice(-4).padStart(12, '•'), params.rationCardID],
    [text('Father Name'), '', (inHindi && member.father_name_regional) || member.father_name_eng],
    [text('Mother Name'), '', (inHindi && member.mother_name_regional) || member.mother_name_eng],
    [text('Mobile No.'), '', member.mobile_number],
  ];

  const save = async () => {
    if (!person) return;
    const { state, message } = await during(() => saveEkyc(person, member, family_id, chosen));
    AppOkAlert(message, state === 'sent' ? () => navigation.popTo('RationCardEKYCPage') : undefined);
  };

  return (
    <SafeAreaCompact style={styles.page}>
      <ScreenHeader title={t('E-KYC')} />
      <ScrollView contentContainerStyle={styles.content}>
        <Datashow monthOnly />
        {person?.Pht ? (
          <Image source={{ uri: `data:image/jpeg;base64,${person.Pht}` }} style={styles.photo} />
        ) : null}
        <View style={styles.table}>
          <Row cells={['', t('Aadhaar'), t('Ration card')]} isHead />
          {rows.map(([title, ...values]) => (
            <Row key={title} cells={[t(title), ...values]} />
          ))}
        </View>
        <View>
          <ChoiceField
            title={`${t('Gender')} (${t('Aadhaar')})`}
            items={genders}
            value={chosen.aadhaar}
            onChange={(aadhaar) => choose({ ...chosen, aadhaar })}
          />
          <ChoiceField
            title={`${t('Gender')} (${t('Ration card')})`}
            items={genders}
            value={chosen.ration}
            onChange={(ration) => choose({ ...chosen, ration })}
          />
        </View>
        <KorvelImagePicker
          buttonText={t('Choose a photo or file')}
          heading={t('Photo')}
          type={IMAGES_AND_PDF}
          setFileToUpload={(uri, _slot, kind) => setFile({ uri, isImage: kind === IMAGE_KIND })}
        />
        {file?.isImage ? <Image source={{ uri: file.uri }} style={styles.photo} alt={t('Photo')} /> : null}
        {file ? (
          <AppText
            preset="PARAGRAPH_2R_14"
            color="text"
            tx={[!file.isImage && t('A document is attached'), t('Only to compare: it is not sent.')]
              .filter(Boolean)
              .join('\n')}
          />
        ) : null}
        <AppButton title={t('Submit')} onPress={save} disabled={!person} />
      </ScrollView>
      <Loader loading={loading} />
    </SafeAreaCompact>
  );
}

function Row({ cells, isHead = false }: { cells: readonly unknown[]; isHead?: boolean }) {
  return (
    <View style={styles.row}>
      {cells.map((cell, place) => (
        <AppText
          key={place}
          preset={isHead || place === 0 ? 'HEADING_B_14' : 'PARAGRAPH_2R_14'}
          color="text"
          style={styles.cell}
          tx={String(cell || ' ')}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: tone.ground },
  content: { padding: space.m, paddingTop: 0, gap: space.m },
  photo: { width: 90, height: 120, alignSelf: 'center', borderRadius: radius.s },
  table: { padding: space.s, backgroundColor: tone.surface, borderRadius: radius.m },
  row: {
    flexDirection: 'row',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: tone.hairline,
  },
  cell: { flex: 1, padding: space.xs },
});
