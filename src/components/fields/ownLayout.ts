import type { ViewStyle } from 'react-native';

/** For a box that stands outside the flow, between fixed edges. Only a browser needs to be told more. */
export const ownLayout: ViewStyle = {};
