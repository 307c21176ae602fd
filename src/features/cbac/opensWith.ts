import { text } from '@/base/texts';
import type { OpensWith } from '@/routes';

import { myApprovedFamilies, myFamilies, myRecords } from './cbac';
import { CBAC_TILE } from './formIds';

const first = async <Row extends object>({ load }: { load: () => Promise<Row[]> }): Promise<Partial<Row>> =>
  (await load().catch(() => []))[0] ?? {};

export const opensWith: OpensWith = {
  CBACHeadMemberListScreen: async () => ({ formData: await first(myApprovedFamilies()) }),
  CBACRegistrationPage: async () => ({ cbacfamilyformData: await first(myFamilies()) }),
  CBACEditPage: async () => ({ memberData: await first(myRecords()), isEditCbac: true }),
  CBACFormListScreen: () => ({ formId: CBAC_TILE, approval: false }),
  RiskAssessmentScreen: () => ({
    riskAssessment: [
      { id: 1, cbacSubgrpQues: text('What is your age? ( in complete years )') },
      { id: 3, cbacSubgrpQues: text('Do you consume a alcohol daily') },
      { id: 4, cbacSubgrpQues: text('Measurement of waist (in cm)') },
    ],
  }),
};
