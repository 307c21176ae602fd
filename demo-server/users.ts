import { RecordMode } from '@/features/modes';
import { RoleId } from '@/records/chain';

import { places, type Place } from './places';
import type { Fields } from './store';

interface DemoUser {
  userCode: string;
  password: string;
  roleId: number;
  role: string;
  name: string;
  nameHn: string;
  /** What this user demonstrates. */
  about: string;
}

/** Every user begins with this password; the one-time password is always the same too. */
export const password = 'demo1234';
export const oneTimePassword = '123456';

const roleNames: Record<number, [name: string, nameHn: string]> = {
  [RoleId.KORVEL_RURAL]: ['KORVEL', 'कोरवेल'],
  [RoleId.KORVEL_URBAN]: ['KORVEL', 'कोरवेल'],
  [RoleId.KORVEL_SATHI_RURAL]: ['KORVEL SATHI', 'कोरवेल साथी'],
  [RoleId.KORVEL_SATHI_URBAN]: ['KORVEL SATHI', 'कोरवेल साथी'],
  [RoleId.BAF]: ['BAF', 'बीएएफ'],
  [RoleId.UCF]: ['UCF', 'यूसीएफ'],
  [RoleId.ANM]: ['ANM', 'एएनएम'],
};
export const roleName = (roleId: number) => roleNames[roleId]?.[0] ?? '';

type Person = [userCode: string, roleId: number, name: string, nameHn: string, place: Place, about: string];

const named = (level: 'block' | 'cluster' | 'hscHwc' | 'village' | 'ward', name: string): Place => {
  const place = places[level].find((one) => one[`${level}Name`] === name);
  if (!place) throw new Error(`No ${level} is called ${name}`);
  return place;
};

const people: Person[] = [
  [
    '61000001',
    6,
    'Sunita Markam',
    'सुनीता मरकाम',
    named('village', 'Amarpur'),
    'rural, records of every kind',
  ],
  ['61000002', 6, 'Radha Netam', 'राधा नेताम', named('village', 'Karanpura'), 'rural, some records'],
  ['61000003', 6, 'Meena Dhruw', 'मीना ध्रुव', named('village', 'Dhanora'), 'rural, some records'],
  ['61000004', 6, 'Lata Sahu', 'लता साहू', named('village', 'Sonbarsa'), 'rural, no records yet'],
  ['62000001', 12, 'Shabana Khan', 'शबाना खान', named('ward', 'Ward 1 Shanti Nagar'), 'urban, some records'],
  ['62000002', 12, 'Geeta Yadav', 'गीता यादव', named('ward', 'Ward 2 Station Para'), 'urban, no records yet'],
  ['51000001', 5, 'Pushpa Thakur', 'पुष्पा ठाकुर', named('cluster', 'Amarpur'), 'rural, two workers'],
  ['51000002', 5, 'Savitri Patel', 'सावित्री पटेल', named('cluster', 'Dhanora'), 'rural, two workers'],
  ['51000003', 5, 'Nirmala Verma', 'निर्मला वर्मा', named('cluster', 'Semariya'), 'rural, 30 workers'],
  ['53000001', 13, 'Farida Begum', 'फरीदा बेगम', named('cluster', 'Shanti Nagar'), 'urban, two workers'],
  ['41000001', 4, 'Manoj Tiwari', 'मनोज तिवारी', named('block', 'Belpani'), 'rural block'],
  ['42000001', 11, 'Anjali Dubey', 'अंजलि दुबे', named('block', 'Chandanpur Nagar'), 'urban block'],
  ['81000001', 8, 'Sister Rosy Minj', 'सिस्टर रोजी मिंज', named('hscHwc', 'Amarpur'), 'health centre'],
];

const firstNames = [
  ['Asha', 'आशा'],
  ['Kiran', 'किरण'],
  ['Usha', 'उषा'],
  ['Bhagwati', 'भगवती'],
  ['Durga', 'दुर्गा'],
  ['Jyoti', 'ज्योति'],
] as const;
const lastNames = [
  ['Korram', 'कोर्राम'],
  ['Sidar', 'सिदार'],
  ['Nishad', 'निषाद'],
  ['Kashyap', 'कश्यप'],
  ['Rathia', 'राठिया'],
] as const;

const semariya = places.village.filter((village) => village.clusterName === 'Semariya');
for (const [index, village] of semariya.entries()) {
  const [first, firstHn] = firstNames[index % firstNames.length] ?? firstNames[0];
  const [last, lastHn] = lastNames[Math.floor(index / firstNames.length)] ?? lastNames[0];
  people.push([String(61000101 + index), 6, `${first} ${last}`, `${firstHn} ${lastHn}`, village, '']);
}

// More people in the towns, so that each filter of the urban lists leaves somebody out.
people.push(
  [
    '53000002',
    13,
    'Hemlata Soni',
    'हेमलता सोनी',
    named('cluster', 'Bazar Para'),
    'urban, three locked workers',
  ],
  ['62000003', 12, 'Rukhsar Ali', 'रुखसार अली', named('ward', 'Ward 4 Bazar Para'), ''],
  ['62000004', 12, 'Tulsi Dewangan', 'तुलसी देवांगन', named('ward', 'Ward 4 Bazar Para'), ''],
  ['62000005', 12, 'Neelam Gupta', 'नीलम गुप्ता', named('ward', 'Ward 5 Naya Talab'), ''],
  ['53000003', 13, 'Chitra Mishra', 'चित्रा मिश्रा', named('cluster', 'Mandir Para'), ''],
  ['62000006', 12, 'Yamini Sen', 'यामिनी सेन', named('ward', 'Ward 6 Mandir Para'), ''],
);

// A record of the deworming day names an ANM of the worker's own cluster.
people.push(
  ['81000002', 8, 'Sister Anita Toppo', 'सिस्टर अनीता टोप्पो', named('cluster', 'Shanti Nagar'), ''],
  ['81000003', 8, 'Sister Prabha Ekka', 'सिस्टर प्रभा एक्का', named('hscHwc', 'Dhanora'), ''],
  ['81000004', 8, 'Sister Nisha Kujur', 'सिस्टर निशा कुजूर', named('hscHwc', 'Semariya'), ''],
  ['81000005', 8, 'Sister Alka Lakra', 'सिस्टर अलका लकड़ा', named('cluster', 'Bazar Para'), ''],
  ['81000006', 8, 'Sister Seema Tirkey', 'सिस्टर सीमा तिर्की', named('cluster', 'Mandir Para'), ''],
);

/** The users who can sign in. Those with a description are worth trying first. */
export const users: DemoUser[] = people.map(([userCode, roleId, name, nameHn, , about]) => ({
  userCode,
  password,
  roleId,
  role: roleName(roleId),
  name,
  nameHn,
  about,
}));

// The level of the place to which a role belongs, as the server numbers it.
const hierarchyOf: Record<number, number> = { 12: 10, 11: 12, 8: 6 };

/** The villages or wards for which somebody at this place is responsible. */
export const villagesAt = (place: Fields): Fields[] => {
  const around = place.locationTypeId === 2 ? places.ward : places.village;
  const levels = ['villageId', 'wardId', 'hscHwcId', 'clusterId', 'blockId'];
  const level = levels.find((one) => Number(place[one] ?? 0) > 0) ?? 'blockId';
  return around.filter((one) => one[level] === place[level]).map((one) => ({ ...one }));
};

/** A person's profile as the server keeps it; her account is part of it. */
function profileOf([userCode, roleId, name, nameHn, place]: Person, id: number): Fields {
  const isSupervisor = roleId === 4 || roleId === 11;
  const mode = isSupervisor ? RecordMode.bafProfile : RecordMode.profile;
  const digits = String(id).padStart(4, '0');
  return {
    clusterId: 0,
    hscHwcId: 0,
    gpId: 0,
    villageId: 0,
    wardId: 0,
    ...place,
    id,
    userId: id,
    userCode,
    roleId,
    name,
    nameHn,
    roleName: roleName(roleId),
    roleNameHn: roleNames[roleId]?.[1],
    modeId: roleId === 8 ? RecordMode.anmProfile.modeId : mode.modeId,
    modeName: roleId === 8 ? RecordMode.anmProfile.modeName : mode.modeName,
    hierarchyTypeId: hierarchyOf[roleId] ?? 5,
    requestTypeId: 1,
    statusId: 14,
    approvedLevelId: 8,
    villageList: isSupervisor
      ? []
      : villagesAt(place).map((one, index) => ({ ...one, isPrimary: index === 0 })),
    mobile: `98765${digits}0`,
    dob: '1988-06-15',
    doj: '2015-04-01',
    gender: 2,
    fatherName: 'Ramlal',
    motherName: 'Phulbai',
    husbandName: 'Suresh',
    maritalStatusId: 1,
    religionId: 1,
    casteId: 4,
    edLevelId: 3,
    isDisability: false,
    aadharNo: `70001234${digits}`,
    abha: `9100000000${digits}`,
    eprn: `50000000${digits}`,
    korvelBadgeId: (id % 4) + 1,
    anmName: 'Sister Rosy Minj',
    hashCode: null,
  };
}

export const profiles = (): Fields[] => people.map((person, index) => profileOf(person, index + 1));
