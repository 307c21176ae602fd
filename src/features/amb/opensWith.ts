import { withItsState } from '@/lists/chain';
import { listRecords } from '@/records/lists';
import type { OpensWith } from '@/routes';
import { api, dataOf } from '@/server/api';

import { maa } from '../maa/kinds';

import { ambCurrentYear, ambPreviousYear } from './kinds';
import { lastFirst } from './months';
import type { Report } from './report';

const months = async () => [
  ...lastFirst(await listRecords(ambCurrentYear)),
  ...lastFirst(await listRecords(ambPreviousYear)),
];

export const opensWith: OpensWith = {
  AMBScreen: async () => ({ selectedItem: (await months()).find(({ isActive }) => isActive) }),
  async AMBScreenEdit() {
    const selectedItem = (await months()).find(({ ifaId }) => ifaId);
    const report = selectedItem?.ifaId
      ? dataOf<Report>(await api.user.getAMBItemById(selectedItem.ifaId))
      : undefined;
    const formData = selectedItem && report && withItsState(report, selectedItem);
    return { selectedItem, formData, isViewOrUpdate: true };
  },
  AMBEditListFormPage: async () => ({ formData: await listRecords(maa) }),
};
