// The older screen of a worker's own profile: she reads it, and can send it again as it is.
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { text, useLanguage } from '@/base/texts';
import { KorvelImagePicker } from '@/components/attachments/profilePicker';
import { AppButton } from '@/components/fields/AppButton';
import { space } from '@/components/theme/look';
import { FormField } from '@/forms/FormField';
import { RecordForm } from '@/forms/RecordForm';
import type { Field, FormDeclaration, Items, ValueField } from '@/forms/declaration';
import { worded } from '@/forms/options';
import { WhenAnswered } from '@/forms/waiting';
import { useActing } from '@/records/acting';
import type { ScreenProps } from '@/routes';
import { store } from '@/state';

import { storedClusters } from './anmForm';
import {
  CERT_RESULT,
  field,
  pages,
  trainingLabels,
  trainingNames,
  yearField,
  type SharedName,
} from './fields';
import { korvelProfile, olderProfile } from './kinds';
import { profileFor } from './opening';
import { headed, yesOrNo, type PlaceRow, type Profile } from './profile';
import { primaryOf } from './requests';

type One = ValueField<Profile, unknown>;

const lock = () => true;
const locked = (name: SharedName, own?: Partial<One>) => field<unknown>(name, { lock, rules: [], ...own });
const words = (name: string, label: string): One => ({ kind: 'text', name, label, placeholder: label, lock });
const choice = (name: string, label: string, items: Items<Profile, unknown>, placeholder: string): One => ({
  kind: 'choice',
  name,
  label,
  items,
  placeholder,
  lock,
});

const years = () =>
  store.getState().master.financialYearsList.map(({ id, year }) => ({ id: Number(id), label: String(year) }));
const year = (name: string, label: string): One => ({
  ...yearField<Profile, unknown>(name, label, years),
  lock,
});

/** Shows a stored "Yes" like true, without changing it. */
const answer = (name: SharedName): One => ({
  kind: 'shown',
  name,
  label: field<unknown>(name).label,
  reads: ({ values }) =>
    ({ true: text('Yes'), false: text('No'), null: '' })[`${yesOrNo(values[name])}` as const],
});

const otherTraining: One[] = [
  words('topic_training', text('Topic of Training')),
  {
    kind: 'options',
    name: 'residential',
    label: text('Mode of Training'),
    items: [
      worded('Residental', text('Residental')),
      worded('Non Residential', text('Non Residental')),
      worded('Virtual', text('Virtual')),
    ],
  },
  year('cphc_training_training_year', text('Year of Training')),
];

/** Each press adds one more copy of the same three fields. The copies go when the section closes; the values stay. */
function AddOtherTraining() {
  const { t } = useLanguage();
  const [count, setCount] = useState(0);
  return (
    <View style={styles.others}>
      <AppButton title={t('Add Other Training')} kind="quiet" onPress={() => setCount(count + 1)} />
      {Array.from({ length: count }, (_, copy) => (
        <View key={copy}>
          {otherTraining.map((one) => (
            <FormField key={one.name} field={one} />
          ))}
        </View>
      ))}
    </View>
  );
}

const contacts = [
  ['awwSevikaName', 'awwSevikaMob', text('Anganwadi worker')],
  ['vhsncName', 'vhsncMob', text('VHSNC president')],
  ['ksName', 'ksMob', text('Korvel Sathi')],
  ['rbttName', 'rbttMob', text('Rural block trainer')],
  ['ubttName', 'ubttMob', text('Urban block trainer')],
  ['fpBttName', 'fpBttMob', text('Family planning block trainer')],
  ['rkskBttName', 'rkskBttMobile', text('RKSK block trainer')],
  ['sttName', 'sttMob', text('State trainer')],
  ['moicName', 'moicMob', text('Medical officer in charge')],
  ['anmName', 'anmMobile', text('ANM')],
  ['dpcName', 'dpcMob', text('District programme coordinator')],
] as const;

const personal: SharedName[] = [
  ...(['name', 'mobile', 'familyMob', 'dob', 'doj', 'fatherName', 'motherName', 'maritalStatusId'] as const),
  ...(['religionId', 'casteId', 'isDisability', 'disabilityTypeId'] as const),
];

const olderForm: FormDeclaration<Profile, unknown> = {
  name: 'olderProfile',
  pagesAs: 'sections',
  fields: [
    pages.personal,
    ...personal.map((name) => locked(name)),

    pages.working,
    words('korvelCode', text('Korvel Code')),
    choice('districtId', text('Name of the District'), 'districtsList', text('Select District')),
    choice('blockId', text('Block Type'), 'blocksList', text('Select Block')),
    choice('clusterId', text('Cluster'), () => storedClusters(), text('Select Cluster')),
    words('health_Sub_centre', text('Health Sub Centre')),
    choice('gpId', text('Gram Panchayat'), 'gpsList', text('Select Gram Panchayat')),
    choice('villageId', text('Village'), 'villagesList', text('Select Village')),
    words('tola', text('Tola')),
    words('anganwadi_code', text('Anganwadi code')),
    words('anganwadi_centre_name', text('Anganwadi Centre Name')),

    pages.support,
    ...contacts.map(([name, mobile, label]): Field<Profile, unknown> => ({
      kind: 'shown',
      name,
      label,
      reads: ({ values }) => [values[name], values[mobile]].filter(Boolean).join(', '),
    })),

    pages.qualification,
    locked('edLevelId'),

    pages.training,
    ...trainingNames.map((name) => year(name, trainingLabels[name])),
    year('ashaCertResult', CERT_RESULT),
    { kind: 'own', part: AddOtherTraining },

    pages.kits,
    ...(['drugKit', 'hbncKit', 'hbycKit', 'cycle'] as const).map(answer),

    pages.social,
    locked('aadharNo'),
    locked('abha'),
    locked('pmjjBy'),
    words('pmsBy', text('Pradhan Mantri Suraksha Bima Yojna (PMSBY) Policy Number Policy Number')),
    locked('eprn'),

    pages.goldenCard,
    locked('goldenCardCreated'),
    locked('goldenCardNo', { placeholder: text('Golden Card Count') }),
  ],
};

/** The whole profile, and beside it the keys under which this screen shows her one village. */
function startOfOlder(profile: Profile = {}): Profile {
  const village: PlaceRow = primaryOf(profile) ?? {};
  return {
    korvelCode: profile.userCode ?? '',
    health_Sub_centre: village.hscHwcName ?? profile.hscHwcName ?? '',
    villageId: village.villageId ?? '',
    tola: village.tolaName ?? profile.tolaName ?? '',
    anganwadi_code: village.anganwadiCode ?? '',
    anganwadi_centre_name: village.anganwadiCenterName ?? '',
    topic_training: '',
    residential: '',
    cphc_training_training_year: '',
    ...profile,
    goldenCardCreated: yesOrNo(profile.goldenCardCreated),
  };
}

export function Korvelprofile(props: ScreenProps<'Korvelprofile'>) {
  const { key, params } = props.route;
  const handed = params?.formData?.value as Profile | undefined;
  if (handed) return <KorvelProfileContainer {...props} profile={handed} />;
  // The profile is fetched anew: that of her sign-in would undo every change since.
  return (
    <WhenAnswered query={profileFor(key, korvelProfile)} title={text('Korvel Profile')}>
      {(profile) => <KorvelProfileContainer {...props} profile={profile} />}
    </WhenAnswered>
  );
}

function KorvelProfileContainer({
  navigation,
  profile,
}: ScreenProps<'Korvelprofile'> & { profile: Profile }) {
  const { t } = useLanguage();
  const { user } = useActing();
  const [picture, setPicture] = useState((user?.pic ?? user?.picUrl) as string | null | undefined);
  return (
    <RecordForm
      kind={olderProfile}
      title={headed(text('Korvel Profile'), profile)}
      form={olderForm}
      params={{ formData: profile }}
      start={startOfOlder}
      given={undefined}
      button={text('Submit')}
      onSaved={() => navigation.goBack()}
    >
      <KorvelImagePicker
        isProfile
        heading={t('Please Upload Your Recent Photo')}
        buttonText={t('Upload')}
        type={0}
        roleId={user?.roleId}
        imageSource={picture}
        setFileToUpload={(address) => setPicture(address)}
      />
    </RecordForm>
  );
}

const styles = StyleSheet.create({ others: { width: '100%', marginTop: space.m, gap: space.m } });
