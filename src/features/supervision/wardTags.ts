// Which wards of the user's urban block belong to which cluster. Only the server knows.
import { AppOkAlert } from '@/base/alerts';
import { publish } from '@/base/events';
import { text } from '@/base/texts';
import { sameId, type PickItem } from '@/components/pickers/items';
import { acting, ofUser } from '@/records/acting';
import { findOut } from '@/records/lookAgain';
import { asItems, defineQuery, listFrom } from '@/records/queries';
import { getUrbanWards } from '@/records/townPlaces';
import { api, isOk, isUnanswered, outcomeOf, type ApiReply } from '@/server/api';

export interface WardTag {
  id: number;
  clusterId: number;
  clusterName?: string;
  wardCode?: string;
  wardName?: string;
}

declare module '@/base/events' {
  interface Topics {
    CLUSTER_WARD_LIST: { clusterWardData: readonly WardTag[] };
  }
}

const ofHerBlock = () => [ofUser(), acting().user?.blockId ?? 0] as const;
const own = { own: true };

export const getClusterWardTaggingData = defineQuery(async () => {
  const clusterWardData = await listFrom<WardTag>(api.user.getClusterWardTagged(...ofHerBlock()));
  publish('CLUSTER_WARD_LIST', { clusterWardData });
  return clusterWardData;
}, own);

export const getUrbanClusters = defineQuery(async (): Promise<PickItem[]> => {
  const clusters = await listFrom(api.user.getUrbanClustersByBlockId(...ofHerBlock()));
  return asItems(clusters, 'clusterName').map(({ id, label, labelHindi, clusterCode }) => {
    const code = clusterCode ? ` (${clusterCode})` : '';
    return { id, label: label + code, labelHindi: labelHindi + code };
  });
}, own);

/** Tells her what the server did. After a lost answer its list of tags says whether it `isDone`. */
async function tell(
  reply: ApiReply,
  isDone: (tags: readonly WardTag[]) => boolean | Promise<boolean>,
  [done, notDone]: readonly [string, string],
  onDone?: () => void,
): Promise<void> {
  if (!isUnanswered(reply)) return AppOkAlert(outcomeOf(reply), isOk(reply) ? onDone : undefined);
  const look = async () => {
    const found = await isDone(await getClusterWardTaggingData().load());
    if (found) onDone?.();
    return found;
  };
  const { message } = await findOut(() => look().catch(() => undefined), done, notDone);
  AppOkAlert(message);
}

const tagged = [
  text('The wards belong to the cluster now.'),
  text('The wards do not belong to the cluster yet.'),
] as const;
const released = [
  text('The ward no longer belongs to the cluster.'),
  text('The ward still belongs to the cluster.'),
] as const;

/** Ties the chosen wards to the cluster. An empty choice is sent, too: the server says what is missing. */
export async function callWardTag(
  wardIds: readonly PickItem['id'][],
  clusterId?: PickItem['id'],
  onDone?: () => void,
): Promise<void> {
  const reply = await api.user.saveClusterWardTagging(ofUser(), { wardIds, clusterId });
  // The list names its wards without their ids.
  const areIn = async (tags: readonly WardTag[]) => {
    const names = tags.filter((tag) => sameId(tag.clusterId, clusterId)).map(({ wardName }) => wardName);
    const chosen = (await getUrbanWards().load()).filter(({ id }) => wardIds.includes(id));
    return chosen.length > 0 && chosen.every(({ label }) => names.includes(label));
  };
  await tell(reply, areIn, tagged, onDone);
}

export const unTagWardCluster = async (id: number, onDone?: () => void): Promise<void> =>
  tell(
    await api.user.releaseClusterWardTagging(ofUser(), { ids: [id] }),
    (tags) => !tags.some((tag) => sameId(tag.id, id)),
    released,
    onDone,
  );
