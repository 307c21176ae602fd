import { Refusal, Reply } from '../calls';
import type { DemoFeature } from '../feature';
import { listOf, nameOf } from '../kinds';
import { findUser, maySee } from '../rights';

export const grievancesDemo: DemoFeature = {
  kinds: {
    grievance: {
      save: 'postSaveGrievanceData',
      lists: ['getAllGrievanceHistoryByUserCode'],
      needs: ['grvnCategoryId'],
      complete: ({ id }) => ({ grn: `GRN${id}` }),
      show: (record) => ({
        ...nameOf(
          listOf('getAllGrievanceCategoriesByUserCode'),
          record.grvnCategoryId,
          'categoryName',
          'categoryNameHn',
        ),
        ...(Number(record.complaintId) === 2
          ? { complaintName: 'On behalf of others', complaintNameHn: 'दूसरों की ओर से' }
          : { complaintName: 'Self', complaintNameHn: 'स्वयं' }),
        ...(record.statusId === 19
          ? { resolutionName: 'Resolved', resolutionNameHn: 'हल हो गई' }
          : { resolutionName: 'Pending', resolutionNameHn: 'बाकी' }),
      }),
    },
  },
  answers: {
    postForwardToState({ store, body, user }) {
      const grievance = store.get('grievance', body.id);
      const owner = grievance && findUser(store, grievance.userCode);
      if (!grievance || !owner || !maySee(user, owner)) {
        throw new Refusal('This grievance is not on the server.', 'यह शिकायत सर्वर पर नहीं है।');
      }
      store.put('grievance', { ...grievance, grvnResLevelId: 4, isTransferred: true });
      return new Reply({ status: 'OK', message: 'Forwarded to the state', messageHn: 'राज्य को भेज दी गई' });
    },
  },
  perWorker({ store, put }) {
    put('grievance', { grvnCategoryId: 1, complaintId: 1, description: 'पिछले महीने की राशि नहीं मिली' });
    const solved = put('grievance', { grvnCategoryId: 2, complaintId: 1, description: 'दवा किट अधूरी' });
    store.put('grievance', { ...solved, statusId: 19 });
  },
};
