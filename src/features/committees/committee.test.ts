import { renderHook } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';
import { Provider } from 'react-redux';

import { check } from '@/forms/check';
import { requestOf } from '@/records/request';
import { api } from '@/server/api';
import { store } from '@/state';

import {
  handleSave,
  vhsnc,
  VHSNCRegistrationFormInitialValues as start,
  withoutMember,
  type Committee,
} from './committee';
import { committeeForm, useCommitteeGiven } from './committeeForm';

const signIn = (roleId: number) =>
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { userCode: 'S', roleId, stateId: 10, clusterId: 5, gpId: 0 },
  });
beforeEach(() => signIn(5));

const filled = {
  vhsncName: 'Ujala',
  villageId: 6,
  vhsncCons: '2020-01-15',
  vhsncRecos: '2022',
  presName: 'Sita',
  presMob: '9876500011',
  presGenderId: 2,
  secName: 'Gita',
  secMob: 9876500012,
  secGenderId: 2,
  treasName: 'Ram',
  treasMob: '9876500013',
  treasGenderId: 1,
};

test.each<[Partial<Committee>, string | undefined]>([
  [{}, undefined],
  [{ villageId: 0, presName: null }, 'Please Select Village'],
  [{ presName: '  ' }, 'Please Enter President Name'],
  [{ presName: 'S', treasMob: '' }, 'Please Enter Tresurer Mobile Number'],
  [{ presName: 'S' }, 'Name contains only character'],
  [{ secMob: '5876500012' }, 'Mobile number should starts with 6,7,8 or 9'],
  [{ treasGenderId: null }, 'Please Select Gender'],
])('a committee with %j: %s', (change, message) => {
  const at = { mode: 'new', role: 5, urban: false, given: { places: [], designations: [] } } as const;
  const { complaint, messages } = check(committeeForm, at, { ...start(filled), ...change });
  expect(complaint?.texts[0] ?? Object.values(messages)[0]).toBe(message);
});

test('an opened committee names its village in Hindi, and offers each village once', () => {
  const named = (id: number, label: string, labelHindi: string) => ({ id, label, labelHindi });
  const villagesList = [
    named(6, 'Amarpur', 'अमरपुर'),
    named(6, 'Amarpur', 'अमरपुर'),
    named(7, 'Tilauli', 'तिलौली'),
  ];
  store.dispatch({ type: 'MASTER_CHANGED', payload: { villagesList } });
  const opened = { ...start(filled), villageName: 'Amarpur' };
  const { result } = renderHook(() => useCommitteeGiven(opened), {
    wrapper: ({ children }: PropsWithChildren) => createElement(Provider, { store } as never, children),
  });
  expect(result.current.places.map(({ labelHindi }) => labelHindi)).toEqual(['अमरपुर', 'तिलौली']);
});

test('an edit keeps its places, sends the fixed values, and nothing that only the list has', async () => {
  const send = jest.spyOn(api.user, 'saveVhsncReg').mockResolvedValue(null);
  const listed = { ...filled, id: 4, clusterId: 9, statusId: 5, approvedLevelId: 10, villageName: 'Amarpur' };
  await vhsnc.save!(
    { userCode: 'S' },
    requestOf(vhsnc, { ...listed, ...start(listed) }, { worker: 'S', user: 'S' }),
  );
  expect(send.mock.calls[0]?.at(-1)).toEqual({
    ...filled,
    id: 4,
    hashCode: null,
    stateId: 10,
    blockId: null,
    clusterId: 9,
    districtId: null,
    blockTypeId: null,
    locationTypeId: null,
    hierarchyTypeId: 8,
    hscHwcId: null,
    gpId: null,
    modeId: 24,
    modeName: 'VHSNC_REG',
    secretryDesignation: null,
    desigId: null,
    treasurerDesignation: null,
    vhsncMemberList: [],
    isWorkForOther: true,
    createdBy: new Date().getFullYear(),
    workForUserCode: 'S',
    requestTypeId: 2,
    workingReasonOnbehalfOthers: null,
    motherName: 'NA',
    fatherName: 'NA',
  });
  signIn(12);
  expect(start().workingReasonOnbehalfOthers).toBe('due to approval flow no reason');
});

test('members are added with a number, edited with a text, and marked as deleted only where the server has the committee', () => {
  const member = { mbrName: 'Sita', mbrMob: '9876500011', mbrGenderId: 2, currentDesignationId: null };
  const two = handleSave(handleSave([], member), { ...member, mbrMob: '' });
  expect(two.map(({ mbrMob }) => mbrMob)).toEqual([9876500011, null]);
  expect(handleSave([{ ...two[0]!, id: 3 }, two[1]!], member, 0)).toEqual([{ ...member, id: 3 }, two[1]]);
  expect(withoutMember(two, 1, true)).toEqual([two[0], { ...two[1], isDeleted: true }]);
  expect(withoutMember(two, 0, false)).toEqual([two[1]]);
});
