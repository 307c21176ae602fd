import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { PLABackLogListPage, PLAListPage } from './PLAListPage';
import { PLAScreenPage } from './PLAScreenPage';
import hindi from './hi.json';
import { pla, type Meeting } from './meeting';

declare module '@/base/screens' {
  interface Screens {
    PLAListPage: RecordsParams | undefined;
    PLABackLogListPage: RecordsParams | undefined;
    PLAScreenPage: (FormParams<Meeting> & { isBackLog?: boolean }) | undefined;
  }
}

/** Participatory learning meetings. */
export const plaMeetings: Feature = {
  kinds: () => [pla],
  hindi,
  screens: {
    PLAListPage: () => PLAListPage,
    PLABackLogListPage: () => PLABackLogListPage,
    PLAScreenPage: () => PLAScreenPage,
  },
  tiles: [
    { name: 'pla', formId: 15, title: text('PLA Registration'), icon: 'PLA_MEETING_NEW' },
    { name: 'plaBacklog', formId: 1000, title: text('Backlog PLA Registration'), icon: 'PLA_MEETING_NEW' },
  ],
  ways: [
    { from: ['home', 'hub', 'worker'], formId: 15, screen: 'PLAListPage' },
    { from: ['home', 'hub', 'worker'], formId: 1000, screen: 'PLABackLogListPage' },
  ],
};
