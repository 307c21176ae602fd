import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { NDDFollowUPUpDatePage, NDDRegistrationPage } from './FormScreens';
import { NDDFollowUPPage, NDDListFormPage } from './ListScreens';
import hindi from './hi.json';
import { nddRecord } from './kinds';
import { recordsOfWorker } from './lookups';
import { opensWith } from './opensWith';
import type { Stored } from './record';

declare module '@/base/screens' {
  interface Screens {
    NDDListFormPage: RecordsParams | undefined;
    NDDFollowUPPage: RecordsParams | undefined;
    /** `addItem` is the session for which a new record is begun. */
    NDDRegistrationPage: (FormParams<Stored> & { addItem?: Stored }) | undefined;
    NDDFollowUPUpDatePage: FormParams<Stored> | undefined;
  }
}

/** Deworming day. */
export const ndd: Feature = {
  kinds: () => [nddRecord],
  pending: () => ({ ndd: recordsOfWorker }),
  hindi,
  screens: {
    NDDListFormPage: () => NDDListFormPage,
    NDDFollowUPPage: () => NDDFollowUPPage,
    NDDRegistrationPage: () => NDDRegistrationPage,
    NDDFollowUPUpDatePage: () => NDDFollowUPUpDatePage,
  },
  tiles: [{ name: 'ndd', formId: 42, title: text('NDD'), icon: 'NDD' }],
  ways: [{ from: ['home', 'hub'], formId: 42, screen: 'NDDListFormPage' }],
  opensWith: () => opensWith,
};
