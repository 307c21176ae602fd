import { FlashList } from '@shopify/flash-list';
import { render, screen } from '@testing-library/react-native';
import { Text, View } from 'react-native';

import { RowHolder } from './RowHolder';

const list = (names: string[]) => (
  <FlashList data={names} renderItem={({ item }) => <Text>{item}</Text>} CellRendererComponent={RowHolder} />
);

test('a size that comes after its row has left the list does no harm', () => {
  render(list(['Riya', 'Munna']));
  const { onLayout } = screen.UNSAFE_getAllByType(RowHolder)[1]!.findByType(View).props;
  screen.rerender(list(['Riya']));
  expect(() => onLayout({ nativeEvent: { layout: { x: 0, y: 0, width: 360, height: 48 } } })).not.toThrow();
});
