import { useMemo, useRef, useState, type ComponentProps } from 'react';
import { StyleSheet } from 'react-native';

import { AppOkAlert } from '@/base/alerts';
import { text, useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { AnswerLine } from '@/components/frames/AnswerLine';
import { sameId } from '@/components/pickers/items';
import { space } from '@/components/theme/look';
import { RecordForm } from '@/forms/RecordForm';
import { useFormHand } from '@/forms/useFormHand';
import { findOut } from '@/records/lookAgain';
import { useServerQuery } from '@/records/useServerQuery';
import { backToApproval, goHome, resetTo, returnTo, type ScreenProps } from '@/routes';
import { useStillHere } from '@/routes/useStillHere';
import { fieldsOf, isOk, isUnanswered, messageOf, withWords } from '@/server/api';

import {
  canForward,
  categoriesOf,
  categoryItem,
  forwardToState,
  grievance,
  isResolved,
  startOfGrievance,
  startOfOpened,
  wasForwarded,
  type Grievance,
} from './grievance';
import { grievanceForm, type Given } from './grievanceForm';

const navigateToGrievanceListScreen = (isRaised = false) =>
  resetTo('GrievenceFormListScreen', { formId: 20, isRaised });

type Props = Omit<Given, 'categories'> &
  Pick<
    ComponentProps<typeof RecordForm<Grievance, Given>>,
    'kind' | 'start' | 'button' | 'footer' | 'onBack'
  >;

function GrievanceForm({ opened, takesFile, ...passed }: Props) {
  const { answer, problem, refresh } = useServerQuery(categoriesOf(), { remembered: true });
  // The category of an opened grievance keeps its name, also where the server no longer offers it.
  const categories = useMemo(() => {
    const own = opened?.grvnCategoryId;
    const offered = answer ?? [];
    return own && !offered.some(({ id }) => sameId(id, own))
      ? [categoryItem(own, opened), ...offered]
      : offered;
  }, [answer, opened]);
  return (
    <RecordForm
      {...passed}
      title={text('Raise a Grievance')}
      form={grievanceForm}
      params={{ formData: opened }}
      given={{ categories, opened, takesFile }}
      isFinal={(one) => !isResolved(one) && one.sync_status !== 0}
      onSaved={() => navigateToGrievanceListScreen(!opened)}
    >
      {problem || !answer ? <AnswerLine problem={problem} onRetry={refresh} /> : null}
    </RecordForm>
  );
}

/** A new grievance, or one that still waits on the phone. */
export const GrivenceFormScreen = ({ route: { params } }: ScreenProps<'GrivenceFormScreen'>) => (
  <GrievanceForm
    kind={grievance}
    opened={params?.formData?.sync_status === 0 ? params.formData : undefined}
    start={() => startOfGrievance(params?.formData)}
    takesFile={!params?.approval}
    button={text('Submit')}
    onBack={params?.approval ? backToApproval : goHome}
  />
);

function ForwardButton({ opened }: { opened: Grievance }) {
  const { t } = useLanguage();
  const [busy, setBusy] = useState(false);
  const pressed = useRef(false);
  const ifStillHere = useStillHere();
  const { values } = useFormHand<Grievance, Given>();
  const isChanged = (['complaintId', 'grvnCategoryId', 'description'] as const).some(
    (name) => String(values[name] || '') !== String(opened[name] || ''),
  );
  const forward = async () => {
    if (pressed.current) return;
    // Forwarding sends none of her changes, and afterwards the grievance can only be read.
    if (isChanged) return AppOkAlert(t('Please save your changes first, then forward the grievance.'));
    pressed.current = true;
    setBusy(true);
    const toList = ifStillHere(() => navigateToGrievanceListScreen());
    const reply = await forwardToState(opened);
    const usual = t('Forwarded to the state successfully');
    const said = fieldsOf(reply).message ? messageOf(reply) : '';
    // Once the grievance is forwarded, the button stays busy until the screen closes.
    if (isOk(reply)) return AppOkAlert(messageOf(withWords(reply, usual)), toList);
    if (isUnanswered(reply)) {
      const { isDone, message } = await findOut(
        () => wasForwarded(opened),
        text('Forwarded to the state successfully'),
        text('The grievance was not forwarded.'),
      );
      if (isDone) return AppOkAlert(message, toList);
      pressed.current = false;
      setBusy(false);
      return AppOkAlert(message);
    }
    pressed.current = false;
    setBusy(false);
    AppOkAlert(`${t('Something went wrong while forwarding.')}\n${said}`.trim());
  };
  return (
    <AppButton
      title={t('Forward to State')}
      kind="quiet"
      icon="send"
      busy={busy}
      onPress={() => void forward()}
      style={styles.forward}
    />
  );
}

const withoutFiles = { ...grievance, files: undefined };

/** A resolved grievance can be changed or forwarded; one that is pending is only read. */
export function GrivenceFormEditScreen({ route: { params } }: ScreenProps<'GrivenceFormEditScreen'>) {
  const { formData, approval } = params;
  return (
    <GrievanceForm
      kind={withoutFiles}
      opened={formData}
      start={startOfOpened}
      takesFile={false}
      footer={formData.sync_status !== 0 && canForward(formData) ? <ForwardButton opened={formData} /> : null}
      onBack={approval ? backToApproval : () => returnTo('GrievenceFormListScreen', { formId: 20 })}
    />
  );
}

const styles = StyleSheet.create({ forward: { marginHorizontal: space.m, marginVertical: space.s } });
