import NetInfo, { type NetInfoState } from '@react-native-community/netinfo';

export interface NetworkState {
  /** The phone has a connection, which may or may not reach the internet. */
  connected: boolean;
  /** The internet answers over it; unknown while the phone is still finding out. */
  reachable?: boolean;
}

const read = ({ isConnected, isInternetReachable }: NetInfoState): NetworkState => ({
  connected: isConnected === true,
  reachable: isInternetReachable ?? undefined,
});

export const network = {
  state: async (): Promise<NetworkState> => read(await NetInfo.fetch()),
  /** Tells the state now and whenever it changes, until the returned function is called. */
  watch: (listener: (state: NetworkState) => void): (() => void) =>
    NetInfo.addEventListener((state) => listener(read(state))),
};
