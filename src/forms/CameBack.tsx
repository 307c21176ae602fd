import { StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';
import { isRejected, rejectRemark, type ChainFields, type Remarks } from '@/records/chain';
import { captalizeFirstLetter } from '@/state/labels';

type Opened = ChainFields & Remarks & { returnedFor?: string; refusal?: string };

/** Why an opened record came back: what a supervisor wrote, and what the server said to the last attempt to send it. */
export function CameBack({ record }: { record?: object }) {
  const { t } = useLanguage();
  if (!record) return null;
  const { refusal, ...opened } = record as Opened;
  const reason = captalizeFirstLetter(rejectRemark(opened));
  // A correction that met the rejection on the server names its reason already.
  const isSaid = !!reason && !!refusal?.toLowerCase().includes(reason.toLowerCase());
  const rejection = reason
    ? !isSaid && `${t('Reject Reason')} : ${reason}`
    : isRejected(opened) && t('Rejected');
  const words = [rejection, refusal].filter(Boolean).join('\n');
  return words ? <AppText preset="PARAGRAPH_1M_16" style={styles.words} tx={words} /> : null;
}

const styles = StyleSheet.create({
  words: { marginTop: space.m, padding: space.m, color: tone.wrong, backgroundColor: tone.wrongSoft },
});
