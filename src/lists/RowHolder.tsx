import { View, type LayoutChangeEvent, type ViewProps } from 'react-native';

/**
 * Holds one row of a FlashList. A row's size can be reported after the list has become shorter, as when a record
 * was decided on. The list then throws, which would close the app; the size of a row that is gone matters to nobody.
 */
export function RowHolder({ onLayout, index: _, ...rest }: ViewProps & { index?: number }) {
  const report = (event: LayoutChangeEvent) => {
    try {
      onLayout?.(event);
    } catch (error) {
      if (!String(error).includes('index out of bounds')) throw error;
    }
  };
  return <View {...rest} onLayout={report} />;
}
