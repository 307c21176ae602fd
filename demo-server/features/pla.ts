import { ApprovalLevel, RecordStatus } from '@/records/chain';

import { day, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import type { Fields } from '../store';

/** Participatory meetings of the last months that were never entered. */
function backlog(call: Call): Fields[] {
  const held = recordsOf(call.store, 'pla', userOf(call, call.query.userCode));
  return held.filter((meeting) => meeting.isBackLog === true).map((meeting) => show('pla', meeting, call));
}

export const plaDemo: DemoFeature = {
  kinds: {
    pla: {
      save: 'savePlaReg',
      lists: ['getPlaListById'],
      complete: ({ id, meetingNo }) => ({ meetingNo: meetingNo || id - 1000, regNo: 900000 + id }),
    },
  },
  answers: {
    getPLABacklogFlag: (call) => ({ isBackLog: backlog(call).length > 0 }),
    getBacklogPlaListById: (call) => backlog(call),
  },
  perWorker({ store, put }) {
    const counts = { totalWomen: 14, menCounts: 2, totalParticipant: 16 };
    const group = { mtypeId: 1, mtitleId: 1, spId: 0, plaMeetingProviderList: [], isBackLog: false };
    put('pla', { ...group, ...counts, meetingNo: 1, meetingDate: day(-12), scheduledDate: day(-12) });
    const planned = put('pla', { ...group, meetingNo: 2, scheduledDate: day(10) });
    store.put('pla', {
      ...planned,
      statusId: RecordStatus.Planned,
      approvedLevelId: ApprovalLevel.NotFilled,
    });
  },
};
