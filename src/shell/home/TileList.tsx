import { useCallback, useState, type ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';

import { useLanguage } from '@/base/texts';
import { Loader, useLoading } from '@/components/frames/Loader';
import { space } from '@/components/theme/look';
import { SpecializationItem } from '@/components/tiles/SpecializationItem';
import { acting } from '@/records/acting';
import { findMenu, openMenuEntry, type MenuEntry } from '@/routes';
import type { Tile } from '@/routes/tiles';

import { TileMenu } from './TileMenu';
import { openTile } from './openTile';

type Props = {
  /** Home shows cards, two in a row; the entry forms show bars. */
  from: 'home' | 'hub';
  tiles: readonly Tile[];
  counts?: ReadonlyMap<number, number>;
  /** What stands above the tiles and scrolls away with them. */
  top?: ReactElement;
};

/** The tiles of a catalogue, and what a press on one opens. */
export function TileList({ from, tiles, counts, top }: Props) {
  const { t } = useLanguage();
  const [menu, setMenu] = useState<readonly MenuEntry[]>([]);
  const [loading, during] = useLoading();
  const isHome = from === 'home';
  const pick = useCallback(
    (entry: MenuEntry) =>
      entry.screen ? openMenuEntry(entry) : void during(() => openTile(from, entry.formId)),
    [during, from],
  );
  const press = useCallback(
    (id: number) => {
      const entries = findMenu(from, id, acting().user?.roleId);
      if (entries.length > 1) setMenu(entries);
      else if (entries[0]) pick(entries[0]);
      else void during(() => openTile(from, id));
    },
    [during, from, pick],
  );
  return (
    <>
      <FlatList
        data={tiles}
        numColumns={isHome ? 2 : 1}
        keyExtractor={({ id }) => String(id)}
        // Home appears quickly when only the rows that fit the screen are drawn at first.
        initialNumToRender={isHome ? 4 : 9}
        ListHeaderComponent={top}
        columnWrapperStyle={isHome && styles.row}
        contentContainerStyle={styles.list}
        renderItem={({ item: { id, title, imagePath } }) => (
          <SpecializationItem
            id={id}
            look={isHome ? 'card' : 'bar'}
            title={t(title)}
            imagePath={imagePath}
            count={counts?.get(id)}
            onPress={press}
          />
        )}
      />
      <TileMenu entries={menu} onPick={pick} onClose={() => setMenu([])} />
      <Loader loading={loading} />
    </>
  );
}

const styles = StyleSheet.create({
  list: { gap: space.s, paddingBottom: space.l },
  row: { gap: space.s, paddingHorizontal: space.s },
});
