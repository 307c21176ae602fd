import { check } from '@/forms/check';
import { store } from '@/state';

import { anmForm, startOfAnm } from './anmForm';
import { anmProfile, korvelProfile, urbanProfile } from './kinds';
import type { PlaceRow, Profile } from './profile';
import { givenOf, othersForm, startOfProfile } from './ruralForm';
import { ruralFiles, urbanFiles } from './uploads';
import { startOfUrban, urbanForm } from './urbanForm';
import { lacking, placesOfMoved, rowsFor, withDetails } from './villages';

const signIn = (roleId: number, locationTypeId = 1) =>
  store.dispatch({
    type: 'DO_LOGIN',
    payload: { id: 9, userCode: 'me', roleId, locationTypeId, districtId: 101, blockId: 201, clusterId: 301 },
  });

beforeEach(() => {
  signIn(5);
  const state = store.getState;
  const ashaCertResultTypes = [{ id: 1, certResult: 'Passed' }];
  jest.spyOn(store, 'getState').mockImplementation(() => {
    const now = state();
    return { ...now, master: { ...now.master, ashaCertResultTypes } };
  });
});
afterEach(() => jest.restoreAllMocks());

const all = (value: unknown, keys: string) => Object.fromEntries(keys.split(' ').map((key) => [key, value]));
const centre = { anganwadiCode: 'A1', anganwadiCenterName: 'One', anganwadiSevikaName: 'Kamla' };
const worker: Profile = {
  id: 4,
  userId: 40,
  userCode: 'her',
  roleId: 6,
  ...all(1, 'gender maritalStatusId religionId casteId edLevelId korvelBadgeId'),
  ...all(1, 'districtId locationTypeId blockTypeId ulbId blockId'),
  ...all('Sita Devi', 'name fatherName motherName'),
  ...all(false, 'isDisability cycle korvelBandi isKorvelGcHolder goldenCardCreated'),
  ...all('Yes', 'drugKit hbncKit hbycKit'),
  ...all(null, 'hbncTrYear hbycTrYear ncdTrYear cphcTrPC cphcTrSC cphcTrMH cphcTrOH cphcTrENT cphcTrEC'),
  ...all('null', 'cphcTrECY eatRightTr ashaCertTrYear'),
  plaTrYear: '2019',
  ashaCertResult: 1,
  mobile: '9876543210',
  aadharNo: '234567890124',
  abha: '91234567890123',
  eprn: '500000000001',
  dob: '1988-06-15',
  doj: '01-04-2015',
  hscHwcId: 401,
  gpId: 501,
  clusterId: 301,
  anmName: 'Rosy',
  villageList: [{ villageId: 601, gpId: 7, tolaName: 'Upar Para', isPrimary: true, ...centre }],
  mediaFileList: [],
};
const file = { uri: 'file', type: 'image/png' };
const about = <Given>(given: Given, role = 5) => ({ mode: 'edit' as const, role, urban: false, given });

test('a rural profile goes back whole, in the writing of the rural form', () => {
  const cphcTrOHList = [
    { topic: ' ', trainingYear: 2020, trainingMode: 1 },
    { topic: 'Malaria', trainingYear: 2021, trainingMode: 3 },
  ];
  const body = korvelProfile.body!(startOfProfile({ ...worker, picUrl: 'x', cphcTrOHList }));
  expect(body).toMatchObject({
    id: 4,
    anmName: 'Rosy',
    modeId: 1,
    modeName: 'KORVEL_REG',
    dob: '15-06-1988',
    doj: '01-04-2015',
    mobile: 9876543210,
    aadharNo: 234567890124,
    familyMob: null,
    drugKit: true,
    plaTrYear: '2019',
    hbncTrYear: null,
    eatRightTr: null,
    ashaCertResult: 'Passed',
    ashaCertResultId: 1,
    villageList: [{ villageId: 601, hscHwcId: 401, gpId: 7, tolaName: 'Upar Para' }],
    cphcTrOHList: [{ topic: 'Malaria' }],
  });
  expect(Object.keys(body).filter((key) => /mediaFileList|picUrl/.test(key))).toEqual([]);
  expect(korvelProfile.body!(body as Profile)).toEqual(body);
});

test.each([undefined, 'NA'])(
  'a first village whose hamlet is %s gets what she types, the others keep theirs',
  (tolaName) => {
    const known = { villageId: 602, tolaName: 'Purani Basti' };
    const body = korvelProfile.body!({
      ...worker,
      tolaName: 'Naya Tola',
      villageList: [{ villageId: 601, tolaName }, known],
    });
    expect(body).toMatchObject({ villageList: [{ tolaName: 'Naya Tola' }, known] });
  },
);

test.each([
  ['Purani Basti', 'Purani Basti', 'Purani Basti'],
  ['NA', '', 'NA'],
])('a profile of %s, whose village says "NA", shows "%s"', (tolaName, shown, sent) => {
  const villageList = [{ villageId: 601, tolaName: 'NA' }];
  const begun = startOfProfile({ ...worker, tolaName, villageList });
  expect(begun.tolaName).toBe(shown);
  expect(korvelProfile.body!(begun)).toMatchObject({ villageList: [{ tolaName: sent }] });
});

test.each([
  [6, 'me', 1, 'KORVEL_REG'],
  [13, 'me', 14, 'KORVEL_SATHI_REG'],
  [11, 'me', 15, 'BAF_REG'],
  [4, 'her', 1, 'KORVEL_REG'],
])('role %i saves the profile of %s in mode %i', (role, userCode, modeId, modeName) => {
  signIn(role);
  expect(korvelProfile.body!({ ...worker, userCode })).toMatchObject({ modeId, modeName });
});

test.each<[string, Profile, string | undefined, number?]>([
  ['nothing is wrong', {}, undefined],
  [
    'equal digits come first',
    { aadharNo: 777777777777, name: '' },
    'Aadhaar number cannot contain all the same digits',
  ],
  ['the village before the name', { villageList: [], name: '' }, 'Please Select Village'],
  ['the mother before the father', { motherName: '', fatherName: '' }, 'Please Enter Mother Name'],
  ['fitness before the tola', { isOld: true, tolaName: '' }, 'Please Upload Fitness Certificate'],
  ['fitness is there', { isOld: true, fitnessCertificate: file }, undefined],
  ['passed without a certificate', { ashaCertTrYear: '2020' }, 'Please upload certificate in pdf format'],
  ['the block needs none', { ashaCertTrYear: '2020' }, undefined, 4],
])('a new worker: %s', (...[, typed, complaint, role]) => {
  const values = { ...startOfProfile(worker), id: 0, ...typed };
  const verdict = check(othersForm, about(givenOf(undefined), role), values);
  expect(verdict.complaint?.texts[0] ?? Object.values(verdict.messages)[0]).toBe(complaint);
});

test('her own profile shows the photo that she sent last', () => {
  const mediaFileList = ['old', 'new'].map((name) => ({
    serviceTypeId: 2,
    fileUrl: `https://files.example/${name}.png`,
  }));
  const { photo } = startOfProfile({ ...worker, roleId: 5, userCode: 'me', mediaFileList });
  expect(photo).toMatchObject({ uri: 'https://files.example/new.png' });
});

test('a Korvel Sathi has every village of her list until she has chosen some', () => {
  store.dispatch({ type: 'MASTER_CHANGED', payload: { villagesList: [{ id: 601 }, { id: 602 }] } });
  const villagesOf = (villageList: Profile['villageList']) =>
    startOfProfile({ ...worker, roleId: 5, userCode: 'me', villageList }).villageList?.map(
      (row) => row.villageId,
    );
  expect(villagesOf([{ villageId: 601 }])).toEqual([601]);
  expect(villagesOf([])).toEqual([601, 602]);
});

test('a stored profile is old by its date of birth alone', () => {
  expect(
    startOfProfile({ ...worker, isOld: true, dob: `${new Date().getFullYear() - 30}-01-01` }).isOld,
  ).toBe(false);
  expect(startOfProfile({ ...worker, dob: '01-01-1960' }).isOld).toBe(true);
});

test('villages keep their rows and their own centre, and one is primary', () => {
  const items = [602, 601].map((id) => ({ id, label: String(id) }));
  const rows = rowsFor(items, worker.villageList!);
  expect(rows).toMatchObject([
    { villageId: 602, villageName: '602', isPrimary: false },
    worker.villageList![0]!,
  ]);
  expect(lacking(rows)).toEqual(['Please Enter Anganwadi Code']);
  const centres = ['A0', 'A1'].map((anganwadiCode) => ({ villageId: 601, anganwadiCode, gpName: 'Amarpur' }));
  expect(withDetails(rows[1]!, centres)).toMatchObject({ anganwadiCode: 'A1', gpName: 'Amarpur' });
});

describe('the places of a worker', () => {
  const around = { clusterId: 302, clusterName: 'Dhanora', hscHwcId: 402, gpId: 502 };
  beforeEach(() =>
    store.dispatch({ type: 'MASTER_CHANGED', payload: { bafVillagesList: [{ id: 602, ...around }] } }),
  );
  const given = (villageId: number, opened: Profile | undefined = worker) =>
    placesOfMoved({ ...worker, clusterName: 'Amarpur', villageList: [{ villageId }] }, opened);

  test('are those of her village once she is given another', () => {
    expect(given(602)).toEqual(around);
    expect(given(602, undefined)).toEqual(around);
  });

  test('name her new village or ward itself, too', () => {
    const own = { villageId: 601, wardId: 0 };
    const moved = (row: PlaceRow) => placesOfMoved({ ...worker, ...own, villageList: [row] }, worker);
    expect(moved({ villageId: 602 })).toMatchObject({ villageId: 602 });
    expect(moved({ wardId: 702 })).toEqual({ wardId: 702 });
  });

  test('stay while her village does, and where nothing is known of the new one', () => {
    expect([given(601), given(603)]).toEqual([{}, {}]);
  });
});

test.each([
  [
    ruralFiles[0]!,
    'image/png',
    'modeId=14 serviceTypeId=2 isCertificate=false fileTypeId=3',
    ' isCertificate=false',
  ],
  [
    ruralFiles[2]!,
    'application/pdf',
    'modeId=14 serviceTypeId=11 isCertificate=true fileTypeId=4',
    ' isCertificate=false',
  ],
  [urbanFiles[0]!, 'image/png', 'modeId=1 serviceTypeId=1 isCertificate=false fileTypeId=3', ''],
  [urbanFiles[2]!, 'application/pdf', 'modeId=1 serviceTypeId=12 isCertificate=false fileTypeId=4', ''],
])("the upload of a Korvel Sathi's file %#", (slot, type, first, second) => {
  const parts = slot.fields({ ...worker, roleId: 13 }, 'me', type) as [string, unknown][];
  expect(parts.flatMap(([name, value]) => (value === undefined ? [] : `${name}=${value}`)).join(' ')).toBe(
    `${first} mimeType=${type} userId=40${second} isCMSContent=false contentCategory=`,
  );
});

test('a ward that is chosen in the rural form is stored as a ward, not as a village', () => {
  signIn(13, 2);
  const known = { wardId: 701, wardName: 'Ward 1', isPrimary: true };
  // The phone's list of a town names its wards as villages.
  const items = [701, 702].map((id) => ({
    id,
    villageId: id,
    label: `Ward ${id}`,
    labelHindi: `वार्ड ${id}`,
  }));
  const [kept, added] = rowsFor(items, [known]);
  expect(kept).toEqual(known);
  expect(added).toMatchObject({
    wardId: 702,
    wardName: 'Ward 702',
    wardNameHn: 'वार्ड 702',
    isPrimary: false,
  });
  expect(added).not.toHaveProperty('villageId');
});

describe('in a town', () => {
  const other = { wardId: 703, isPrimary: false };
  const primary = { wardId: 701, wardName: 'One', isPrimary: true, tolaName: 'Para', ...centre };
  const urban = {
    ...worker,
    roleId: 12,
    hierarchyTypeId: 10,
    ashaCertResult: 'Passed',
    villageList: [other, primary],
  };
  const moved = { wardId: 702, wardName: 'Two', wardNameHn: 'दो' };
  beforeEach(() => signIn(11, 2));

  test('a changed ward reaches the primary row alone', () => {
    const start = startOfUrban(12, urban);
    expect(start).toMatchObject({
      hierarchyTypeId: 5,
      wardId: 701,
      ashaCertResult: 1,
      hbncTrYear: 'null',
      ...centre,
    });
    expect(urbanProfile.body!({ ...start, ...moved, anganwadiCode: 'B', tolaName: 'Naya' })).toMatchObject({
      hierarchyTypeId: 10,
      doj: '2015-04-01',
      villageList: [other, { ...primary, ...moved, anganwadiCode: 'B', tolaName: 'Naya' }],
    });
  });

  test('places go with their names, and a place that was taken back without', () => {
    const named = { ...urban, clusterId: null, clusterName: 'Shanti Nagar', blockId: 2, blockName: 'Two' };
    expect(urbanProfile.body!(startOfUrban(12, named))).toMatchObject({
      clusterName: null,
      blockName: 'Two',
    });
    expect(urbanProfile.body!({ ...startOfUrban(12), blockId: 2, blockName: 'Two' })).not.toHaveProperty(
      'blockName',
    );
  });

  test('a ward that was taken back, as that of a whole town, does not come back from her row', () => {
    const body = urbanProfile.body!({ ...startOfUrban(12, urban), hierarchyTypeId: 12, wardId: null });
    expect(startOfUrban(12, body as Profile)).toMatchObject({ wardId: null, ...centre });
  });

  test('a new worker gets one ward row, and a Korvel Sathi keeps hers', () => {
    const cphcTrOHList = [{ topic: '', trainingYear: 'null', trainingMode: null }];
    expect(urbanProfile.body!({ ...startOfUrban(12), ...moved, ...centre, cphcTrOHList })).toMatchObject({
      id: 0,
      roleId: 12,
      modeId: 1,
      modeName: 'KORVEL_REG',
      uchcId: null,
      uphcId: null,
      villageList: [{ ...moved, ...centre, isPrimary: true }],
      cphcTrOHList: [{ id: 1, topic: '', trainingYear: 'null', trainingMode: '' }],
    });
    const sathi = urbanProfile.body!(startOfUrban(13, { ...urban, roleId: 13 }));
    expect(sathi).toMatchObject({ hierarchyTypeId: 5, villageList: urban.villageList, modeId: 1 });
    const other = urbanProfile.body!(startOfUrban(13));
    expect(other).toMatchObject({ villageList: [] });
  });

  test.each<[12 | 13, boolean, Profile, string | undefined, string[]]>([
    [12, true, { abha: '1'.repeat(15), eprn: '1'.repeat(13) }, undefined, []],
    [12, true, { name: '' }, 'Please Enter KorvelName', ['name']],
    [13, false, { name: '', tolaName: '', korvelBadgeId: null }, undefined, ['name']],
    [12, false, { aadharNo: '134567890124' }, 'Aadhar Number should not start with 0 and 1', []],
    [13, true, { isOld: true }, 'Please Upload Fitness Certificate', []],
    [12, true, { isDisability: true, disabilityTypeId: 1 }, 'Upload Disability Certificate', []],
    [12, true, { ashaCertTrYear: 2022 }, 'Please Upload Result Certificate', ['ashaCertificate']],
    [12, true, { hierarchyTypeId: 12, clusterId: null, wardId: null }, undefined, []],
    [12, true, { doj: '2006-06-14' }, expect.stringContaining('15-06-2006'), ['doj']],
  ])('role %i, new %p, with %j', (roleId, isNew, typed, complaint, wrong) => {
    const values = { ...startOfUrban(12, urban), ...typed };
    const verdict = check(urbanForm({ roleId, isNew }), about({ years: [] }, 11), values);
    expect([verdict.complaint?.texts[0], Object.keys(verdict.messages)]).toEqual([complaint, wrong]);
  });
});

test('a vacant post that gets a person again is no longer vacant', () => {
  const saved = (name: string) => [
    korvelProfile.body!({ ...worker, isVacant: true, name }),
    urbanProfile.body!({ ...worker, isVacant: true, name }),
  ];
  expect(saved('Kamla')).toMatchObject([{ isVacant: false }, { isVacant: false }]);
  const vacant = { isVacant: true, name: 'Vaccant' };
  expect(saved('Vaccant')).toMatchObject([vacant, vacant]);
  // Its form begins with nothing of the woman before. Left empty, it is as before.
  const before = { ...worker, ...vacant, korvelBadgeId: 2, ashaEnrNo: '123456789012' };
  const empty = { name: '', korvelBadgeId: null, ashaEnrNo: null };
  expect([startOfProfile(before), startOfUrban(12, before)]).toMatchObject([empty, empty]);
  expect(saved('')).toMatchObject([vacant, vacant]);
  expect(korvelProfile.body!(worker)).not.toHaveProperty('isVacant');
});

test("an ANM's ward is opened, and goes back with its name under its own keys", () => {
  const ward = { wardId: 701, wardName: 'Ward 1', wardNameHn: 'वार्ड 1', hscHwcId: 402 };
  const opened = { ...worker, villageList: [ward, {}] };
  const start = startOfAnm(opened);
  expect(start).toMatchObject({ villageId: 701, villageList: [ward, {}] });
  const place = anmForm.fields.find((one) => 'name' in one && one.name === 'villageId') as unknown as {
    items: (at: object) => object[];
    fill: (item: object) => Profile;
  };
  expect(place.items({ given: opened })).toContainEqual(
    expect.objectContaining({ id: 701, label: 'Ward 1' }),
  );
  const other = { id: 702, label: 'Ward 2', labelHindi: 'वार्ड 2' };
  expect(anmProfile.body!({ ...start, villageId: 702, ...place.fill(other) })).toHaveProperty('villageList', [
    { wardId: 702, wardName: 'Ward 2', wardNameHn: 'वार्ड 2', hscHwcId: 402 },
    {},
  ]);
});

test("a new ANM's ward in a town stands under the keys of a ward", () => {
  signIn(11, 2);
  const chosenPlace = { id: 702, label: 'Ward 2', labelHindi: 'वार्ड 2' };
  const ward = { wardId: 702, wardName: 'Ward 2', wardNameHn: 'वार्ड 2' };
  const saved = anmProfile.body!({ ...startOfAnm(), villageId: 702, hscHwcId: 402, chosenPlace });
  expect(saved).toHaveProperty('villageList', [{ ...ward, hscHwcId: 402 }]);
});

const firstWard = { wardId: 701, wardCode: 'W701', hscHwcId: 402, hscHwcName: 'Amarpur', isPrimary: true };

test.each([
  ['another ward', 703, 402, [{ wardId: 703, wardName: 'Ward 3', hscHwcId: 402, isPrimary: true }, 702]],
  [
    'one of her others',
    702,
    402,
    [
      { wardId: 702, wardCode: 'W702', hscHwcId: 402, isPrimary: true },
      { ...firstWard, isPrimary: false },
    ],
  ],
  ['another centre', 701, 403, [{ wardId: 701, wardCode: 'W701', hscHwcId: 403, isPrimary: true }, 702]],
])("%s in an ANM's profile takes along nothing of the one before it", (_, villageId, hscHwcId, expected) => {
  const wards = [firstWard, { wardId: 702, wardCode: 'W702', isPrimary: false }];
  const start = startOfAnm({ ...worker, villageList: wards });
  const chosenPlace = { id: villageId, label: 'Ward 3' };
  expect(anmProfile.body!({ ...start, villageId, hscHwcId, chosenPlace })).toHaveProperty(
    'villageList',
    expected.map((row) => (row === 702 ? wards[1] : row)),
  );
});

test('the village chosen for an ANM stands in her form in whatever order it comes back, though none was marked', () => {
  const villageList = [601, 602].map((villageId) => ({ villageId, hscHwcId: 402 }));
  const sent = anmProfile.body!({ ...startOfAnm({ ...worker, villageList }), villageId: 602 }) as Profile;
  const orders = [sent.villageList!, [...sent.villageList!].reverse()];
  expect(orders.map((rows) => startOfAnm({ ...worker, villageList: rows }).villageId)).toEqual([602, 602]);
});

test("an ANM's record holds her own fields, and the form's village before her others", () => {
  expect(startOfAnm()).toMatchObject({
    id: 0,
    name: '',
    motherName: 'NA',
    dob: null,
    districtId: 101,
    clusterId: 301,
    createdBy: 9,
  });
  const start = startOfAnm({
    ...worker,
    dob: '15-06-1988',
    villageList: [{ villageId: 601, hscHwcId: 402 }, {}],
  });
  const body = anmProfile.body!({ ...start, villageId: 602 });
  expect(body).toMatchObject({
    modeId: 18,
    roleId: 8,
    hierarchyTypeId: 6,
    motherName: 'Sita Devi',
    dob: '1988-06-15',
  });
  expect(body).toHaveProperty('villageList', [{ hscHwcId: 402, villageId: 602 }, {}]);
  expect(body).not.toHaveProperty('abha');
  const { complaint, messages } = check(anmForm, about(undefined), {
    ...start,
    aadharNo: '12',
    hscHwcId: null,
  });
  expect([complaint?.texts[0], messages.aadharNo]).toEqual([
    'Please Select HSC/HWC',
    'Please enter valid Aadhar Number',
  ]);
  const inBareWard = { ...start, hscHwcId: null, hasNoCentre: true };
  expect(check(anmForm, about(undefined), inBareWard).messages).not.toHaveProperty('hscHwcId');
  expect(anmProfile.body!(inBareWard)).not.toHaveProperty('hasNoCentre');
});
