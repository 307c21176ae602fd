import { AppOkAlert } from '@/base/alerts';
import { publish } from '@/base/events';
import { t, text } from '@/base/texts';
import { ofUser } from '@/records/acting';
import { isAlike } from '@/records/alike';
import { findOut } from '@/records/lookAgain';
import { api, dataOf, isOk, isUnanswered, messageOf, outcomeOf } from '@/server/api';
import type { Worker } from '@/state';

import { profileMode } from '../profile/modes';
import { VACANT } from '../profile/profile';

/** What belongs to the post, and stays with it. */
// prettier-ignore
const kept = [
  'roleId', 'userCode', 'userId', 'hashCode', 'stateId', 'districtId', 'blockTypeId', 'locationTypeId', 'blockId',
  'hierarchyTypeId', 'villageList', 'gpId',
];

/** What belongs to the woman who has left it. */
// prettier-ignore
const emptied = [
  'cugNumber', 'mobile', 'emailId', 'familyMob', 'dob', 'doj', 'gender', 'fatherName', 'motherName', 'husbandName',
  'maritalStatusId', 'casteId', 'isDisability', 'disabilityTypeId', 'awwSevikaName', 'awwSevikaMob', 'vhsncName',
  'vhsncMob', 'ksName', 'ksMob', 'rbttName', 'rbttMob', 'ubttName', 'ubttMob', 'fpBttName', 'fpBttMob',
  'rkskBttName', 'rkskBttMobile', 'sttName', 'sttMob', 'moicName', 'moicMob', 'edLevelId', 'plaTrYear', 'hbncTrYear',
  'hbycTrYear', 'ncdTrYear', 'ashaCertTrYear', 'ashaCertResult', 'cphcTrPC', 'cphcTrSC', 'cphcTrMH', 'cphcTrEC',
  'cphcTrENT', 'cphcTrECY', 'cphcTrOH', 'drugKit', 'hbncKit', 'hbycKit', 'cycle', 'aadharNo', 'abha', 'pmjjBy',
  'pmsBy', 'eprn', 'entryDate', 'priority', 'religionId', 'pvtgs', 'goldenCardCreated', 'isKorvelGcHolder',
  'korvelGcNo', 'goldenCardNo', 'clusterId', 'hscHwcId', 'tolaName', 'anmName', 'anmMobile', 'dpcName', 'dpcMob',
  'cphcTrOHList', 'status', 'rstatus', 'isEmail',
];

/** The field of her profile that goes as `createdBy`. */
export type Creator = 'userId' | 'createdBy';

/** The profile that takes the place of a worker's own. */
export const vacantPost = (worker: Worker, creator: Creator) => ({
  ...Object.fromEntries(emptied.map((field) => [field, null])),
  ...Object.fromEntries(kept.map((field) => [field, worker[field] ?? null])),
  id: worker.userId,
  createdBy: worker[creator] ?? null,
  name: VACANT,
  isVacant: true,
  requestType: 1,
  modeId: profileMode.modeId,
  modeName: profileMode.modeName,
});

/** Marks a worker's post as vacant. Her row keeps her name until the list is loaded again. */
export async function callVacent(worker: Worker, creator: Creator): Promise<void> {
  // The list of workers need not tell all that stays with the post.
  const found = await api.user.getProfileById(worker.userCode);
  const whole = isOk(found) ? dataOf<Worker>(found) : undefined;
  if (!whole) return AppOkAlert(isOk(found) ? t('Something went wrong') : messageOf(found));
  if (whole.isVacant) return AppOkAlert(t('The post is vacant now.'));
  // Her own list may still name the woman who has left, where somebody else has filled the post since.
  if (!isAlike(whole.name, worker.name)) {
    publish('SERVER_CHANGED', undefined);
    return AppOkAlert(t('This post has {{name}} by now. Nothing was changed.', { name: whole.name ?? '' }));
  }
  const body = vacantPost({ ...worker, ...whole }, creator);
  const reply = await api.user.createkorvelprofile({}, ofUser(), body);
  if (!isUnanswered(reply)) return AppOkAlert(outcomeOf(reply));
  const isVacant = async () => {
    const profile = await api.user.getProfileById(worker.userCode);
    return isOk(profile) ? dataOf(profile)?.isVacant === true : undefined;
  };
  const { message } = await findOut(
    isVacant,
    text('The post is vacant now.'),
    text('The post is not vacant yet.'),
  );
  AppOkAlert(message);
}
