import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FormParams } from '@/routes';

import { MTCScreen, MTCScreenEdit } from './FormScreens';
import { MTCApprovalListFormPage, MTCListFormContainer, MTCListFormPage } from './ListScreens';
import hindi from './hi.json';
import { mtc } from './kinds';
import type { Row } from './lists';
import { opensWith } from './opensWith';
import type { Case } from './treatment';

declare module '@/base/screens' {
  interface Screens {
    MTCListFormPage: RecordsParams | undefined;
    MTCListFormContainer: RecordsParams | undefined;
    MTCApprovalListFormPage: RecordsParams | undefined;
    /** `item` is the birth of the child who is referred. */
    MTCScreen: (FormParams<Case> & { item?: Row }) | undefined;
    MTCScreenEdit: (FormParams<Case> & { item?: Case }) | undefined;
  }
}

/** The treatment of malnourished children. */
export const malnutrition: Feature = {
  kinds: () => [mtc],
  hindi,
  screens: {
    MTCListFormPage: () => MTCListFormPage,
    // No tile leads here: `MTCListFormPage` lists the cases.
    MTCListFormContainer: () => MTCListFormContainer,
    MTCApprovalListFormPage: () => MTCApprovalListFormPage,
    MTCScreen: () => MTCScreen,
    MTCScreenEdit: () => MTCScreenEdit,
  },
  tiles: [{ name: 'mtc', formId: 43, title: text('MTC'), icon: 'MTC', counts: 'MTC' }],
  ways: [{ from: ['home', 'hub'], formId: 43, screen: 'MTCListFormPage' }],
  opensWith: () => opensWith,
};
