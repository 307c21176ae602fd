import { setLanguage } from '@/base/texts';
import { api } from '@/server/api';
import { store, type LoginData } from '@/state';

import { addOfEntryForms, addOfKorvelList, showsAdd } from './entryScreens';
import { ofOneUser, ofSelectedUsers, unlock } from './unlock';
import { noFilter } from './urbanFilter';
import { ALL, getUrbanKorvelListNew, urbanRequest } from './urbanPeople';
import { vacantPost } from './vacantPost';

const area = { stateId: 10, blockTypeId: 2, locationTypeId: 2 };
const ucf: LoginData = {
  id: 1,
  userCode: 'U',
  name: 'Anjali',
  roleId: 11,
  districtId: 101,
  blockId: 203,
  ...area,
};
const open = { ...area, hierarchyTypeId: null, clusterIds: [], hscHwcIds: [], gpIds: [] };
const district = {
  ...open,
  districtIds: [101],
  getTaggedBlocks: false,
  getTaggedClusters: false,
  blockIds: [],
  villageIds: [],
};

beforeAll(() => setLanguage('en'));
beforeEach(() => store.dispatch({ type: 'DO_LOGIN', payload: ucf }));
afterEach(() => jest.restoreAllMocks());

test('the two urban lists ask for their own role, in pages of their own size', () => {
  expect(urbanRequest('workers', ucf)).toEqual({
    query: { userCode: 'U', page: 0, size: 50 },
    body: { roleIds: [12], location: district, search: { mobile: null, name: null, userCode: null } },
  });
  expect(urbanRequest('sathis', { ...ucf, districtId: 0 })).toEqual({
    query: { userCode: 'U', page: 0, size: 1000 },
    body: { userCode: 'U', roleIds: [13], location: { ...district, districtIds: [] }, search: {} },
  });
});

test('a search sends "All" as no filter, the ward as a village, and the name without its last blanks', () => {
  const filter = { ...noFilter, ulbId: ALL, blockId: 204, uphcId: 7, wardId: 701, korvelName: ' Gita ' };
  expect(urbanRequest('sathis', ucf, filter).body).toEqual({
    roleIds: [13],
    location: { ...district, blockIds: [204], ulbIds: [], uchcIds: [], uphcIds: [7], villageIds: [701] },
    search: { name: null, korvelName: ' Gita', korvelCode: null },
  });
});

test('the urban list is handed urban workers, those of her block', async () => {
  const asked = jest.spyOn(api.user, 'getKorvelList').mockResolvedValue({ status: 'OK', data: [] });
  await getUrbanKorvelListNew();
  expect(asked.mock.calls[0]?.[2]).toEqual({
    userCode: 'U',
    roleIds: [12],
    location: { ...open, districtIds: [101], blockIds: [203] },
    search: { name: null, userCode: null, mobile: null },
  });
});

test('a vacant post keeps the place and nothing of the person', () => {
  const post = {
    userCode: 'K',
    userId: 7,
    roleId: 6,
    blockId: 201,
    gpId: 501,
    villageList: [{ villageId: 601 }],
  };
  const worker = {
    ...post,
    id: 99,
    createdBy: 3,
    name: 'Lata',
    clusterId: 301,
    aadharNo: '1',
    picUrl: 'a.jpg',
  };
  const body = vacantPost(worker, 'userId');
  expect(Object.keys(body)).toHaveLength(93);
  expect(Object.fromEntries(Object.entries(body).filter(([, value]) => value !== null))).toEqual({
    ...post,
    id: 7,
    createdBy: 7,
    name: 'Vaccant',
    isVacant: true,
    requestType: 1,
    modeId: 1,
    modeName: 'KORVEL_REG',
  });
  expect(vacantPost(worker, 'createdBy').createdBy).toBe(3);
});

test.each([
  [8, 6, true, true],
  [8, 16, false, true],
  [8, 33, false, true],
  [8, 17, false, false],
  [11, 6, false, true],
  [13, 12, false, true],
  [5, 6, false, false],
])(
  'role %i on the list of form %i has an add button: %s, and behind the tiles: %s',
  (role, formId, ...shown) => {
    expect([addOfKorvelList, addOfEntryForms].map((button) => showsAdd(button, role, formId))).toEqual(shown);
  },
);

test('an unlock names all users in one request, and has words for a failure without any', async () => {
  const sent = jest
    .spyOn(api.user, 'postUpdateUsersByUserCode')
    .mockResolvedValue({ status: 'EXPECTATION_FAILED' });
  const users = [5, 3].map((id) => ({ id, roleId: 12 }));
  expect(await unlock(users, ofSelectedUsers)).toEqual({ isDone: false, message: ofSelectedUsers.refused });
  expect(sent.mock.calls).toEqual([
    [{ userCode: 'U' }, { userModel: [5, 3].map((userId) => ({ roleId: 12, userId })) }],
  ]);
  sent.mockRejectedValue(new Error('lost'));
  expect(await unlock(users, ofOneUser)).toEqual({ isDone: false, message: ofOneUser.failed });
});
