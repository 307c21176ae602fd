// What each of the profile forms sends.
import { DateHelper } from '@/base/dates';
import { t } from '@/base/texts';
import { without, withOnly } from '@/base/values';
import { sameId, type PickItem } from '@/components/pickers/items';
import { acting } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { RoleId } from '@/records/chain';
import { Hierarchy, isUrban } from '@/records/places';

import { anmProfileMode, profileMode } from './modes';
import {
  certResultOf,
  datesOf,
  each,
  isOwn,
  isVacantPost,
  NONE,
  notSent,
  trainings,
  VACANT,
  type PlaceRow,
  type Profile,
} from './profile';
import { profileRules } from './rules';
import { profileOfRole } from './uploads';

const orNull = (value: unknown) => (value === '' || value === undefined ? null : value);

/** Her other trainings: who empties the topic of one has taken it out. */
export const namedTrainings = ({ cphcTrOHList }: Profile) =>
  (cphcTrOHList ?? []).filter(({ topic }) => topic?.trim());

/** The id of her certification's result. Of one that the phone's list lacks, it stays as it is. */
export const resultIdOf = ({ ashaCertResult: result, ashaCertResultId }: Profile) =>
  certResultOf(result)?.id ?? (result === NONE || orNull(result) === null ? null : ashaCertResultId);

/** A stored or a typed profile, written as the rural form writes it. */
export function ruralAnswers(profile: Profile): Profile {
  const chosen = profile.ashaCertResult === NONE ? null : orNull(profile.ashaCertResult);
  return {
    ...each(profile, Object.keys(profileRules), orNull),
    ...each(profile, trainings, (year) => (year === NONE ? null : orNull(year))),
    // A number that the server masks goes back as it came.
    ...each(profile, ['mobile', 'aadharNo'], (digits) => Number(digits) || orNull(digits)),
    ...datesOf(profile, DateHelper.formatToOnlyDate),
    ashaCertResult: certResultOf(chosen)?.label ?? chosen,
    ashaCertResultId: resultIdOf(profile),
  };
}

/** A post that has a person again is no longer vacant. */
function vacancyOf(profile: Profile) {
  if (!profile.isVacant) return {};
  return isVacantPost(profile) ? { isVacant: true, name: VACANT } : { isVacant: false };
}

/** The hamlet that the form shows: that of her first village. */
export const hamletOf = ([first]: readonly PlaceRow[]): string =>
  String(first?.tolaName ?? '').replace(/^NA$/, '');

export function ruralBody(profile: Profile): Profile {
  const { modeId, modeName } = profileOfRole(isOwn(profile) ? acting().user?.roleId : undefined);
  // What the form shows of her first village holds for every village that names nothing of its own.
  const { tolaName, hscHwcId, gpId } = profile;
  const first = hamletOf(profile.villageList ?? []);
  const isTypedAnew = !!first && String(tolaName ?? '') !== first;
  const placeOf = (row: PlaceRow) => ({
    tolaName: isTypedAnew ? tolaName : hamletOf([row]) || tolaName || row.tolaName,
    hscHwcId: row.hscHwcId || hscHwcId,
    gpId: row.gpId || gpId,
  });
  return {
    ...without(profile, notSent),
    ...ruralAnswers(profile),
    ...vacancyOf(profile),
    modeId,
    modeName,
    villageList: (profile.villageList ?? []).map((row) => ({ ...row, ...placeOf(row) })),
    cphcTrOHList: namedTrainings(profile).map((row) => ({
      ...row,
      trainingYear: row.trainingYear === NONE ? t('None') : row.trainingYear,
    })),
  };
}

export const centreFields = ['anganwadiCenterName', 'anganwadiCode', 'anganwadiSevikaName'];

export const primaryOf = ({ villageList }: Profile): PlaceRow | undefined =>
  villageList?.find(({ isPrimary }) => isPrimary) ?? villageList?.[0];

/** An ANM's places in one order, the primary one first: each server has its own, and that is nobody's correction. */
export function inAnmOrder(rows: readonly PlaceRow[]): PlaceRow[] {
  const first = primaryOf({ villageList: rows });
  const idOf = ({ villageId, wardId }: PlaceRow) => Number(villageId || wardId) || 0;
  const others = rows.filter((row) => row !== first).sort((one, other) => idOf(one) - idOf(other));
  return first ? [first, ...others] : [];
}

/** What an urban form shows of a worker's primary row. */
export function ofWardRow(profile: Profile): Partial<Profile> {
  const row: PlaceRow = { ...primaryOf(profile) };
  if (profile.tolaName) row.tolaName = profile.tolaName;
  const names = ['wardId', 'wardName', 'wardNameHn', 'tolaName', ...centreFields];
  return withOnly(
    row,
    names.filter((name) => row[name]),
  );
}

const withoutWard = { wardId: null, wardName: null, wardNameHn: null };

/** The form's ward and anganwadi centre stand in her primary row. Her other rows stay as they are. */
function wardRows(profile: Profile): readonly PlaceRow[] {
  const { id, wardId, wardName, wardNameHn, villageList } = profile;
  // A ward that was taken back leaves her row, too: else it would come back from there.
  const ward = wardId ? { wardId, wardName, wardNameHn } : wardId === null && withoutWard;
  const centre = each(profile, centreFields, (value) => value);
  const primary = primaryOf(profile);
  if (!primary) return wardId ? [{ ...ward, isPrimary: true, ...(!id && centre) }] : [];
  // The rural form, in which she keeps her own profile, reads the tola from the row.
  const tola = primary.tolaName ? { tolaName: profile.tolaName } : undefined;
  return (villageList ?? []).map((row) => (row === primary ? { ...row, ...ward, ...centre, ...tola } : row));
}

/** The places that the urban forms choose. A stored profile has each with its names. */
const levels = ['district', 'ulb', 'block', 'uchc', 'uphc', 'cluster', 'hscHwc', 'ward'];
const namesOf = (level: string) => [`${level}Name`, `${level}NameHn`];

/** A place that was taken back takes its names along. */
const withoutPlace = (profile: Profile) =>
  Object.fromEntries(
    levels
      .filter((level) => !profile[`${level}Id`])
      .flatMap(namesOf)
      .flatMap((name) => (name in profile ? [[name, null]] : [])),
  );

export function urbanBody(profile: Profile): Profile {
  const isWorker = Number(profile.roleId) !== RoleId.KORVEL_SATHI_URBAN;
  const { modeId, modeName } = profileMode;
  return {
    ...without(profile, profile.id ? notSent : [...notSent, ...levels.flatMap(namesOf)]),
    ...(profile.id && withoutPlace(profile)),
    ...vacancyOf(profile),
    ...datesOf(profile),
    ...each(profile, ['familyMob', 'ashaEnrNo', 'ashaCertResult'], orNull),
    // An id that the rural form has written must not go on naming an earlier result.
    ...('ashaCertResultId' in profile && {
      ashaCertResultId: certResultOf(profile.ashaCertResult)?.id ?? null,
    }),
    modeId,
    modeName,
    hierarchyTypeId: isWorker ? Hierarchy.ward : Hierarchy.cluster,
    villageList: isWorker ? wardRows(profile) : (profile.villageList ?? []),
    cphcTrOHList: (profile.cphcTrOHList ?? []).map(({ topic, trainingYear, trainingMode }, place) => ({
      id: place + 1,
      topic: topic ?? '',
      trainingYear: trainingYear ?? '',
      trainingMode: trainingMode ?? '',
    })),
  };
}

/**
 * The place that an ANM's form shows, a village or in a town a ward, before her others. Another place or health centre
 * takes along nothing of the one before it.
 */
function placesOfAnm({ villageList, villageId = null, hscHwcId = null, chosenPlace }: Profile): PlaceRow[] {
  const first = primaryOf({ villageList });
  const others = (villageList ?? []).filter((row) => row !== first);
  const isWard = !first?.villageId && (!!first?.wardId || isUrban(acting().user));
  const level = isWard ? 'ward' : 'village';
  if (!first) return [{ hscHwcId, [`${level}Id`]: villageId }];
  const isShown = (row: PlaceRow) => sameId(row[`${level}Id`], villageId);
  const { label, labelHindi } = (chosenPlace ?? {}) as Partial<PickItem>;
  const chosen = { [`${level}Id`]: villageId, [`${level}Name`]: label, [`${level}NameHn`]: labelHindi };
  const { isPrimary } = first;
  const held = villageId ? ([first, ...others].find(isShown) ?? chosen) : first;
  const shown = isAlike(held.hscHwcId, hscHwcId) ? held : without(held, ['hscHwcName', 'hscHwcNameHn']);
  // One of her others only comes before the first: that stays hers. The mark tells which is which in any order.
  const isHers = others.includes(held);
  return inAnmOrder([
    { ...shown, hscHwcId, ...(isHers ? { isPrimary: true } : isPrimary !== undefined && { isPrimary }) },
    ...(isHers ? [{ ...first, isPrimary: false }] : []),
    ...others.filter((row) => !isShown(row)),
  ]);
}

/** All that an ANM's record holds: what her form starts with, and what it sends. */
export function anmRecord(anm: Profile): Profile {
  const { user } = acting();
  const { villageId = null, hscHwcId = null } = anm as PlaceRow;
  return {
    id: anm.id ?? 0,
    createdBy: user?.id,
    modeId: anmProfileMode.modeId,
    modeName: anmProfileMode.modeName,
    roleId: RoleId.ANM,
    locationTypeId: user?.locationTypeId,
    hierarchyTypeId: Hierarchy.hscHwc,
    // Her form asks for neither: a profile keeps those that it has.
    ...each(anm, ['motherName', 'fatherName'], (name) => name || 'NA'),
    ...each(anm, ['hashCode', 'userId', 'userCode', 'aadharNo', 'gramPanchayatId'], orNull),
    ...each(anm, ['stateId', 'districtId', 'blockId', 'blockTypeId', 'clusterId'], orNull),
    ...each(anm, ['name', 'gender', 'casteId', 'religionId', 'mobile', 'emailId'], (value) => value ?? ''),
    dob: datesOf(anm).dob,
    villageId,
    hscHwcId,
    villageList: placesOfAnm(anm),
  };
}
