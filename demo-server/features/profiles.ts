import { ApprovalLevel, isWorker, RecordStatus, RoleId } from '@/records/chain';

import type { DemoFeature } from '../feature';
import { anganwadis } from '../places';
import { list, type Fields, type Row } from '../store';
import { both, table } from '../lists';

const lists = {
  getEducationLevel: both(
    'educationLevel',
    `Class 5 | पाँचवीं
    Class 8 | आठवीं
    Class 10 | दसवीं
    Class 12 | बारहवीं
    Graduate | स्नातक
    Postgraduate | स्नातकोत्तर`,
  ),
  getMaritalStatus: both(
    'maritalStatus',
    'Married | शादीशुदा\nUnmarried | शादी नहीं हुई\nWidow | विधवा\nDivorced | तलाकशुदा\nSeparated | पति से अलग',
  ),
  getAllAshaCertResult: both('certResult', 'Passed | पास\nNot passed | पास नहीं\nNot taken | परीक्षा नहीं दी'),
  getAllKorvelBadges: table(
    'badgeName badgeNameHn score',
    'Gold | सोना | 90\nSilver | चाँदी | 75\nBronze | काँसा | 60\nWhite | सफ़ेद | 0',
  ),
  getAllPvtgsTypes: table(
    'pvtgsType pvtgsTypeHn casteId',
    'Forest people | वनवासी | 4\nHill people | पहाड़ी | 4\nOther | अन्य | 4',
  ),
  getResidential: both('trainingType', 'Residential | आवासीय\nNon-residential | गैर आवासीय\nVirtual | ऑनलाइन'),
};

const all = (value: Fields[string], names: string) =>
  Object.fromEntries(names.split(' ').map((name) => [name, value]));

/** What the forms of workers and supervisors ask beyond who she is. */
function answers(user: Row): Fields {
  const tolaName = user.locationTypeId === 2 ? 'Shiv Mandir' : 'Upar Para';
  const villageList = list(user.villageList).map((place) => {
    const centre: Fields | undefined = anganwadis.find((one) => (one.villageId ?? one.wardId) === place.id);
    const { anganwadiCode, anganwadiCenterName, anganwadiSevikaName } = { ...centre };
    return { ...place, tolaName, anganwadiCode, anganwadiCenterName, anganwadiSevikaName };
  });
  return {
    tolaName,
    villageList,
    pvtgs: false,
    ...all('2021', 'plaTrYear hbncTrYear ncdTrYear'),
    ...all('2023', 'hbycTrYear cphcTrMH cphcTrOH ashaCertTrYear'),
    ...all(null, 'cphcTrPC cphcTrSC cphcTrEC cphcTrECY cphcTrENT eatRightTr'),
    ashaCertResult: user.locationTypeId === 2 ? 1 : 'Passed',
    ashaEnrNo: `30000000${String(user.id).padStart(4, '0')}`,
    cphcTrOHList: [{ id: 1, topic: 'Malaria', trainingYear: 2022, trainingMode: 1 }],
    ...all(true, 'drugKit hbncKit hbycKit goldenCardCreated'),
    ...all(false, 'cycle korvelBandi isKorvelGcHolder'),
    goldenCardNo: 12,
  };
}

const waiting: Record<string, number> = {
  61000002: ApprovalLevel.PendingKorvelSathi,
  61000003: ApprovalLevel.ApprovedByKorvelSathi,
  62000002: ApprovalLevel.PendingUcf,
};

export const profilesDemo: DemoFeature = {
  lists,
  seed(store) {
    for (const user of store.all('users')) {
      if (user.roleId === RoleId.ANM) {
        store.put('users', { ...user, emailId: 'anm@example.org' });
        continue;
      }
      const approvedLevelId = waiting[String(user.userCode)];
      const level = approvedLevelId ? { approvedLevelId, statusId: RecordStatus.InChain } : {};
      store.put('users', { ...user, ...answers(user), ...level });
      if (!isWorker(Number(user.roleId)) && user.locationTypeId !== 2) continue;
      store.put('media', {
        userId: user.id,
        serviceTypeId: 4,
        fileTypeId: 3,
        documentPath: '/files/demo-poster.png',
      });
    }
  },
};
