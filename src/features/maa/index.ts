import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FeatureParams, FormParams } from '@/routes';

import { MAAScreen, MAAScreenEdit } from './FormScreens';
import {
  MAAApprovalListFormPage,
  MAAEditListFormPage,
  MAAListFormPage,
  MAAYearListFormPage,
} from './ListScreens';
import hindi from './hi.json';
import { maa } from './kinds';
import type { Meeting, Quarter } from './meeting';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    MAAYearListFormPage: (FeatureParams & { formData?: readonly Quarter[] }) | undefined;
    /** Shows the meetings of `quarter`, or else those in `formData`. */
    MAAEditListFormPage: (FeatureParams & { quarter?: Quarter; formData?: readonly Meeting[] }) | undefined;
    MAAListFormPage: (FeatureParams & { formData?: readonly Meeting[] }) | undefined;
    MAAApprovalListFormPage: RecordsParams | undefined;
    MAAScreen: (FeatureParams & { formData?: Quarter }) | undefined;
    MAAScreenEdit: (FormParams<Meeting> & { listItem?: Meeting }) | undefined;
  }
}

/** The quarterly mothers' meetings. */
export const maaMeetings: Feature = {
  kinds: () => [maa],
  hindi,
  screens: {
    MAAYearListFormPage: () => MAAYearListFormPage,
    MAAEditListFormPage: () => MAAEditListFormPage,
    MAAListFormPage: () => MAAListFormPage,
    MAAApprovalListFormPage: () => MAAApprovalListFormPage,
    MAAScreen: () => MAAScreen,
    MAAScreenEdit: () => MAAScreenEdit,
  },
  tiles: [{ name: 'maa', formId: 45, title: text('MAA Program'), icon: 'SURVEY_DONE', counts: 'MAA' }],
  ways: [{ from: ['home', 'hub'], formId: 45, screen: 'MAAYearListFormPage' }],
  opensWith: () => opensWith,
};
