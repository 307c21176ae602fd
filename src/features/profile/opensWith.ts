import { acting } from '@/records/acting';
import { dataFrom } from '@/records/queries';
import { storedWorkers } from '@/records/workers';
import { api } from '@/server/api';

/** The first of her people who has this role; she herself where there is nobody. */
export async function firstOfRole(role?: number): Promise<{ item: string }> {
  const person = (await storedWorkers()).find(({ roleId }) => !role || roleId === role) ?? acting().user;
  return { item: person?.userCode ?? '' };
}

export async function firstProfile() {
  const { item } = await firstOfRole();
  return { isForView2: true, formData: await dataFrom(api.user.getProfileById(item)) };
}
