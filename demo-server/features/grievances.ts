import { RecordStatus } from '@/records/chain';

import { Refusal, Reply } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf, show } from '../kinds';
import { both } from '../lists';
import { recordsOf } from '../records';
import { findUser, maySee, userOf } from '../rights';
import { entering, userByCode } from '../seeding';
import { list, type Row, type Store } from '../store';
import { attach } from '../uploads';

const lists = {
  getAllGrievanceCategoriesByUserCode: both(
    'categoryName',
    `Late payment | पैसे मिलने में देर
    Drug kit | दवा किट
    App problem | ऐप की परेशानी
    Other | अन्य`,
  ),
};

const RESOLVED = 19;

export const grievancesDemo: DemoFeature = {
  lists,
  kinds: {
    grievance: {
      save: 'postSaveGrievanceData',
      needs: ['grvnCategoryId'],
      // A change of its text does not open a resolved grievance again.
      complete: ({ id, statusId }, store) => ({
        grn: `GRN${id}`,
        statusId: store.get('grievance', id)?.statusId ?? statusId,
      }),
      show: (record) => ({
        ...nameOf(
          lists.getAllGrievanceCategoriesByUserCode,
          record.grvnCategoryId,
          'categoryName',
          'categoryNameHn',
        ),
        ...(Number(record.complaintId) === 2
          ? { complaintName: 'On behalf of others', complaintNameHn: 'दूसरों की ओर से' }
          : { complaintName: 'Self', complaintNameHn: 'स्वयं' }),
        ...(record.statusId === RESOLVED
          ? { resolutionName: 'Resolved', resolutionNameHn: 'हल हो गई' }
          : { resolutionName: 'Pending', resolutionNameHn: 'बाकी' }),
      }),
    },
  },
  answers: {
    postGrievanceFilesUpload: attach,
    getAllGrievanceHistoryByUserCode: (call) =>
      recordsOf(call.store, 'grievance', userOf(call, call.query.userCode)).map((record) => ({
        ...show('grievance', record, call),
        fileDetails: list(record.fileDetails).map((file) => ({
          ...file,
          documentPath: `${call.origin}${file.documentPath}`,
        })),
      })),
    postForwardToState({ store, body, user }) {
      const grievance = store.get('grievance', body.id);
      const owner = grievance && findUser(store, grievance.userCode);
      if (!grievance || !owner || !maySee(user, owner)) {
        throw new Refusal('This grievance is not on the server.', 'यह शिकायत सर्वर पर नहीं है।');
      }
      store.put('grievance', {
        ...grievance,
        statusId: RecordStatus.InChain,
        grvnResLevelId: 4,
        isTransferred: true,
      });
      return new Reply({ status: 'OK', message: 'Forwarded to the state', messageHn: 'राज्य को भेज दी गई' });
    },
  },
  perWorker: ({ store, worker }) => seedGrievances(store, worker),
  seed(store) {
    for (const userCode of ['51000001', '53000001']) seedGrievances(store, userByCode(store, userCode));
  },
};

/** Enters a grievance that waits, and a resolved one with her photo and the answer of the district. */
function seedGrievances(store: Store, user: Row): void {
  const put = entering(store, user);
  const own = { complaintId: 1, grvnResLevelId: 1 };
  put('grievance', { ...own, grvnCategoryId: 1, description: 'पिछले महीने की राशि नहीं मिली' });
  const solved = put('grievance', { ...own, grvnCategoryId: 2, description: 'दवा किट अधूरी' });
  const fileDetails = [
    { fileTypeId: 3, documentPath: '/files/demo-poster.png', roleId: user.roleId },
    { fileTypeId: 4, documentPath: '/files/demo-resolution.pdf', roleId: 3 },
  ];
  store.put('grievance', { ...solved, statusId: RESOLVED, fileDetails });
}
