import { text } from '@/base/texts';
import type { RecordsParams } from '@/lists/RecordsScreen';
import type { Feature, FeatureParams } from '@/routes';

import type { Meeting } from '../maa/meeting';

import { AMBScreen, AMBScreenEdit, type ReportParams } from './FormScreens';
import { AMBEditListFormPage, AMBListFormPage, AMBYearListFormPage } from './ListScreens';
import hindi from './hi.json';
import { ambCurrentYear, ambPreviousYear, ambReport } from './kinds';
import { monthsOfWorker } from './months';
import { opensWith } from './opensWith';

declare module '@/base/screens' {
  interface Screens {
    AMBYearListFormPage: RecordsParams | undefined;
    AMBScreen: ReportParams | undefined;
    AMBScreenEdit: ReportParams | undefined;
    AMBListFormPage: (FeatureParams & { formData?: readonly Meeting[] }) | undefined;
    AMBEditListFormPage: (FeatureParams & { formData?: readonly Meeting[] }) | undefined;
  }
}

/** Monthly anaemia reports. */
export const amb: Feature = {
  kinds: () => [ambCurrentYear, ambPreviousYear, ambReport],
  pending: () => ({ amb: monthsOfWorker }),
  hindi,
  screens: {
    AMBYearListFormPage: () => AMBYearListFormPage,
    AMBScreen: () => AMBScreen,
    AMBScreenEdit: () => AMBScreenEdit,
    // No tile leads to these two: `AMBYearListFormPage` lists the reports.
    AMBListFormPage: () => AMBListFormPage,
    AMBEditListFormPage: () => AMBEditListFormPage,
  },
  tiles: [
    { name: 'ambInHub', formId: 44, title: text('AMB(Anaemia Mukt Bharat)'), icon: 'AMB' },
    { name: 'amb', formId: 46, title: text('AMB(Anaemia Mukt Bharat)'), icon: 'AMB' },
  ],
  ways: [
    { from: 'home', formId: 46, screen: 'AMBYearListFormPage' },
    { from: 'hub', formId: 44, screen: 'AMBYearListFormPage' },
  ],
  opensWith: () => opensWith,
};
