import { ApprovalLevel, isWorker, RecordStatus } from '@/records/chain';

import { day, type Call } from '../calls';
import type { DemoFeature } from '../feature';
import { show } from '../kinds';
import { both, table } from '../lists';
import { recordsOf } from '../records';
import { userOf } from '../rights';
import { entering, userByCode } from '../seeding';
import type { Fields, Row, Store } from '../store';

const lists = {
  getAllMasterMeetingNames: table(
    'meetingName meetingNameHn mtypeId',
    `Health of mothers | माँ की सेहत | 1
    Care of the newborn | नवजात की देखभाल | 1
    Food for the young child | छोटे बच्चे का खाना | 1
    Clean water | साफ़ पानी | 2
    Preventing malaria | मलेरिया से बचाव | 2`,
  ),
  getAllMasterMeetingTypes: both('meetingType', 'Planned meeting | तय बैठक\nExtra meeting | अलग से हुई बैठक'),
  getServiceProviders: both(
    'providerName',
    `Anganwadi worker | आंगनवाड़ी सेविका
    ANM | एएनएम
    Other providers | दूसरे लोग
    Nobody | कोई नहीं`,
  ),
};

/** Meetings of the last months that were never entered. */
const backlog = (call: Call): Fields[] =>
  recordsOf(call.store, 'pla', userOf(call, call.query.userCode))
    .filter(
      ({ isBackLog, approvedLevelId }) => isBackLog === true && approvedLevelId === ApprovalLevel.NotFilled,
    )
    .map((meeting) => show('pla', meeting, call));

/** Plans a meeting for a worker. She enters it under its id. */
function plan(store: Store, worker: Row, fields: Fields) {
  const planned = entering(store, worker)('pla', fields);
  store.put('pla', {
    ...planned,
    ...fields,
    statusId: RecordStatus.Planned,
    approvedLevelId: ApprovalLevel.NotFilled,
  });
}

export const plaDemo: DemoFeature = {
  lists,
  kinds: {
    pla: {
      save: 'savePlaReg',
      lists: ['getPlaListById'],
      complete: ({ id, meetingNo }) => ({ meetingNo: meetingNo || id - 1000, regNo: 900000 + id }),
    },
  },
  answers: {
    getPLABacklogFlag: (call) => ({ isBackLog: backlog(call).length > 0 }),
    getBacklogPlaListById: backlog,
  },
  perWorker({ put }) {
    put('pla', {
      meetingNo: 1,
      meetingDate: day(-118),
      scheduledDate: day(-120),
      entryDate: day(-118).split('-').reverse().join('-'),
      mtypeId: 1,
      mtitleId: 1,
      meetingName: 'Health of mothers',
      adosGirl_10_19: 3,
      pwomenCounts: 4,
      mother3yrChild: 7,
      menCounts: 2,
      scCounts: 3,
      stCounts: 9,
      othersCounts: 4,
      totalWomen: 14,
      totalParticipant: 16,
      plaMeetingProviderList: [{ spId: 3, spName: 'Hemlata', spDesig: 'Teacher' }],
      isBackLog: false,
    });
  },
  seed(store) {
    const behind = userByCode(store, '61000003');
    plan(store, behind, { meetingNo: 2, scheduledDate: day(-90), meetingDate: day(-90), isBackLog: true });
    plan(store, behind, { meetingNo: 3, scheduledDate: day(-60), meetingDate: day(-60), isBackLog: true });
    plan(store, behind, { meetingNo: null, scheduledDate: day(-30), meetingDate: null, isBackLog: true });
    for (const worker of store.all('users').filter(({ roleId }) => isWorker(Number(roleId)))) {
      const meetingNo = worker === behind ? 5 : 2;
      plan(store, worker, { meetingNo, scheduledDate: day() });
      plan(store, worker, { meetingNo: meetingNo + 1, scheduledDate: day(7) });
    }
  },
};
