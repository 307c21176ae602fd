import { t, text } from '@/base/texts';
import { showToast } from '@/base/toast';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { useActing } from '@/records/acting';
import { isKorvelSathi, isOfBlock, RoleId } from '@/records/chain';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor, type Outcome } from '@/records/save';
import { goHome, returnToPeople, type ScreenProps } from '@/routes';

import { AnmProfile } from './ANMProfileManagaementScreen';
import { StoredFileLinks } from './StoredFileLinks';
import { korvelProfile } from './kinds';
import { profileFor } from './opening';
import { headed, type Profile } from './profile';
import { givenOf, othersForm, ownForm, startOfProfile } from './ruralForm';
import { ruralFiles, uploaded } from './uploads';
import { lacking, placesOfMoved } from './villages';

type Props = ScreenProps<'KorvelProfileManagementPage' | 'KorvelViewProfileScreen'>;

const title = text('Korvel Management Profile');
const toList = { formId: 6, approval: false };

/** Her own profile, a new worker's, or that of somebody whom she supervises, to correct and to decide on. */
export function KorvelProfileManagementPage(props: Props) {
  const { key, params } = props.route;
  const formData = params.formData as Profile | null | undefined;
  const isAnm = useActing().user?.roleId === RoleId.ANM;
  if (isAnm && params.isForView) return <AnmProfile screenKey={key} handed={formData} />;
  if (!formData && !params.isForView) return <ProfileForm {...props} />;
  return (
    <WhenAnswered query={profileFor(key, korvelProfile, formData)} title={title}>
      {(opened) => <ProfileForm {...props} opened={opened} />}
    </WhenAnswered>
  );
}

/**
 * Where she has taken every village out, the stored ones stay. She is told what the rows lack. Another primary village
 * brings the places around it.
 */
function withVillages(values: Profile, opened: Profile | undefined): Profile {
  const rows = values.villageList ?? [];
  const gaps = lacking(rows);
  if (gaps.length > 0) showToast(gaps.map((gap) => t(gap)).join('\n'));
  const villageList = rows.length > 0 ? rows : (opened?.villageList ?? []);
  return { ...values, villageList, ...placesOfMoved({ ...values, villageList }, opened) };
}

async function saveProfile(values: Profile, editor: Editor, opened?: Listed<Profile>): Promise<Outcome> {
  const outcome = await saveRecord(korvelProfile, withVillages(values, opened), opened, editor);
  const last = uploaded(ruralFiles, values, outcome).pop();
  if (!last) return outcome;
  const said = last === 'photo' ? t('Photo Uploaded Successfully') : t('File Uploaded');
  return { ...outcome, message: `${outcome.message}\n${said} ${t('And user updated')}` };
}

function ProfileForm({ route, navigation, opened }: Props & { opened?: Profile }) {
  const role = useActing().user?.roleId;
  const isViewScreen = route.name === 'KorvelViewProfileScreen';
  const given = givenOf(opened, isViewScreen);
  const { whose, profileRole } = given;

  const onSaved = ({ state }: Outcome) => {
    if (state === 'kept' && navigation.canGoBack()) navigation.goBack();
    else if (isKorvelSathi(role)) returnToPeople('KorvelListPage', toList);
    else if (isOfBlock(role)) returnToPeople('KorvelSathiListPage', toList);
    else goHome();
  };
  const onBack = () => {
    if (whose === 'own') goHome();
    else
      returnToPeople(
        isOfBlock(role) && whose === 'supervised' ? 'KorvelSathiListPage' : 'KorvelListPage',
        toList,
      );
  };
  const onlyDecides =
    profileRole === RoleId.KORVEL_RURAL && (role === RoleId.BAF || (isViewScreen && role === RoleId.UCF));

  return (
    <RecordForm
      kind={korvelProfile}
      title={headed(title, opened)}
      form={whose === 'own' ? ownForm : othersForm}
      params={{ formData: opened }}
      start={startOfProfile}
      given={given}
      button={text('Submit')}
      save={saveProfile}
      // A correction that still waits would be sent after the decision, and undo it.
      decides={whose === 'supervised' && opened?.sync_status !== 0 && (onlyDecides ? 'unchecked' : 'changes')}
      decision={{ saveFirst: () => !onlyDecides }}
      beforeDecision={(values) => withVillages(values, opened)}
      onSaved={onSaved}
      onBack={onBack}
    >
      {isViewScreen && opened ? <StoredFileLinks profile={opened} /> : null}
    </RecordForm>
  );
}
