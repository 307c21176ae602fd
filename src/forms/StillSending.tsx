import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppText } from '@/components/theme/AppText';
import { space, tone } from '@/components/theme/look';

/** As a rule the server has answered by then. */
const SLOW_AFTER = 4000;

/** Tells her on a slow line that the phone has her record, and that she need not wait in its form. */
export function StillSending() {
  const { t } = useLanguage();
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), SLOW_AFTER);
    return () => clearTimeout(timer);
  }, []);
  return isSlow ? (
    <AppText
      preset="PARAGRAPH_1M_16"
      role="status"
      style={styles.line}
      tx={t('Your record is kept on this phone, and is still being sent. You can leave this form.')}
    />
  ) : null;
}

const styles = StyleSheet.create({
  line: { padding: space.m, color: tone.waiting, backgroundColor: tone.waitingSoft },
});
