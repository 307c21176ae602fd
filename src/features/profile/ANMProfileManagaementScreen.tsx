import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';

import { t, text } from '@/base/texts';
import { RecordForm } from '@/forms/RecordForm';
import { WhenAnswered } from '@/forms/waiting';
import { useActing } from '@/records/acting';
import { isOfBlock, isWorker } from '@/records/chain';
import { listRecords } from '@/records/lists';
import type { Listed } from '@/records/rows';
import { saveRecord, type Editor, type Outcome } from '@/records/save';
import { goHome, type ScreenProps } from '@/routes';
import { useBackQuestion } from '@/routes/useBackQuestion';

import { anmForm, startOfAnm } from './anmForm';
import { anmProfile } from './kinds';
import { profileFor } from './opening';
import { headed, type Profile } from './profile';

const title = text('ANM Profile Management');

export function ANMProfileManagaementScreen({ route }: ScreenProps<'ANMProfileManagaementScreen'>) {
  const handed = route.params?.formData as Profile | null | undefined;
  return handed ? <AnmProfile screenKey={route.key} handed={handed} /> : <AnmForm />;
}

/** An ANM's profile; without `handed`, the signed-in ANM's own. */
export const AnmProfile = ({ screenKey, handed }: { screenKey: string; handed?: Profile | null }) => (
  <WhenAnswered query={profileFor(screenKey, anmProfile, handed)} title={title}>
    {(opened) => <AnmForm opened={opened} />}
  </WhenAnswered>
);

/** The new ANM with this Aadhaar number who waits on the phone: there is never more than one. */
const waitingWith = async ({ aadharNo }: Profile) =>
  (await listRecords(anmProfile)).find(
    (one) => one.sync_status === 0 && !one.id && String(one.aadharNo) === String(aadharNo),
  );

function AnmForm({ opened: first }: { opened?: Profile }) {
  const navigation = useNavigation();
  const role = useActing().user?.roleId ?? 0;
  // After a new profile was kept on the phone, the form stays, on that row.
  const [{ opened, round }, setShown] = useState({ opened: first, round: 0 });
  const kept = useRef<Profile>(undefined);
  useBackQuestion();

  const leave = () => (navigation.canGoBack() ? navigation.goBack() : goHome());
  const save = async (values: Profile, editor: Editor, row?: Listed<Profile>): Promise<Outcome> => {
    if (isOfBlock(role)) return { state: 'refused', message: t('A new ANM is entered by the Korvel Sathi.') };
    const outcome = await saveRecord(anmProfile, values, row ?? (await waitingWith(values)), editor);
    kept.current = outcome.state === 'kept' && !first ? await waitingWith(values) : undefined;
    return outcome;
  };

  return (
    <RecordForm
      key={round}
      kind={anmProfile}
      title={headed(title, opened)}
      form={anmForm}
      params={{ formData: opened, approval: isOfBlock(role), iSApprovalList: isWorker(role) }}
      start={startOfAnm}
      given={opened}
      button={text('Submit')}
      save={save}
      decides={!isOfBlock(role) && !!opened?.id && opened.sync_status !== 0 && 'changes'}
      onSaved={() => (kept.current ? setShown({ opened: kept.current, round: round + 1 }) : leave())}
      onDecided={leave}
    />
  );
}
