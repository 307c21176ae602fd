import { listRecords } from '@/records/lists';
import type { OpensWith } from '@/routes';

import type { Member } from './ekyc';
import { family } from './family';

const member = () => ({
  formData: { member_name_eng: 'Sunita Netam', gender: 'F' } as Member,
  rationCardID: '223011904567',
});

export const opensWith: OpensWith = {
  DiseasesScreen: async () => ({ formData: (await listRecords(family))[0] }),
  RationCardEKYCDetailPage: member,
  RationCardAndAadhaarEkycPage: member,
};
