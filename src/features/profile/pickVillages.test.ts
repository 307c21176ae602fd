import { api } from '@/server/api';

import { withCentre } from './pickVillages';

test('a village brings its anganwadi centre, and keeps what it has where the server tells nothing', async () => {
  const village = { id: 7, label: 'Rampur', anganwadiCode: 'old', gpId: 3 };
  const request = jest.spyOn(api.master, 'getAnganwadiByVillageId');

  request.mockResolvedValueOnce({
    status: 'OK',
    data: [{ anganwadiCode: 'AW7', anganwadiCenterName: 'Rampur 1' }],
  });
  expect(await withCentre(village)).toMatchObject({
    anganwadiCode: 'AW7',
    anganwadiCenterName: 'Rampur 1',
    gpId: 3,
    isPrimary: false,
  });
  expect(request).toHaveBeenCalledWith(7);

  request.mockResolvedValueOnce({ status: 'NO_INTERNET', message: 'offline' });
  expect(await withCentre(village)).toBeUndefined();
});
