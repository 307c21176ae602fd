import { StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { PopupBox } from '@/components/frames/Popups';
import { AppText } from '@/components/theme/AppText';
import { approvers } from '@/records/chain';
import { openScreen } from '@/routes';
import { store } from '@/state';

import { GRIEVANCE } from './openTile';

/** Block supervisors read the grievances of their Korvel Sathis; everybody else reads her own. */
function viewRaised(): void {
  const role = store.getState().auth.loginData?.roleId ?? 0;
  if (approvers[role]?.stack === 'Auth') {
    openScreen('KorvelSathiListPage', { formId: GRIEVANCE, approval: false });
  } else openScreen('GrievenceFormListScreen', { formId: GRIEVANCE });
}

/** What a press on the grievance tile offers. */
export function GrievanceMenu({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const { t } = useLanguage();
  const then = (action: () => void) => () => {
    onClose();
    action();
  };
  return (
    <PopupBox visible={visible} onClose={onClose}>
      <AppText preset="HEADING_B_14" color="black" style={styles.title} role="heading" tx={t('Menu')} />
      <AppButton
        title={t('Raise New Grievance')}
        onPress={then(() => openScreen('GrivenceFormScreen', { formId: GRIEVANCE, approval: false }))}
      />
      <AppButton title={t('View Raised Grievance')} onPress={then(viewRaised)} />
      <AppButton title={t('close')} kind="wrong" onPress={onClose} />
    </PopupBox>
  );
}

const styles = StyleSheet.create({ title: { textAlign: 'center' } });
