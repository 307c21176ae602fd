import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppOkCancelAlert } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';
import { AppButton } from '@/components/fields/AppButton';
import { ReportFilter } from '@/components/fields/ReportFilter';
import { Loader, useLoading } from '@/components/frames/Loader';
import { EstablishingNetworkModal, NoInternetModal } from '@/components/frames/NetworkModals';
import { PopupViewLetest, PopupViewNew } from '@/components/frames/Popups';
import { APPLICATION_STYLES } from '@/components/theme';
import { AppText } from '@/components/theme/AppText';
import { DownloadItem } from '@/sync/DownloadItem';

import { months, quarters, sample, years } from './samples';

type Shown = 'offline' | 'online' | 'popup' | 'picture' | null;

const picture =
  'data:image/svg+xml;utf8,<svg xmlns="http://www.w3.org/2000/svg" width="300" height="400"><rect width="300" height="400" fill="#5B46A8"/></svg>';

export function Notices() {
  const { language } = useLanguage();
  const words = sample(language);
  const [shown, setShown] = useState<Shown>(null);
  const [isQuarter, setIsQuarter] = useState(false);
  const [loading, during] = useLoading();
  const close = () => setShown(null);
  return (
    <View style={styles.page}>
      <AppButton
        kind="quiet"
        title="Loader, with a request that fails"
        onPress={() =>
          during(() => new Promise((_, reject) => setTimeout(reject, 1500))).catch(() => showToast('failed'))
        }
      />
      <AppButton kind="quiet" title="NoInternetModal" onPress={() => setShown('offline')} />
      <AppButton kind="quiet" title="EstablishingNetworkModal" onPress={() => setShown('online')} />
      <AppButton kind="quiet" title="PopupViewLetest" onPress={() => setShown('popup')} />
      <AppButton kind="quiet" title="PopupViewNew" onPress={() => setShown('picture')} />
      <AppButton kind="quiet" title="AppOkCancelAlert" onPress={() => AppOkCancelAlert(words.fillIn)} />
      <ReportFilter
        allFinancialYear={years}
        allFinancialMonths={months}
        masterQuarter={quarters}
        isQuater={isQuarter}
        setIsQuater={setIsQuarter}
        setFinYearIds={() => {}}
        setMonIds={(ids) => showToast(`setMonIds ${JSON.stringify(ids)}`)}
        getMonthsByYear={() => {}}
        fetchFilteredData={() => showToast('fetchFilteredData')}
      />
      {(['0', 'YES', 'NO'] as const).map((state) => (
        <DownloadItem key={state} title={words.vaccine} downloading={state} />
      ))}
      <Loader loading={loading} />
      <NoInternetModal visible={shown === 'offline'} onRequestClose={close} />
      {shown === 'online' ? (
        <EstablishingNetworkModal visible onSyncData={() => showToast('onSyncData')} />
      ) : null}
      <PopupViewLetest visible={shown === 'popup'} onClose={close}>
        <View style={[APPLICATION_STYLES.CARD, styles.card]}>
          <AppText preset="HEADING_B_14" color="black" tx={words.vaccine} />
          <AppButton title={words.save} onPress={close} />
        </View>
      </PopupViewLetest>
      <PopupViewNew visible={shown === 'picture'} setVisible={close} imageData={picture} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { gap: 12 }, card: { padding: 24, gap: 16 } });
