// What a month's work earns. This is the worker's pay: plain functions, so that each rule can be tested alone.
import { withLatinDigits } from '@/base/values';
import { sameId } from '@/components/pickers/items';

type Amount = number | string | null;

export interface Incentive {
  id: number;
  incentive: string;
  incentiveHn?: string | null;
  /** JSON text of the ids of the districts in which the incentive is paid. */
  eligDistricts?: string | null;
  isEditAllowed?: boolean | null;
  remarks?: string | null;
  remarksHn?: string | null;
  labelName?: string | null;
  labelNameHn?: string | null;
}

export interface IncentiveRow extends Incentive {
  isSelected: false;
  sysCount: number | string;
  sysAmount: number | string;
  claimedCount: Amount;
  claimedAmount: Amount;
}

export interface IncentiveSubGroup<Row = IncentiveRow> {
  /** Null for the incentives that stand directly under their group. */
  id: number | null;
  subGrp?: string | null;
  subGrpHn?: string | null;
  incentiveModel: readonly Row[];
}

export interface IncentiveGroup<Row = IncentiveRow> {
  id: number;
  grp: string;
  grpHn?: string | null;
  subGrpModel: readonly IncentiveSubGroup<Row>[];
}

/** A line of the server's projection, or of a claim that it holds. */
export interface IncentiveValue {
  masterIncentivesId: number | string;
  sysCount?: Amount;
  sysGenCount?: Amount;
  sysAmount?: Amount;
  sysGenAmt?: Amount;
  claimedCount?: Amount;
  claimedAmount?: Amount;
  isOverridden?: boolean | null;
}

export interface IncentiveMatrixRow {
  incentiveId: number | string;
  locationTypeId: number | string;
  amtQty: Amount;
  maxQty?: Amount;
}

const listed = <Item>(list: readonly Item[] | null | undefined): readonly Item[] =>
  Array.isArray(list) ? list : [];

/** The counts and amounts of a listed line, whichever names the server gives them. */
function countsOf(value?: IncentiveValue) {
  // A claimed 0 travels as "overridden" without a count. It stays 0, or the system's amount would be claimed again.
  const unless = value?.isOverridden ? 0 : null;
  return {
    sysCount: value?.sysCount || value?.sysGenCount || 0,
    sysAmount: value?.sysAmount || value?.sysGenAmt || 0,
    claimedCount: value?.claimedCount || unless,
    claimedAmount: value?.claimedAmount || unless,
  };
}
type Counts = ReturnType<typeof countsOf>;

export function buildIncentiveRows(
  groups: readonly IncentiveGroup<Incentive>[],
  values: readonly IncentiveValue[] | null | undefined,
): IncentiveGroup[] {
  const byId = new Map(listed(values).map((value) => [String(value.masterIncentivesId), value]));
  const rowOf = (incentive: Incentive): IncentiveRow => ({
    ...incentive,
    isSelected: false,
    ...countsOf(byId.get(String(incentive.id))),
  });
  return groups.map((group) => ({
    ...group,
    subGrpModel: listed(group.subGrpModel)
      .filter(({ incentiveModel }) => listed(incentiveModel).length > 0)
      .map((sub) => ({ ...sub, incentiveModel: sub.incentiveModel.map(rowOf) })),
  }));
}

export interface Rate {
  rate: number;
  most?: number;
}

/**
 * The rate and maximum of an incentive. Without a row for her location type it pays 0, with the first row's maximum.
 */
export function rateOf(
  matrix: readonly IncentiveMatrixRow[],
  incentiveId: number,
  locationTypeId?: number,
): Rate {
  const rows = matrix.filter((row) => sameId(row.incentiveId, incentiveId));
  const own = rows.find((row) => sameId(row.locationTypeId, locationTypeId));
  const most = (own ?? rows[0])?.maxQty;
  return {
    rate: Number(own?.amtQty) || 0,
    most: most === null || most === undefined ? undefined : Number(most),
  };
}

/** A typed count. What is no whole number counts as 0: a pasted "1.5" would claim 15 if its point were dropped. */
export function countOf(typed: string): number {
  const count = Number(withLatinDigits(typed));
  return Number.isSafeInteger(count) && count > 0 ? count : 0;
}

/** Claims a count for one incentive of one group, cut to its maximum. */
export function toggleInputTwo(
  groups: readonly IncentiveGroup[],
  groupId: number,
  incentiveId: number,
  typed: string,
  { rate, most = Infinity }: Rate,
): IncentiveGroup[] {
  const claimedCount = Math.min(countOf(typed), most);
  const claim = (row: IncentiveRow) =>
    row.id === incentiveId ? { ...row, claimedCount, claimedAmount: rate * claimedCount } : row;
  return groups.map((group) =>
    group.id === groupId
      ? {
          ...group,
          subGrpModel: group.subGrpModel.map((sub) => ({
            ...sub,
            incentiveModel: sub.incentiveModel.map(claim),
          })),
        }
      : group,
  );
}

export const allRows = (groups: readonly IncentiveGroup[]) =>
  groups.flatMap(({ subGrpModel }) => subGrpModel.flatMap(({ incentiveModel }) => incentiveModel));

/** A claimed amount replaces the system's, also when it is lower or 0. Rows of other districts count too. */
const totalOf = (rows: readonly Counts[]): number =>
  rows.reduce((sum, row) => sum + (Number(row.claimedAmount ?? row.sysAmount) || 0), 0);

export const calculateTotalInput3 = (groups: readonly IncentiveGroup[]): number => totalOf(allRows(groups));

const detailOf = (masterIncentivesId: number | string, row: Counts) => ({
  id: 0,
  masterIncentivesId,
  sysGenCount: row.sysCount,
  sysGenAmt: row.sysAmount,
  claimedCount: row.claimedCount || null,
  claimedAmount: row.claimedAmount || null,
  isOverridden: row.claimedCount !== null && row.claimedAmount !== null,
});

export const detailsOf = (groups: readonly IncentiveGroup[], isNew: boolean) =>
  allRows(groups).map((row) => ({
    ...detailOf(row.id, row),
    ...(isNew && { isEditAllowed: row.isEditAllowed ?? false }),
  }));

/** The lines of a listed claim, as its request has them. */
export const detailsListed = (values: readonly IncentiveValue[]) =>
  values.map((value) => detailOf(value.masterIncentivesId, countsOf(value)));

export const totalOfDetails = (values: readonly IncentiveValue[]): number => totalOf(values.map(countsOf));

/**
 * The lines of a stored claim, with a mark on those that she has claimed as 0. The server tells them like lines that
 * she has left alone, without a count, and the next save would claim them. But the claim's `amount` lacks them: where
 * its lines make 290 and it is 200, the line of 90 is one that she has claimed as 0. Where several choices of lines
 * make up what is missing, none is marked.
 */
export function asClaimed(
  values: readonly IncentiveValue[],
  amount: Amount | undefined,
  mayClaim: (value: IncentiveValue) => boolean,
): readonly IncentiveValue[] {
  const surplus = totalOfDetails(values) - Number(amount);
  if (!(surplus > 0) || values.some(({ isOverridden }) => typeof isOverridden === 'boolean')) return values;
  // For each sum, the lines that add up to it: none where several choices do.
  const lines = new Map<number, readonly IncentiveValue[] | undefined>([[0, []]]);
  for (const value of values) {
    const { sysAmount, claimedAmount } = countsOf(value);
    if (claimedAmount !== null || !Number(sysAmount) || !mayClaim(value)) continue;
    for (const [sum, others] of [...lines]) {
      const next = sum + Number(sysAmount);
      if (next <= surplus) lines.set(next, lines.has(next) ? undefined : others && [...others, value]);
    }
  }
  const asNone = lines.get(surplus) ?? [];
  return values.map((value) => (asNone.includes(value) ? { ...value, isOverridden: true } : value));
}

export function isPaidIn({ eligDistricts }: Incentive, districtId?: number | null): boolean {
  if (!eligDistricts?.trim()) return true;
  try {
    const districts: unknown = JSON.parse(eligDistricts);
    if (districts === null) return true;
    return (
      Array.isArray(districts) && (districts.length === 0 || districts.some((id) => sameId(id, districtId)))
    );
  } catch {
    return false;
  }
}
