import { ofUser } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { listFrom } from '@/records/queries';
import type { OpensWith } from '@/routes';
import { api } from '@/server/api';

import type { Plan } from './plan';

const none = () => [];

/** The plans of those whom she supervises, whole. */
async function plansOfOthers(): Promise<Plan[]> {
  const everyone = { roleId: RoleId.KORVEL_SATHI_RURAL, monthId: 0, year: 0 };
  const people = await listFrom<{ userCode: string }>(api.user.getUserListApr(ofUser(), everyone));
  const plans = people.map(({ userCode }) => listFrom<Plan>(api.user.getAprListById({ userCode })));
  return (await Promise.all(plans)).flat();
}

export const opensWith: OpensWith = {
  // The tile opens her own plans; nothing else hands in those of others.
  APRListFormPage: async () => ({
    formId: 1101,
    approval: true,
    formData: await plansOfOthers().catch(none),
  }),
};
