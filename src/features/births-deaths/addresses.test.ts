import type { AnyValueField } from '@/forms/check';
import type { Situation } from '@/forms/declaration';
import { OpenForm, top } from '@/forms/openForm';
import { keyValue } from '@/platform/keyValue';
import { api } from '@/server/api';
import { store } from '@/state';

import { locations, places } from '../../../demo-server/places';

import { currentPlaces, permanentPlaces, type PlacesGiven } from './addresses';
import type { Death } from './death';
import { keepingName, knownPlace } from './knownPlaces';

const own = { stateId: 10, locationTypeId: 1, blockTypeId: 1, hierarchyTypeId: 5, clusterId: 301 };
const cluster = (name: string) => places.cluster.find(({ clusterName }) => clusterName === name)!;
const [amjhar, bazar, shanti] = [cluster('Amjhar'), cluster('Bazar Para'), cluster('Shanti Nagar')];
const [farBlock, townBlock] = [Number(amjhar.blockId), Number(bazar.blockId)];

const rural = { cdistrictId: 101, cblockId: 201, cclusterId: 301 };
const far = {
  plocationTypeId: 1,
  pblockTypeId: 1,
  pdistrictId: 102,
  pblockId: farBlock,
  pclusterId: amjhar.id,
};
const town = {
  plocationTypeId: 2,
  pblockTypeId: 2,
  pdistrictId: 101,
  pblockId: townBlock,
  pclusterId: bazar.id,
};

test.each<[string, Partial<Death>, object, string]>([
  [
    'cblockId',
    far,
    { districtId: 101, blockId: 0, hierarchyTypeId: 5, clusterId: 301, hscHWCId: 0 },
    'Belpani',
  ],
  ['cclusterId', far, { blockId: 201, hierarchyTypeId: 5 }, 'Amarpur'],
  ['cvillageId', far, { clusterId: 301, hierarchyTypeId: 6 }, 'Amarpur'],
  ['cvillageId', { chscHwcId: 402 }, { hscHWCId: 402, hierarchyTypeId: 6 }, 'Karanpura'],
  ['pblockId', far, { districtId: 102, blockTypeId: null, hierarchyTypeId: null, ulbId: null }, 'Amjhar'],
  ['pclusterId', far, { blockId: farBlock, hierarchyTypeId: 5 }, 'Amjhar'],
  ['pvillageId', far, { clusterId: amjhar.id, hierarchyTypeId: 8 }, 'Amjhar'],
  [
    'pclusterId',
    town,
    { blockId: townBlock, blockTypeId: 2, hierarchyTypeId: null },
    `Shanti Nagar (C${shanti.id})`,
  ],
  ['phscHwcId', town, { locationTypeId: 2, hierarchyTypeId: 6 }, 'Shanti Nagar'],
  ['pwardId', town, { clusterId: bazar.id, hierarchyTypeId: 10 }, 'Ward 4 Bazar Para'],
  [
    'pwardId',
    { ...town, phscHwcId: shanti.id },
    { hscHWCId: shanti.id, hierarchyTypeId: null },
    'Ward 1 Shanti Nagar',
  ],
])('%s with %j is asked for with %j', async (name, more, filter, first) => {
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: '1', roleId: 6, ...own } });
  const asked = jest
    .spyOn(api.master, 'getAllLocations')
    .mockImplementation(async (body) => ({ status: 'OK', data: locations({ ...body }) }));
  const field = [...currentPlaces, ...permanentPlaces].find((one) => 'name' in one && one.name === name)!;
  const query =
    'query' in field && field.query?.({ values: { ...rural, ...more } } as Situation<Death, PlacesGiven>);
  const items = query ? await query.load() : [];
  expect(asked).toHaveBeenLastCalledWith(expect.objectContaining({ stateId: 10, ...filter }), {
    userCode: '1',
  });
  expect(items[0]?.label).toBe(first);
});

test('a stored place keeps its name, also where the list of her own post lacks it', async () => {
  const question = (...ids: number[]) => ({
    key: ids,
    load: async () => ids.map((id) => ({ id, label: `Block ${id}`, labelHindi: `ब्लॉक ${id}` })),
  });
  const kept = keepingName('block', 7, question(1, 2), question(1, 2, 7));
  expect(kept && (await kept.load()).map(({ id }) => id)).toEqual([1, 2]);
  const stored = JSON.parse((await keyValue.get('@placeNames')) ?? '{}');
  expect(knownPlace(stored, 'block', 7)).toEqual([{ id: 7, label: 'Block 7', labelHindi: 'ब्लॉक 7' }]);
  expect(knownPlace(stored, 'village', 7)).toEqual([]);
});

test('a permanent address that moves from a village to a town leaves its tola there', () => {
  const form = new OpenForm(
    { ...far, ptolaName: 'Upar Para', plandmark: 'School' },
    { mode: 'new', role: 6, urban: false, given: undefined },
  );
  const [locationType] = permanentPlaces as unknown as AnyValueField[];
  form.answer(locationType!, 2, top);
  expect(form.all()).toMatchObject({
    plocationTypeId: 2,
    pblockId: null,
    ptolaName: null,
    plandmark: 'School',
  });
});
