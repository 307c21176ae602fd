import { ApprovalLevel } from '@/records/chain';

import { day } from '../calls';
import type { DemoFeature } from '../feature';
import { nameOf } from '../kinds';
import { both, table } from '../lists';
import { anganwadis } from '../places';
import { saveAnswer, saveRecord } from '../records';
import { stageAt, type Stage } from '../seeding';
import { list, type Fields, type Row, type Store } from '../store';

import { visitDays } from './home-visits';
import { same } from './shared';

const lists = {
  getIllnessType: both(
    'illnessType',
    `Jaundice | पीलिया
    Pneumonia | निमोनिया
    Infection | इन्फ़ेक्शन
    Birth defect | जन्म से कोई कमी`,
  ),
  getBirthStatus: both(
    'birthStatus',
    `Normal Birth | सामान्य जन्म
    Twins | जुड़वाँ
    Low birth weight | कम वज़न
    Preterm | समय से पहले जन्म
    Child with illness | बीमार बच्चा
    Still birth | मृत जन्म`,
  ),
  getDeathPlaces: both(
    'deathPlace',
    `Home | घर
    Health centre | स्वास्थ्य केंद्र
    Hospital | अस्पताल
    On the way | रास्ते में
    Other | अन्य`,
  ),
  getDeathReasons: table(
    'deathReason deathReasonHn',
    `During pregnancy | गर्भावस्था में
    During delivery | प्रसव के समय
    Within 42 days of delivery | प्रसव के 42 दिन के अंदर`,
  ),
  getDeathTypes: table(
    'deathTypeEn deathTypeHn',
    `Maternal Cause | गर्भ या प्रसव से जुड़ा कारण
    Accidental | दुर्घटना
    Natural | प्राकृतिक
    Medical Cause | बीमारी
    Animal Bite | जानवर के काटने से
    Other | अन्य`,
  ),
};

const statusNames = (id: number) => nameOf(lists.getBirthStatus, id, 'birthStatus', 'birthStatusHn');
const status = (id: number): Fields => ({ ...statusNames(id), birthStatusId: id });

/** A birth of twins: the first has jaundice, the second is well. */
function twins(): Fields {
  const birthStatusList = [status(2), { ...status(5), illnessType: 'Jaundice', illnessTypeHn: 'पीलिया' }];
  const twin = { childName: 'Munni', genderId: 2, brTime: '10:45', brWeightGram: 2100, brWeightKg: 2.1 };
  return {
    ...Object.fromEntries(Object.entries(twin).map(([key, value]) => [`${key}2`, value])),
    birthStatusList,
    twinList: [{ ...twin, ...statusNames(1), id: 1, birthStatusList }],
  };
}

const placeKeys = ['stateId', 'districtId', 'blockId', 'clusterId', 'hscHwcId', 'villageId', 'wardId'];

const atHome = { deathPlaceId: 1, placeDetails: 'At home' };
const inHospital = { deathPlaceId: 3, placeDetails: 'District hospital' };

/** The deaths of an old man, a mother and a child. */
// prettier-ignore
const deaths: [person: Fields, age: number, daysAgo: number, stage: Stage][] = [
  [{ deceasedName: 'Dukhiram', motherName: 'Sukhmati', fatherName: 'Budhram', genderId: 1,
     deathTypeId: 1, deathCauseId: 3, ...atHome }, 71, 20, 'new'],
  [{ deceasedName: 'Phulmati', motherName: 'Janki', fatherName: 'Somaru', husbandName: 'Mangal', genderId: 2,
     deathTypeId: 2, deathCauseId: 1, deathReasonId: 2, rchNo: '122003456781', ...inHospital }, 27, 45, 'first'],
  [{ deceasedName: 'Chhotu', motherName: 'Ramkali', fatherName: 'Santosh', genderId: 1,
     deathTypeId: 3, deathCauseId: 4, rchNo: '222003456782', ...inHospital }, 2, 80, 'approved'],
];

/**
 * The second child of a birth as a birth of its own: without one it would get no vaccine, and nobody would visit it.
 */
function secondChild(birth: Fields): Fields | undefined {
  const entries = list(birth.twinList);
  if (entries.length === 0) return undefined;
  const { childName2, genderId2, brTime2, brWeightGram2, brWeightKg2 } = birth;
  const birthStatusList = entries.map(({ id, birthStatus, birthStatusHn, illnessType, illnessTypeHn }) => ({
    birthStatusId: id,
    birthStatus,
    birthStatusHn,
    ...(illnessType ? { illnessType, illnessTypeHn } : {}),
  }));
  const own = { childName: childName2, genderId: genderId2, brTime: brTime2, brWeightGram: brWeightGram2 };
  const none = { childName2: '', genderId2: null, brTime2: null, brWeightGram2: null, brWeightKg2: null };
  const isHighRisk = Number(brWeightGram2) < 2000;
  const rest = { id: 0, brWeightKg: brWeightKg2, isHighRisk, birthStatusList, twinList: [] };
  return { ...birth, ...own, ...none, ...rest };
}

/** What a correction of the first child's record says otherwise of the second. What it leaves empty tells nothing. */
function newsOfSecond(birth: Fields, before: Fields): Fields {
  const [now = {}, then = {}] = [secondChild(birth), secondChild(before)];
  const changed = ['childName', 'genderId', 'dob', 'brTime', 'brWeightGram', 'birthStatusList'].filter(
    (name) => now[name] && JSON.stringify(now[name]) !== JSON.stringify(then[name]),
  );
  const names = changed.includes('brWeightGram') ? [...changed, 'brWeightKg', 'isHighRisk'] : changed;
  return Object.fromEntries(names.map((name) => [name, now[name]]));
}

/** The server plans the first home visit with the birth. The worker fills in that one, under its id. */
function planFirstVisit(store: Store, { id: childId, userCode, isHighRisk }: Row): void {
  const known = store.all('homeVisit').find((one) => same(one.childId, childId) && same(one.visitNo, 1));
  if (known && !known.isPlanned) return;
  const visitDay = visitDays(isHighRisk === true)[0];
  store.put('homeVisit', { ...known, childId, userCode, visitNo: 1, isPlanned: true, visitDays: visitDay });
}

export const birthsDeathsDemo: DemoFeature = {
  lists,
  answers: {
    saveChildBirthReg: saveAnswer('birth', ({ id: twinOf }, owner, { store, body }) => {
      const second = Number(body.id) ? undefined : secondChild(body);
      if (second) saveRecord(store, 'birth', { ...second, twinOf }, owner);
    }),
  },
  kinds: {
    birth: {
      save: 'saveChildBirthReg',
      lists: ['getBirthListById'],
      needs: ['familyMbrId'],
      refers: { familyMbrId: ['family', 'familyMbrId'], ecId: ['eligibleCouple'] },
      complete: ({ id }) => ({ regNo: 700000 + id }),
      after(birth, store, before) {
        planFirstVisit(store, birth);
        const second = before && store.all('birth').find(({ twinOf }) => twinOf === birth.id);
        if (second) planFirstVisit(store, store.put('birth', { ...second, ...newsOfSecond(birth, before) }));
      },
    },
    death: {
      save: 'saveChildDeathReg',
      lists: ['getDeathListById'],
      needs: ['deceasedName'],
      refers: { familyMbrId: ['family', 'familyMbrId'] },
      complete: ({ id }) => ({ regNo: 800000 + id }),
    },
  },
  perCouple({ store, put, woman, home, isPregnant, index }) {
    if (isPregnant) return;
    const { femaleName: motherName, aadharNo: motherAadhaar, ...rest } = woman;
    const couple = store.get('eligibleCouple', woman.ecId);
    const isNewborn = index % 2 === 1;
    const isHighRisk = index % 4 === 1;
    const dob = day(isNewborn ? -25 : -400);

    const child = {
      childName: isNewborn ? 'Baby' : 'Arav',
      genderId: isNewborn ? 2 : 1,
      dob,
      visitDate: dob,
    };
    const parents = {
      motherName,
      motherAadhaar,
      motherRegNo: couple?.regNo,
      fatherName: couple?.husbandName,
    };
    const centre = anganwadis.find((one) =>
      couple?.wardId ? one.wardId === couple.wardId : one.villageId === couple?.villageId,
    );
    const place = {
      brTime: '10:30',
      brPlace: 'Institute',
      instTypeId: 1,
      instName: 'Community health centre',
      anganwadiCenterName: centre?.anganwadiCenterName,
    };
    const brWeightGram = isHighRisk ? 1900 : 2800;
    const weight = { isHighRisk, brWeightGram, brWeightKg: brWeightGram / 1000 };
    const born = isHighRisk ? twins() : { birthStatusList: [status(1)], twinList: [] };
    const birth = put(
      'birth',
      { ...rest, ...home, ...parents, ...child, ...place, ...weight, ...born },
      index === 1 ? 'atAnm' : stageAt(index),
    );
    // A birth in a town may wait for the UCF at the rural level.
    if (birth.approvedLevelId === ApprovalLevel.PendingUcf) {
      store.put('birth', { ...birth, approvedLevelId: ApprovalLevel.ApprovedByKorvelSathi });
    }
  },
  perWorker({ put, worker, headOfFamily: { familyId } }) {
    const isUrban = worker.locationTypeId === 2;
    const address = {
      ...Object.fromEntries(placeKeys.map((key) => [key, worker[key] || null])),
      tolaName: isUrban ? '' : 'Upar Para',
      mohalla: isUrban ? 'Shiv Mandir' : '',
      landmark: 'Near the school',
    };
    const addresses = Object.entries(address).flatMap(([key, value]) => [
      [`c${key}`, value],
      [`p${key}`, value],
    ]);
    const common: Fields = {
      ...(Object.fromEntries(addresses) as Fields),
      plocationTypeId: worker.locationTypeId,
      pblockTypeId: worker.blockTypeId,
      isCrPr: true,
      isPrTv: true,
      pincode: 493661,
      familyMbrId: familyId,
      religionId: 1,
      casteId: 4,
      familyMob: '9876500011',
      deathTime: '04:30',
    };
    for (const [person, age, daysAgo, stage] of deaths) {
      const dates = { age, deathDate: day(-daysAgo), dob: day(-daysAgo - Math.ceil(age * 365.25) - 60) };
      put('death', { ...common, ...person, ...dates }, stage);
    }
  },
};
