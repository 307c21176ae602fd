import { useEffect, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { t, text, useLanguage } from '@/base/texts';
import { SafeAreaCompact } from '@/components/frames/SafeAreaCompact';
import { AppText } from '@/components/theme/AppText';
import { radius, space, tone } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { RoleId } from '@/records/chain';
import { defineQuery } from '@/records/queries';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor, type Outcome } from '@/records/save';
import { openScreen, returnTo, type ScreenProps } from '@/routes';
import { api, dataOf, isOk } from '@/server/api';
import { useOnline } from '@/server/useOnline';
import { usePickList } from '@/state/pickLists';

import { none } from './fields';
import { urbanProfile } from './kinds';
import { profileOf } from './opening';
import { headed, type Profile } from './profile';
import { uploaded, urbanFiles } from './uploads';
import { startOfUrban, urbanForm } from './urbanForm';

const worker = {
  roleId: RoleId.KORVEL_URBAN,
  title: text('Urban Korvel'),
  list: 'UrbanKorvelListPage',
} as const;
const sathi = {
  roleId: RoleId.KORVEL_SATHI_URBAN,
  title: text('Urban Korvel Sathi'),
  list: 'UrbanKorvelSathiListPage',
} as const;
type Person = typeof worker | typeof sathi;

const getUrbanKorvelProfile = defineQuery((userCode: string) => profileOf(urbanProfile, userCode), {
  own: true,
});

/** The files that the server has of a profile. Without a network, the form asks for the required ones. */
const filesThere = defineQuery(
  async (userCode: string) => {
    const reply = await api.user.getProfileById(userCode);
    return (isOk(reply) && dataOf<Profile>(reply)?.mediaFileList) || [];
  },
  { own: true },
);

async function urbanKorvelCreation(
  values: Profile,
  editor: Editor,
  opened?: Listed<Profile>,
): Promise<Outcome> {
  const success = () =>
    opened ? t('User profile update successfully') : t('User profile created successfully');
  const outcome = await saveRecord({ ...urbanProfile, success }, values, opened, editor);
  return uploaded(urbanFiles, values, outcome).length > 0
    ? { ...outcome, message: t('All files uploaded successfully and user updated') }
    : outcome;
}

function UrbanForm({ person: { roleId, title, list }, opened }: { person: Person; opened?: Profile }) {
  const { t } = useLanguage();
  const isOffline = useOnline() === false;
  const isNew = !opened?.id;
  const form = useMemo(() => urbanForm({ roleId, isNew }), [roleId, isNew]);
  const financialYears = usePickList('financialYearsList');
  const years = useMemo(
    () => [none, ...financialYears.map(({ year }) => ({ id: Number(year), label: String(year) }))],
    [financialYears],
  );
  useReligionsNotice(isOffline);

  return (
    <RecordForm
      kind={urbanProfile}
      title={headed(title, opened)}
      form={form}
      params={{ formData: opened }}
      start={() => startOfUrban(roleId, opened)}
      given={{ years, opened }}
      button={text('Submit')}
      save={urbanKorvelCreation}
      onSaved={() => returnTo(list, { formId: 6, approval: false })}
    >
      {isOffline ? (
        <AppText
          preset="PARAGRAPH_1M_16"
          role="alert"
          style={styles.offline}
          tx={t('This form needs a network.')}
        />
      ) : null}
    </RecordForm>
  );
}

function useReligionsNotice(isOffline: boolean): void {
  const isMissing = usePickList('religionsList').length === 0 && isOffline;
  useEffect(() => {
    if (isMissing)
      AppOkAlert(t('Religions List Masters Not downloaded.'), () =>
        openScreen('AllMastersDownloadContainer'),
      );
  }, [isMissing]);
}

interface Props {
  person: Person;
  userCode?: string;
  /** A profile that waits on the phone. */
  waiting?: Profile;
}

const UrbanProfile = ({ person, userCode, waiting }: Props) => (
  <SafeAreaCompact>
    {userCode !== undefined ? (
      <WhenAnswered query={getUrbanKorvelProfile(userCode)} title={person.title}>
        {(opened) => <UrbanForm person={person} opened={opened} />}
      </WhenAnswered>
    ) : waiting?.id && waiting.userCode ? (
      <WhenAnswered query={filesThere(waiting.userCode)} title={person.title}>
        {(mediaFileList) => <UrbanForm person={person} opened={{ ...waiting, mediaFileList }} />}
      </WhenAnswered>
    ) : (
      <UrbanForm person={person} opened={waiting} />
    )}
  </SafeAreaCompact>
);

export const UrbanKorvelScreen = ({ route: { params } }: ScreenProps<'UrbanKorvelScreen'>) => (
  <UrbanProfile person={worker} waiting={params?.formData as Profile | undefined} />
);
export const UrbanKorvelSathiPage = ({ route: { params } }: ScreenProps<'UrbanKorvelSathiPage'>) => (
  <UrbanProfile person={sathi} waiting={params?.formData as Profile | undefined} />
);

export const UrbanKorvelEditPage = ({ route }: ScreenProps<'UrbanKorvelEditPage'>) => (
  <UrbanProfile person={worker} userCode={route.params.item} />
);
export const UrbanKorvelSathiEditPage = ({ route }: ScreenProps<'UrbanKorvelSathiEditPage'>) => (
  <UrbanProfile person={sathi} userCode={route.params.item} />
);

export const UrbanKorvelApprovalPage = ({ route }: ScreenProps<'UrbanKorvelApprovalPage'>) => (
  <SafeAreaCompact>
    <AppText color="text" tx={route.name} />
  </SafeAreaCompact>
);

const styles = StyleSheet.create({
  offline: {
    padding: space.m,
    color: tone.waiting,
    backgroundColor: tone.waitingSoft,
    borderRadius: radius.m,
  },
});
