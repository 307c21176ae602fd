import { done, Refusal } from '../calls';
import type { DemoFeature } from '../feature';
import { numbers } from '../people';
import { places, type Place } from '../places';
import { findUser } from '../rights';
import type { Fields } from '../store';

/** What ties a ward to a cluster of its block. */
export function wardTag(ward: Place, cluster: Place): Fields {
  const { clusterId, clusterName, clusterNameHn, blockId } = cluster;
  const { wardId, wardCode, wardName, wardNameHn } = ward;
  return { clusterId, clusterName, clusterNameHn, blockId, wardId, wardCode, wardName, wardNameHn };
}

export const supervisionDemo: DemoFeature = {
  answers: {
    // Wards belong to clusters by tags, which the urban block may change.
    getUrbanClustersByBlockId: ({ id }) =>
      places.cluster.filter((cluster) => cluster.blockId === Number(id) && cluster.locationTypeId === 2),
    getUrbanWardsByBlockId: ({ id }) => places.ward.filter((ward) => ward.blockId === Number(id)),
    getClusterWardTagged: ({ store, id }) =>
      store.all('wardTags').filter((tag) => tag.blockId === Number(id)),
    saveClusterWardTagging({ store, body }) {
      const cluster = places.cluster.find((one) => one.id === Number(body.clusterId));
      const wards = places.ward.filter((ward) => numbers(body.wardIds).includes(ward.id));
      if (!cluster || wards.length === 0)
        throw new Refusal('Choose a cluster and wards.', 'क्लस्टर और वार्ड चुनें।');
      for (const ward of wards) {
        const old = store.all('wardTags').find((tag) => tag.wardId === ward.id);
        store.put('wardTags', { ...wardTag(ward, cluster), id: old?.id ?? 0 });
      }
      return done('Wards tagged successfully', 'वार्ड क्लस्टर से जुड़ गए');
    },
    releaseClusterWardTagging({ store, body }) {
      for (const id of numbers(body.ids)) store.remove('wardTags', id);
      return done('Ward released successfully', 'वार्ड क्लस्टर से हट गया');
    },
  },
  seed(store) {
    // The workers of the Korvel Sathi 53000002 have all mistyped their passwords too often.
    for (const userCode of ['62000003', '62000004', '62000005'])
      store.put('accounts', { id: findUser(store, userCode)?.id, attempts: 5 });
  },
};
