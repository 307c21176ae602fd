// Which wards of the user's urban block belong to which cluster. Only the server knows.
import { AppOkAlert } from '@/base/alerts';
import { publish } from '@/base/events';
import type { PickItem } from '@/components/pickers/items';
import { acting, userQuery } from '@/records/acting';
import { asItems, defineQuestion, listFrom } from '@/records/questions';
import { api, isOk, outcomeOf, type ApiReply } from '@/server/api';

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

const ofHerBlock = () => [userQuery(), acting().user?.blockId ?? 0] as const;
const own = { own: true };

export const getClusterWardTaggingData = defineQuestion(async () => {
  const clusterWardData = await listFrom<WardTag>(api.user.getClusterWardTagged(...ofHerBlock()));
  publish('CLUSTER_WARD_LIST', { clusterWardData });
  return clusterWardData;
}, own);

export const getUrbanClusters = defineQuestion(async (): Promise<PickItem[]> => {
  const clusters = await listFrom(api.user.getUrbanClustersByBlockId(...ofHerBlock()));
  return asItems(clusters, 'clusterName').map(({ id, label, labelHindi, clusterCode }) => {
    const code = clusterCode ? ` (${clusterCode})` : '';
    return { id, label: label + code, labelHindi: labelHindi + code };
  });
}, own);

const tell = (reply: ApiReply, onDone?: () => void) =>
  AppOkAlert(outcomeOf(reply), isOk(reply) ? onDone : undefined);

/** Ties the chosen wards to the cluster. An empty choice is sent, too: the server says what is missing. */
export const callWardTag = async (
  wardIds: readonly PickItem['id'][],
  clusterId?: PickItem['id'],
  onDone?: () => void,
): Promise<void> => tell(await api.user.saveClusterWardTagging(userQuery(), { wardIds, clusterId }), onDone);

export const unTagWardCluster = async (id: number, onDone?: () => void): Promise<void> =>
  tell(await api.user.releaseClusterWardTagging(userQuery(), { ids: [id] }), onDone);
