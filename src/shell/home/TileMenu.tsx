import { StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { AppButton } from '@/components/fields/AppButton';
import { PopupBox } from '@/components/frames/Popups';
import { AppText } from '@/components/theme/AppText';
import type { MenuEntry } from '@/routes';

interface Props {
  entries: readonly MenuEntry[];
  onPick: (entry: MenuEntry) => void;
  onClose: () => void;
}

/** What a press on a tile offers, where it leads to more than one screen. */
export function TileMenu({ entries, onPick, onClose }: Props) {
  const { t } = useLanguage();
  return (
    <PopupBox visible={entries.length > 0} onClose={onClose}>
      <AppText preset="HEADING_B_14" color="black" style={styles.title} role="heading" tx={t('Menu')} />
      {entries.map((entry) => (
        <AppButton
          key={entry.title}
          title={t(entry.title)}
          onPress={() => {
            onClose();
            onPick(entry);
          }}
        />
      ))}
      <AppButton title={t('close')} kind="wrong" onPress={onClose} />
    </PopupBox>
  );
}

const styles = StyleSheet.create({ title: { textAlign: 'center' } });
