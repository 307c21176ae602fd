import { useEffect, type ComponentType } from 'react';

import { DataDownloadScreen } from '@/download/DataDownloadScreen';
import { FirstDownloadScreen, UpdateDownloadScreen } from '@/download/screens';
import { beginAnew, goHome, goToSignIn, type Feature } from '@/routes';
import { useAppSelector, type LoginData } from '@/state';

declare module '@/base/screens' {
  interface Screens {
    MasterDataDownloadContainer: undefined;
    DataDownloadContainer: undefined;
    AllMastersDownloadContainer: undefined;
  }
}

const MasterDataDownloadContainer = () => <FirstDownloadScreen onDone={beginAnew} />;

/** What is downloaded for a user. Where nobody is signed in any more, the sign-in takes its place. */
const forUser = (Screen: ComponentType<{ user: LoginData; onDone: () => void }>) =>
  function ForUser() {
    const user = useAppSelector(({ auth }) => auth.loginData);
    useEffect(() => {
      if (!user) goToSignIn();
    }, [user]);
    return user ? <Screen user={user} onDone={goHome} /> : null;
  };

const DataDownloadContainer = forUser(DataDownloadScreen);
const AllMastersDownloadContainer = forUser(UpdateDownloadScreen);

/** The download screens, each with where it leads when it is done. */
export const downloads: Feature = {
  screens: {
    MasterDataDownloadContainer: () => MasterDataDownloadContainer,
    DataDownloadContainer: () => DataDownloadContainer,
    AllMastersDownloadContainer: () => AllMastersDownloadContainer,
  },
};
