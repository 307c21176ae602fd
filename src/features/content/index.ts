import { text } from '@/base/texts';
import type { Feature, FeatureParams, FormParams } from '@/routes';

import { IECContentManagementModuleListScreen } from './LibraryScreen';
import { IECContentManagementModuleRegistrationScreen } from './ViewerScreen';
import hindi from './hi.json';
import type { IECContentItem } from './library';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    IECContentManagementModuleListScreen: FeatureParams | undefined;
    IECContentManagementModuleRegistrationScreen: FormParams<IECContentItem> | undefined;
  }
}

/** The library of documents, pictures, sounds and videos that the programme publishes. */
export const content: Feature = {
  hindi,
  screens: {
    IECContentManagementModuleListScreen: () => IECContentManagementModuleListScreen,
    IECContentManagementModuleRegistrationScreen: () => IECContentManagementModuleRegistrationScreen,
  },
  tiles: [
    {
      name: 'content',
      formId: 35,
      title: text('IEC Content Management'),
      icon: 'IEC_CONTENT_MANAGMENT',
      percentage: 50,
    },
  ],
  ways: [{ from: ['home', 'hub'], formId: 35, screen: 'IECContentManagementModuleListScreen' }],
  opensWith: () => opensWith,
};
