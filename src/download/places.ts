import { t, text } from '@/base/texts';
import { idIn } from '@/base/values';
import { keyValue } from '@/platform/keyValue';
import { acting } from '@/records/acting';
import { isOfBlock, isWorker, RoleId } from '@/records/chain';
import { api, dataOf, listOf } from '@/server/api';
import type { LoginData } from '@/state';
import { referenceLists as lists, type ReferenceList } from '@/state/referenceLists';
import { MasterRepository, MasterVillageBafRepository, MasterVillageRepository } from '@/store';

import { keepList } from './referenceLists';
import { isNone, Refusal, type DownloadStep } from './steps';
import { tryTwice, tryTwiceForList } from './tryTwice';

type Place = Record<string, unknown>;

/**
 * Places as a pick list shows them, with what else forms read from them. Towns have no gram panchayat and
 * no health centre of their own: what is not there makes no entry.
 */
const placeList = (places: readonly Place[] | null | undefined, level: string, ...more: readonly string[]) =>
  (places ?? [])
    .filter((place) => place[`${level}Id`])
    .map((place): Place => ({
      id: place[`${level}Id`],
      label: place[`${level}Name`],
      labelHindi: place[`${level}NameHn`],
      ...Object.fromEntries(more.map((field) => [field, place[field]])),
    }));

/**
 * The villages, each as often as it has anganwadi centres, with the centre's own fields. A village without
 * a centre stays on the list: families live there too.
 */
function byCentre(villages: readonly Place[], centres: readonly Place[]): readonly Place[] {
  const known = new Map(villages.map((village) => [village.id, village]));
  if (!centres.every(({ villageId }) => known.has(villageId))) return villages;
  const served = new Set(centres.map(({ villageId }) => villageId));
  return [
    ...centres.map((centre) => ({ ...centre, ...known.get(centre.villageId) })),
    ...villages.filter(({ id }) => !served.has(id)),
  ];
}

/** The centres of an earlier download. They stand in the list of the villages. */
const knownCentres = async (): Promise<readonly Place[]> =>
  (await placesIn(lists.villagesList)).filter(({ villageId }) => villageId);

/** What the phone holds of a list. */
async function placesIn({ table, id }: ReferenceList): Promise<Place[]> {
  const row = await table.findFirstRow({ id });
  return JSON.parse(row?.json || '[]') as Place[];
}

const isUnknown = async (list: ReferenceList) => (await placesIn(list)).length === 0;

/**
 * Empties the places of whoever used the phone before. Whatever fails afterwards, nobody is offered the
 * villages of someone else.
 */
async function forgetOthers(userCode: string): Promise<void> {
  const owner = '@placesOf';
  if ((await keyValue.get(owner)) === userCode) return;
  const empty = { json: '[]' };
  await Promise.all([
    MasterVillageRepository.updateRows({}, empty),
    MasterVillageBafRepository.updateRows({}, empty),
    MasterRepository.updateRows(lists.wardsList.id, empty),
  ]);
  await keyValue.set(owner, userCode);
}

/**
 * The places in which a user works, so that every form offers them without a network. Where the server does
 * not answer, the lists that are there stay.
 */
export function placeSteps(user: LoginData): DownloadStep[] {
  const { userCode, stateId, districtId, blockTypeId, blockId, locationTypeId, clusterId } = user;
  const role = Number(user.roleId);
  const isRural = Number(locationTypeId) === 1;
  const level = Number(user.hierarchyTypeId);
  // Block supervisors get the block's clusters; for other roles the clusters come with their villages.
  const hasClusters = isOfBlock(role) && Number(blockTypeId) === 1 && level === 5;

  /** After her sign-out the next user's places stand there. */
  const keepHers: typeof keepList = async (...list) => {
    if (acting().user?.userCode === userCode) await keepList(...list);
  };

  const ownPlaces = async () => {
    const noLevel = { hscHWCId: null, gpId: null, hierarchyTypeId: null };
    const location = { stateId, districtId, blockTypeId, blockId, locationTypeId, clusterId, ...noLevel };
    const reply = await tryTwice(() =>
      api.master.getAllHscGpByVillageIds({ userCode }, { roleIds: [], location }),
    ).catch((error) => {
      // Nobody works nowhere.
      throw isNone(error) ? new Refusal(error.message) : error;
    });
    const own = dataOf<Record<string, Place[] | null>>(reply);
    const notSent = new Refusal(t('The server has not sent this list.'));
    if (!own) throw notSent;
    const { villageList, gpList, hscHwcList, anwList } = own;
    await Promise.all([
      keepHers(lists.gpsList, placeList(gpList, 'gp', 'gpCode')),
      keepHers(
        lists.hswsList,
        isWorker(role)
          ? placeList(user.profileData?.villageList, 'hscHwc')
          : placeList(hscHwcList, 'hscHwc', 'hscHwcCode'),
      ),
      keepHers(
        lists.anganwadisList,
        (anwList ?? []).map((centre) => {
          const { anganwadiId: id, anganwadiCenterName: label } = centre;
          return { ...centre, id, label, labelHindi: label };
        }),
      ),
    ]);
    if (!villageList) throw notSent;

    const villages = placeList(villageList, 'village');
    const villageIds = villages.map(({ id }) => idIn(id));
    const keep = async (centres: readonly Place[]) => {
      const items = byCentre(villages, centres);
      await keepHers(lists.villagesList, items);
      if (!hasClusters) await keepHers(lists.clustersList, items);
    };
    try {
      const reply = await tryTwiceForList(
        () => api.user.getAnganwadisByVillageIds({}, { userCode }, { villageIds }),
        async () => (await knownCentres()).length === 0,
      );
      await keep(listOf<Place>(reply));
    } catch (error) {
      // Without a village she can register nobody: they do not wait for their centres.
      await keep(await knownCentres());
      const isRefused = error instanceof Refusal;
      throw isRefused ? new Refusal(error.message, error.why, text('Anganwadi Centres')) : error;
    }
  };

  const located = (list: (typeof lists)['blocksList'], within: object) => async () => {
    const { hierarchyTypeId } = user;
    const filter = { stateId, blockTypeId, locationTypeId, hierarchyTypeId, ...within };
    const request = () => api.master.getAllLocations(filter, { userCode });
    await keepHers(list, listOf(await tryTwiceForList(request, () => isUnknown(list))));
  };

  const wholeBlock = async () => {
    const location = {
      stateId,
      districtId,
      districtIds: [districtId],
      blockTypeId,
      blockId,
      blockIds: [blockId],
      locationTypeId,
      hierarchyTypeId: isRural ? 0 : null,
      clusterId: 0,
      hscHwcId: 0,
      gpId: 0,
      gpIds: [],
      villageIds: [],
    };
    const roleIds = [isRural ? RoleId.BAF : RoleId.UCF];
    const reply = await tryTwiceForList(
      () => api.master.getAllVillagesBAF({ userCode }, { location, roleIds }),
      () => isUnknown(lists.bafVillagesList),
    );
    const villages = listOf<Place>(reply);
    const around = ['cluster', 'gp', 'hscHwc'].flatMap((one) => [`${one}Id`, `${one}Name`, `${one}NameHn`]);
    await Promise.all([
      keepHers(lists.bafVillagesList, placeList(villages, 'village', 'villageCode', ...around)),
      keepHers(lists.bafClustersList, placeList(villages, 'cluster', 'villageId')),
      keepHers(lists.bafHscsList, placeList(villages, 'hscHwc', 'villageId')),
      keepHers(lists.bafGpsList, placeList(villages, 'gp', 'villageId')),
    ]);
  };

  const wards = async () => {
    const requested = tryTwice(() => api.master.getWards(Number(blockId)));
    // Nobody in a village is held up for them.
    const found = listOf(await (isRural ? requested.catch(() => null) : requested));
    if (found.length > 0) await keepHers(lists.wardsList, found);
  };

  const steps: DownloadStep[] = [
    { name: text('Villages'), run: ownPlaces },
    { name: text('Blocks'), run: located(lists.blocksList, { districtId }) },
    { name: text('Districts'), run: located(lists.districtsList, {}) },
    ...(hasClusters
      ? [{ name: text('Clusters'), run: located(lists.clustersList, { districtId, blockId }) }]
      : []),
    ...(isOfBlock(role) ? [{ name: text('All villages of the block'), run: wholeBlock }] : []),
    { name: text('Wards'), run: wards },
  ];
  let ready: Promise<void> | undefined;
  return steps.map(({ name, run }) => ({
    name,
    async run(report) {
      ready ??= forgetOthers(userCode);
      await ready.catch((error) => {
        ready = undefined;
        throw error;
      });
      await run(report);
    },
  }));
}
