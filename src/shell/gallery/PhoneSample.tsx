import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { Loader } from '@/components/frames/Loader';
import { sharePdf } from '@/platform/pdf';
import { askPermission } from '@/platform/permissions';
import { openPhoneSettings } from '@/platform/phoneSettings';
import { currentPosition } from '@/platform/position';
import { useReportLink } from '@/records/openReport';
import type { MenuEntry } from '@/routes';
import type { ApiReply } from '@/server/api';

import { TileMenu } from '../home/TileMenu';

const tell = (requested: Promise<unknown>) =>
  void requested.then(
    (answer) => showToast(JSON.stringify(answer)),
    (error: Error) => showToast(error.message),
  );

const slowly = (reply: ApiReply) => () => new Promise<ApiReply>((answer) => setTimeout(answer, 800, reply));
const link = slowly({ status: 'OK', data: { downloadPath: '/files/report.pdf' } });
const refusal = slowly({ status: 'EXPECTATION_FAILED', message: 'No Records' });

const entries: MenuEntry[] = ['Raise New Grievance', 'Pending'].map((title) => ({
  from: 'home',
  formId: 20,
  title,
}));

/** What the phone gives, a report whose link the server gives, and the menu behind a tile. */
export function PhoneSample() {
  const { busy, openReport } = useReportLink();
  const [hasMenu, setMenu] = useState(false);
  const presses = {
    askPermission: () => tell(askPermission('location')),
    currentPosition: () => tell(currentPosition()),
    openPhoneSettings: () => tell(openPhoneSettings()),
    sharePdf: () => void sharePdf('<h1>Assessment Form</h1>', 'assessment'),
    'openReport: a link': () => void openReport(link),
    'openReport: a refusal': () => void openReport(refusal),
    TileMenu: () => setMenu(true),
  };
  return (
    <View style={styles.page}>
      {Object.entries(presses).map(([title, press]) => (
        <AppButton key={title} kind="quiet" title={title} onPress={press} />
      ))}
      <TileMenu
        entries={hasMenu ? entries : []}
        onPick={({ title }) => showToast(title)}
        onClose={() => setMenu(false)}
      />
      <Loader loading={busy} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { gap: 12 } });
