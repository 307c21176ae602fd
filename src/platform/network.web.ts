import type { NetworkState } from './network';

const read = (): NetworkState => ({ connected: navigator.onLine, reachable: navigator.onLine });

export const network = {
  state: async (): Promise<NetworkState> => read(),
  watch(listener: (state: NetworkState) => void): () => void {
    const tell = () => listener(read());
    window.addEventListener('online', tell);
    window.addEventListener('offline', tell);
    tell();
    return () => {
      window.removeEventListener('online', tell);
      window.removeEventListener('offline', tell);
    };
  },
};
