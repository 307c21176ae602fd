import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { VHSNCRegistartionScreen } from './VHSNCRegistartionScreen';
import { VhsncScreenList } from './VhsncScreenList';
import { committeesOf, vhsnc, type Committee } from './committee';
import hindi from './hi.json';

declare module '@/base/screens' {
  interface Screens {
    VhsncScreenList: RecordsParams | undefined;
    VHSNCRegistartionScreen: FormParams<Committee> | undefined;
  }
}

/** Village health committees. */
export const committees: Feature = {
  kinds: () => [vhsnc],
  hindi,
  screens: { VhsncScreenList: () => VhsncScreenList, VHSNCRegistartionScreen: () => VHSNCRegistartionScreen },
  tiles: [
    {
      name: 'vhsnc',
      formId: 11,
      title: text('VHSNC Profile Management'),
      icon: 'SURVEY_DONE',
      counts: 'VhsncRegistration',
      countsForAll: true,
      inHub: { icon: 'VACCINATION_DONE' },
    },
  ],
  ways: [
    { from: ['home', 'hub'], formId: 11, screen: 'VhsncScreenList' },
    { from: 'worker', formId: 11, screen: 'VHSNCRegistartionScreen' },
  ],
  pending: () => ({ vhsnc: committeesOf }),
};
