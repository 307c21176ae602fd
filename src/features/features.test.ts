import { t } from '@/base/texts';
import { nameOf } from '@/records/rows';

import { kinds } from './kinds';
import { RecordMode } from './modes';

jest.mock('@/components/theme/AppText', () => {
  throw new Error('The background task needs the list of kinds, and must load no screen with it');
});

test('the kinds are downloaded feature by feature, and the lists that follow from others last', () => {
  const order = kinds.map(({ entity }) => entity);
  expect(order.slice(0, 3)).toEqual([
    'FamilyRegistration',
    'EligibleCoupleRegistration',
    'EligibleCoupleTrackingRegistration',
  ]);
  expect(order.slice(-5)).toEqual([
    'ChildList',
    'ChildListDetail',
    'HomeVisit',
    'BirthRegistrationmtc',
    'ChildVaccinationOverview',
  ]);
});

test('work without a screen has the Hindi name of every kind', () => {
  expect(kinds.map(({ title }) => t(title)).filter((title) => !/[\u0900-\u097F]/.test(title))).toEqual([]);
});

test('no two kinds share the number or the counts by which the server knows them', () => {
  // Surveys of the diarrhoea campaign are home surveys.
  const modes = Object.values(RecordMode).filter(({ key }) => key !== 'orsCampaign');
  const names = modes.flatMap(({ modeId, counts }) => [modeId, ...(counts ?? [])]);
  expect(names.filter((name, place) => names.indexOf(name) !== place)).toEqual([]);
});

// Beside each that waits stands "Delete".
test.each([
  ['FamilyRegistration', { name: 'Ganesh Sahu' }, { mobNo: '9876501234' }, { mobNo: '9876509999' }],
  [
    'EligibleCoupleRegistration',
    { femaleName: 'Sunita' },
    { husbandName: 'Ramesh' },
    { husbandName: 'Mohan' },
  ],
  ['PWRegistration', { femaleName: 'Sunita' }, { husbandName: 'Ramesh' }, { husbandName: 'Mohan' }],
  [
    'EligibleCoupleTrackingRegistration',
    { femaleName: 'Sunita' },
    { husbandName: 'Ramesh' },
    { husbandName: 'NA' },
  ],
  ['ANCRegistration', { femaleName: 'Sunita' }, { visitDate: '2026-01-05' }, { visitDate: '2026-02-05' }],
  ['BirthRegistration', { childName: 'Baby' }, { motherName: 'Sunita' }, { motherName: 'Radha' }],
  ['HomeVisit', { childName: 'Baby' }, { motherName: 'Sunita' }, { motherName: 'Radha' }],
  ['ChildVaccination', { beneficiaryName: 'Baby' }, { guardianName: 'Sunita' }, { guardianName: 'Radha' }],
  ['MTC', { childName: 'Riya' }, { motherName: 'Sunita' }, { motherName: 'Radha' }],
])('two new ones of one name can be told apart: %s', (name, record, one, other) => {
  const kind = kinds.find(({ entity }) => entity === name)!;
  expect(nameOf(kind, { ...record, ...one })).not.toBe(nameOf(kind, { ...record, ...other }));
});
