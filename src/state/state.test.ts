import { FamilyRepository, MasterRepository, MasterVillageRepository, startDataSource } from '@/store';

import {
  currentYear,
  getApprovalStatusById,
  getIdByYear,
  getLabelByIdAndMasters,
  getLabelByNameAndMasters,
  getServiceStatusById,
} from './labels';

import { actions, actionTypes, configureStore, countActions, increment, loadLists, type LoginData } from '.';

const sunita = { id: 42, userCode: 'KV101', name: 'Sunita', roleId: 6 } satisfies LoginData;
const castes = [{ id: 1, casteName: 'General', casteNameHn: 'सामान्य' }];

const keep = (id: number, json: string, table: typeof MasterRepository | typeof MasterVillageRepository) =>
  table.storeRow({ id, createdAt: new Date(), name: 'list', json, sync_status: 1 });

let store: ReturnType<typeof configureStore>;
const master = () => store.getState().master;

beforeAll(() => startDataSource());
beforeEach(() => {
  store = configureStore();
});

test('after a restart, the signed-in user finds the reference lists of the phone', async () => {
  await keep(3, JSON.stringify(castes), MasterRepository);
  await keep(36, '[{"id":9}]', MasterVillageRepository);
  expect([master().castesList, master().familyCount]).toEqual([[], 1]);
  await store.dispatch(actions.doLoginActions(sunita));
  expect([master().castesList, master().villagesList, master().religionsList]).toEqual([
    castes,
    [{ id: 9 }],
    [],
  ]);
  expect(store.getState().auth).toEqual({
    ...configureStore().getState().auth,
    loginData: sunita,
    isLogout: false,
  });
});

test('a list that is gone or unreadable leaves the one that is there', async () => {
  await keep(3, JSON.stringify(castes), MasterRepository);
  await store.dispatch(loadLists(['castesList']));
  for (const json of ['null', '{"id":1}', '[{', '']) {
    await keep(3, json, MasterRepository);
    await store.dispatch(loadLists());
    expect(master().castesList).toEqual(castes);
  }
});

test('choices are kept until they are made anew, and nothing outlives a sign-out', async () => {
  const start = store.getState();
  store.dispatch({ type: 'CLEARSTORE' });
  expect(store.getState()).toBe(start);
  store.dispatch(actions.saveSelectedKorvel({ userCode: 'KV7' }));
  store.dispatch(actions.saveAdditionalTasks([{ id: 1 }]));
  store.dispatch(actions.saveAdditionalTasks());
  store.dispatch(actions.saveIsDataEntry(true));
  expect(store.getState().auth).toEqual({
    ...configureStore().getState().auth,
    selectedKorvel: { userCode: 'KV7' },
    additionalTasksData: undefined,
    isDataEntry: true,
  });
  await keep(3, JSON.stringify(castes), MasterRepository);
  await store.dispatch(loadLists());
  store.dispatch(actions.doLogoutActions());
  expect(store.getState()).toEqual({ auth: { ...start.auth, isLogout: true }, master: start.master });
});

test('the next family follows those on the phone', async () => {
  await store.dispatch(increment());
  expect(master().familyCount).toBe(1);
  const family = { createdAt: new Date(), name: 'family', json: '{}', userCode: 'KV101', sync_status: 0 };
  await FamilyRepository.storeRow(family);
  await FamilyRepository.storeRow(family);
  await store.dispatch(increment());
  expect(master().familyCount).toBe(3);
});

test('a record tells in words where it stands', () => {
  const forms = [{ id: '13' as unknown as number, formStatus: 'Pending' }];
  const levels = [{ id: 1, approvalState: 'With the Sathi' }];
  expect([getApprovalStatusById(13, forms, 'hi'), getApprovalStatusById(14, forms, 'hi')]).toEqual([
    'Pending',
    '',
  ]);
  expect([getServiceStatusById('1', levels, 'en'), getServiceStatusById(1, levels, 'hi')]).toEqual([
    'With the Sathi',
    '',
  ]);
  expect(getServiceStatusById(undefined, [], 'en')).toBe('');
  const items = [{ id: 3, label: 'Hindu', labelHindi: 'हिंदू' }];
  const named = [getLabelByIdAndMasters(items, '3', 'hi'), getLabelByIdAndMasters(items, 3, 'en')];
  expect([...named, getLabelByIdAndMasters(items, 0, 'en')]).toEqual(['हिंदू', 'Hindu', undefined]);
  expect(getLabelByIdAndMasters(undefined, 3)).toBeUndefined();
  const byName = [3, 'Hindu', '3'].map((value) => getLabelByNameAndMasters(items, value, 'hi'));
  expect(byName).toEqual(['हिंदू', 'हिंदू', null]);
});

test('a year that the lists lack has the default id', () => {
  expect(getIdByYear(2024, [{ id: 7, label: '2024' }])).toBe(7);
  expect(getIdByYear(2025, [{ id: 7, label: '2024' }])).toBe(4);
});

test('a record keeps its year; a new one, and one that has the id of a listed year, get that of today', () => {
  const now = new Date().getFullYear();
  expect([now - 1, String(now - 1), undefined, null, 0, 4].map(currentYear)).toEqual([
    now - 1,
    now - 1,
    ...Array(4).fill(now),
  ]);
});

test('an action sets its own field only, and one that nothing answers to leaves the slice as it is', () => {
  const before = store.getState().auth;
  store.dispatch(actions.clearStore());
  store.dispatch(actions.saveUserInfo(sunita));
  expect(store.getState().auth).toBe(before);
  store.dispatch(actions.saveKorvelDist(3));
  store.dispatch({ type: actionTypes.ENABLE_KIN_REG, payload: false });
  store.dispatch({ type: actionTypes.PATIENT_INTERACTION_ID, payload: { patient_interaction_id: 0 } });
  expect(store.getState().auth).toEqual({
    korvelDis: 3,
    isEnablwKinReg: false,
    isEnableIdProof: true,
    isEnabledProfilePic: true,
    interactionData: { patient_interaction_id: 0 },
  });
  store.dispatch(countActions.getVaccinationCount('4'));
  expect(master().vaccinationsCount).toBe(4);
});
