import type { Feature } from '@/routes';

declare module '@/base/screens' {
  interface Screens {
    GrivenceFormScreen: { formId: number; approval?: boolean };
    GrievenceFormListScreen: { formId: number };
  }
}

/** Grievances and their answers. */
export const grievances: Feature = {};
