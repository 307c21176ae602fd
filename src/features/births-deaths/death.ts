import type { Id } from '@/base/values';
import { acting } from '@/records/acting';
import { enteringChain, newRecord, openedRecord, villagesOfWork } from '@/records/newRecord';

import { answersOfType } from './deathType';
import { asKept, hiddenBy, type Registration } from './registration';

type Letter = 'c' | 'p';
type Places = 'stateId' | 'districtId' | 'blockId' | 'clusterId' | 'hscHwcId' | 'villageId' | 'wardId';

/** The fields of the current address begin with "c", those of the permanent one with "p". */
type Addresses = Record<`${Letter}${Places}` | 'plocationTypeId' | 'pblockTypeId', Id> &
  Record<`${Letter}${'tolaName' | 'mohalla' | 'landmark'}`, string | null>;

/** The death of a member of a household. */
export interface Death extends Registration, Addresses {
  deceasedName: string | null;
  husbandName: string | null;
  /** The age in whole years. */
  age: number | string | null;
  familyMob: string | null;
  deathDate: string | null;
  deathTime: string | null;
  deathPlaceId: Id;
  placeDetails: string | null;
  deathCauseId: Id;
  /** General, of a mother or of a child: see `deathType.ts`. */
  deathTypeId: Id;
  /** The time of a mother's death: before, at or after the delivery. */
  deathReasonId: Id;
  rchNo: string | null;
  pincode: number | '' | null;
  /** The permanent address is the current one. */
  isCrPr: boolean;
  /** The deceased was a permanent resident of the state. */
  isPrTv: boolean;
  anmId: Id;
  anmName: string | null;
}

export const currentAddress = [
  ...(['cstateId', 'locationTypeId', 'blockTypeId', 'cdistrictId', 'cblockId', 'cclusterId'] as const),
  ...(['chscHwcId', 'cvillageId', 'cwardId', 'ctolaName', 'cmohalla', 'clandmark'] as const),
];

/** The current address, under the keys of the permanent one. */
const sameAddress = (death: Readonly<Death>): Partial<Death> => ({
  pstateId: death.cstateId,
  plocationTypeId: death.locationTypeId,
  pblockTypeId: death.blockTypeId,
  pdistrictId: death.cdistrictId,
  pblockId: death.cblockId,
  pclusterId: death.cclusterId,
  phscHwcId: death.chscHwcId,
  pvillageId: death.cvillageId,
  pwardId: death.cwardId,
  ptolaName: death.ctolaName,
  pmohalla: death.cmohalla,
  plandmark: death.clandmark,
});

export const permanentAddress = Object.keys(sameAddress({} as Death)) as (keyof Death)[];

export const noPermanentAddress = {
  pdistrictId: null,
  pblockId: null,
  pclusterId: null,
  phscHwcId: null,
  pvillageId: null,
  pwardId: null,
  ptolaName: null,
  pmohalla: null,
  plandmark: null,
} satisfies Partial<Death>;

export const hasPermanentAddress = (death: Readonly<Death>): boolean =>
  Object.keys(noPermanentAddress).some((name) => !!death[name as keyof typeof noPermanentAddress]);

export function deathBody(values: Death) {
  const following = { ...(values.isCrPr && sameAddress(values)), ...answersOfType(values) };
  return { ...asKept(values), ...following, ...hiddenBy(following, values) };
}

function fixedValues() {
  const { user } = acting();
  return {
    ...enteringChain(),
    mode: 13,
    priority: '13',
    requestTypeId: 1,
    korvelId: user?.id ?? null,
    workingOnBehalfOfOthers: '',
  };
}

function newDeath(): Death {
  const { user } = acting();
  const { year: _, ...begun } = newRecord();
  const [first] = villagesOfWork();
  // Keys of the request that no field fills.
  const unasked = { hscId: null, mctsNo: null, otherplace: '' };
  return {
    ...begun,
    ...fixedValues(),
    ...unasked,
    hashCode: null,
    familyMbrId: '',
    wardId: first?.wardId || null,
    mohalla: '',
    religionId: Number(user?.religionId) || null,
    casteId: Number(user?.casteId) || null,
    deathTypeId: null,
    deceasedName: '',
    motherName: null,
    fatherName: null,
    husbandName: null,
    dob: '',
    age: '',
    genderId: 1,
    familyMob: null,
    deathDate: '',
    deathTime: '',
    deathPlaceId: null,
    placeDetails: null,
    deathCauseId: null,
    deathReasonId: null,
    rchNo: null,
    cstateId: begun.stateId,
    cdistrictId: begun.districtId,
    cblockId: begun.blockId,
    cclusterId: begun.clusterId,
    chscHwcId: begun.hscHwcId,
    cvillageId: begun.villageId,
    cwardId: begun.wardId,
    ctolaName: '',
    cmohalla: '',
    clandmark: '',
    pincode: '',
    isCrPr: false,
    isPrTv: false,
    ...noPermanentAddress,
    pstateId: begun.stateId,
    plocationTypeId: begun.locationTypeId,
    pblockTypeId: begun.blockTypeId,
    ptolaName: '',
    pmohalla: '',
    plandmark: '',
    anmId: (user?.anmId as Id | undefined) ?? '',
    anmName: String(user?.anmName ?? ''),
  };
}

/** The values with which the form opens. Where an opened death has none, it gets those of a new one. */
export function startOfDeath(opened?: Death): Death {
  const begun = newDeath();
  if (!opened) return begun;
  const own = Object.fromEntries(Object.entries(opened).filter(([, value]) => (value ?? null) !== null));
  // An address that she has chosen only in part is not filled up with the worker's places.
  const places = ['cblockId', 'cclusterId', 'chscHwcId', 'cvillageId', 'cwardId', 'pwardId'] as const;
  const chosen = opened.cdistrictId ? places.map((name) => [name, opened[name] ?? null]) : [];
  const { year: _, ...values } = openedRecord<Death>({
    ...opened,
    ...begun,
    ...own,
    ...Object.fromEntries(chosen),
  });
  return {
    ...values,
    ...fixedValues(),
    pincode: values.pincode || '',
    // A death with one address holds it twice. If she takes the tick back, she begins with an empty one, no copy.
    ...(values.isCrPr && !values.hidden && noPermanentAddress),
    ...values.hidden,
  };
}
