import { DataDownloadScreen } from '@/download/DataDownloadScreen';
import { FirstDownloadScreen, UpdateDownloadScreen } from '@/download/screens';
import { beginAnew, goHome, type Feature } from '@/routes';
import { useAppSelector } from '@/state';

declare module '@/base/screens' {
  interface Screens {
    MasterDataDownloadContainer: undefined;
    DataDownloadContainer: undefined;
    AllMastersDownloadContainer: undefined;
  }
}

const useUser = () => useAppSelector(({ auth }) => auth.loginData);

const MasterDataDownloadContainer = () => <FirstDownloadScreen onDone={beginAnew} />;

function DataDownloadContainer() {
  const user = useUser();
  return user ? <DataDownloadScreen user={user} onDone={goHome} /> : null;
}

function AllMastersDownloadContainer() {
  const user = useUser();
  return user ? <UpdateDownloadScreen user={user} onDone={goHome} /> : null;
}

/** The download screens, each with where it leads when it is done. */
export const downloads: Feature = {
  screens: {
    MasterDataDownloadContainer: () => MasterDataDownloadContainer,
    DataDownloadContainer: () => DataDownloadContainer,
    AllMastersDownloadContainer: () => AllMastersDownloadContainer,
  },
};
