import { text } from '@/base/texts';
import type { PickItem } from '@/components/pickers/items';
import type { FormDeclaration } from '@/forms/declaration';
import { placesIn, type PlaceLevel } from '@/forms/placeFields';
import { acting } from '@/records/acting';
import { Hierarchy } from '@/records/places';
import { defineQuery, itemsFrom } from '@/records/queries';
import { getuchcuphcbyblockid, getUrbanWards, type Facility } from '@/records/townPlaces';
import { api } from '@/server/api';

import { ALL, placeOf, type UrbanKorvelFilter, type UrbanRole } from './urbanPeople';

export const noFilter: UrbanKorvelFilter = {
  ulbId: null,
  blockId: null,
  clusterId: null,
  uchcId: null,
  uphcId: null,
  wardId: null,
  korvelName: '',
  korvelCode: '',
};

type Chosen = UrbanKorvelFilter['ulbId'];

const own = { own: true };
const all: PickItem = { id: ALL, label: 'All', labelHindi: 'सभी' };

/** A location query within the user's district. */
function inDistrict(more: object) {
  const { stateId, districtId, blockTypeId, locationTypeId } = acting().user ?? {};
  const open = { clusterId: null, hscHwcId: null, gpId: null };
  return { stateId, districtId, blockTypeId, locationTypeId, ...open, ...more };
}
const places = (level: PlaceLevel, more: object) => placesIn(level, inDistrict(more)).load();

const getULBByDistrictIdList = defineQuery(
  async () => [all, ...(await places('ulb', { blockId: 0, hierarchyTypeId: Hierarchy.ulb }))],
  own,
);

const getULBCityName = defineQuery(() => places('block', { blockId: 0, hierarchyTypeId: null }), own);

const getNameOfTheCluster = defineQuery(async (hierarchyTypeId: number, ulbId: Chosen) => {
  const { blockId } = acting().user ?? {};
  return [all, ...(await places('cluster', { blockId, hierarchyTypeId, ulbId, blockFacilityType: null }))];
}, own);

/** The server names both kinds of facility under `uphcName`. */
const getListOfUCHC = defineQuery((ulbId: Chosen, blockFacilityType: Facility) => {
  const { blockId, userCode } = acting().user ?? {};
  const location = inDistrict({ blockId, hierarchyTypeId: null, ulbId, blockFacilityType });
  return itemsFrom(api.master.getAllLocations(location, { userCode }), 'uphcName');
}, own);

/** The facilities of the chosen CHC; without one, the filter for Korvel Sathis has those of the ULB. */
const facilities =
  (facility: Facility) =>
  ({ values: { blockId, ulbId }, given }: { values: UrbanKorvelFilter; given: UrbanRole }) =>
    blockId
      ? getuchcuphcbyblockid(blockId, facility)
      : given === 'sathis' && placeOf(ulbId) !== null && getListOfUCHC(ulbId, facility);

const belowBlock = ['clusterId', 'uchcId', 'uphcId', 'wardId'] as const;

export const urbanFilterForm: FormDeclaration<UrbanKorvelFilter, UrbanRole> = {
  name: 'urbanFilter',
  fields: [
    { kind: 'text', name: 'korvelName', label: text('Name'), half: true },
    { kind: 'text', name: 'korvelCode', label: text('Code'), half: true },
    {
      kind: 'choice',
      name: 'ulbId',
      label: text('ULB'),
      query: () => getULBByDistrictIdList(),
      clears: ['blockId', ...belowBlock],
      half: true,
    },
    {
      kind: 'choice',
      name: 'blockId',
      label: text('CHC'),
      query: () => getULBCityName(),
      clears: belowBlock,
      half: true,
    },
    {
      kind: 'choice',
      name: 'clusterId',
      label: text('Cluster'),
      query: ({ values }) => getNameOfTheCluster(Hierarchy.cluster, placeOf(values.ulbId)),
      half: true,
    },
    { kind: 'choice', name: 'wardId', label: text('Ward'), query: () => getUrbanWards(), half: true },
    {
      kind: 'choice',
      name: 'uchcId',
      label: text('UCHC'),
      query: facilities('uchc'),
      lock: (at) => !facilities('uchc')(at),
      half: true,
    },
    {
      kind: 'choice',
      name: 'uphcId',
      label: text('UPHC'),
      query: facilities('uphc'),
      lock: (at) => !facilities('uphc')(at),
      half: true,
    },
  ],
};

/** How many of the choices narrow the list. */
export const countOf = (filter: UrbanKorvelFilter): number => Object.values(filter).filter(placeOf).length;
