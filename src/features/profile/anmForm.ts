import { useEffect } from 'react';

import { text } from '@/base/texts';
import { firstOfEach, sameId, type PickItem } from '@/components/pickers/items';
import { toast, toastIf } from '@/forms/check';
import type { FormDeclaration } from '@/forms/declaration';
import { placeFields } from '@/forms/placeFields';
import { letters, long } from '@/forms/rules';
import { useFormHand, useOpenForm } from '@/forms/useFormHand';
import { acting } from '@/records/acting';
import { RoleId } from '@/records/chain';
import { asItems, defineQuery } from '@/records/queries';
import { useServerQuery } from '@/records/useServerQuery';
import { postOf } from '@/records/workers';
import { store } from '@/state';
import { pickList, type ReferenceName } from '@/state/pickLists';

import { field, sameDigits } from './fields';
import { newProfile, type Profile } from './profile';
import { anmRecord, primaryOf } from './requests';
import { mobile } from './rules';
import { getHscsGpsByVillageIds, placeIdOf } from './villages';

type Named = Readonly<Record<string, unknown>>;

const stored = (name: ReferenceName) => pickList(name, store.getState().master[name]);

const named = (level: string, ...places: readonly (Named | undefined)[]): PickItem[] =>
  asItems(
    places.filter((place): place is Named => !!place?.[`${level}Id`] && !!place[`${level}Name`]),
    `${level}Name`,
    `${level}Id`,
  );

/** The places of the opened profile and of the user stay on offer, whatever the phone's lists hold. */
const offered =
  (level: string, list: ReferenceName) =>
  ({ given }: { given: Profile | undefined }) =>
    firstOfEach([...stored(list), ...named(level, given && primaryOf(given), given, acting().user)]);

/** For most roles the phone's list of clusters holds villages, each with its cluster. */
export function storedClusters(opened?: Profile): PickItem[] {
  const listed = stored('clustersList').map((item) => ({ ...item, clusterId: item.clusterId ?? item.id }));
  return named('cluster', ...listed, opened, acting().user);
}

const ofVillage = defineQuery(
  async (level: 'hscHwc' | 'gp', villageId: Profile['villageId']) =>
    (await getHscsGpsByVillageIds([villageId]))[level],
  { own: true },
);

interface AnmValues extends Profile {
  /** Whether a ward has no health centre is known once its list has come. */
  hasNoCentre?: boolean;
  /** The village or ward that she has chosen: its name goes into the profile, too. */
  chosenPlace?: PickItem;
}

function CentreOfWard() {
  const { form } = useOpenForm();
  const { values, urban } = useFormHand<AnmValues>();
  const { answer } = useServerQuery(urban && !!values.villageId && ofVillage('hscHwc', values.villageId), {
    once: true,
  });
  const hasNoCentre = answer?.length === 0;
  useEffect(() => form.set({ hasNoCentre }), [form, hasNoCentre]);
  return null;
}

const noCentre = text('Please Select HSC/HWC');
const noVillage = ({ urban }: { urban: boolean }) =>
  urban ? text('Please Select Ward') : text('Please Select Village');

const isHome = (districtId: unknown) => sameId(districtId, acting().user?.districtId);

export const anmForm: FormDeclaration<Profile, Profile | undefined> = {
  name: 'anmProfile',
  fields: [
    { kind: 'text', name: 'userCode', label: text('User Code'), required: text('Please enter user code') },
    {
      kind: 'name',
      name: 'name',
      label: text('ANM Name'),
      required: text('Please Enter ANM Name'),
      rules: [letters()],
    },
    field('aadharNo', {
      required: text('Please Enter AadharNumber'),
      rules: [long(12, text('Please enter valid Aadhar Number'))],
    }),
    field('gender', { required: text('Please Select Gender') }),
    field('casteId', { required: text('Please Select Caste') }),
    field('religionId'),
    {
      kind: 'date',
      name: 'dob',
      label: text('Date of Birth'),
      to: () => new Date(),
      opensOn: '1990-01-01',
      required: text('Please Enter DAte of Birth'),
    },
    {
      kind: 'mobile',
      name: 'mobile',
      label: text('Mobile Number'),
      required: text('Please Enter Mobile Number'),
      rules: mobile,
    },
    {
      kind: 'text',
      name: 'emailId',
      label: text('Email'),
      required: text('Please Enter Email'),
      rules: [
        (typed) =>
          /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(String(typed)) ? undefined : text('Please enter valid email'),
      ],
    },
    { kind: 'choice', name: 'stateId', label: text('State'), items: offered('state', 'statesList') },
    ...placeFields<Profile, Profile | undefined>([
      {
        level: 'district',
        name: 'districtId',
        items: offered('district', 'districtsList'),
        required: text('Please Enter District'),
      },
      {
        level: 'block',
        name: 'blockId',
        // The phone only holds the blocks of the user's own district.
        items: (at) =>
          isHome(at.values.districtId) ? offered('block', 'blocksList')(at) : named('block', at.given),
        filter: ({ values: { districtId } }) => {
          const { user } = acting();
          const { blockTypeId, locationTypeId, hierarchyTypeId } = user ?? {};
          const filter = {
            districtId,
            blockTypeId,
            blockId: 0,
            locationTypeId,
            hierarchyTypeId,
            ...postOf(user),
          };
          return !!districtId && !isHome(districtId) && filter;
        },
      },
      {
        level: 'cluster',
        name: 'clusterId',
        items: ({ given }) => storedClusters(given),
      },
      {
        level: 'village',
        name: 'villageId',
        label: ({ urban }) => (urban ? text('Ward') : text('Village')),
        items: (at) =>
          firstOfEach([
            ...offered('village', 'villagesList')(at),
            ...named('ward', at.given && primaryOf(at.given)),
          ]),
        fill: (chosenPlace): AnmValues => ({ chosenPlace }),
        required: noVillage,
      },
      {
        level: 'hscHwc',
        name: 'hscHwcId',
        items: offered('hscHwc', 'hswsList'),
        query: ({ values }) => !!values.villageId && ofVillage('hscHwc', values.villageId),
        required: ({ values }) => ((values as AnmValues).hasNoCentre ? undefined : noCentre),
        clears: [],
      },
      {
        level: 'gp',
        name: 'gramPanchayatId',
        items: offered('gp', 'gpsList'),
        query: ({ values }) => !!values.villageId && ofVillage('gp', values.villageId),
      },
    ]),
    { kind: 'own', part: CentreOfWard },
  ],
  checks: [
    sameDigits,
    toastIf('hscHwcId', ({ values }) => !values.hscHwcId && !values.hasNoCentre, noCentre),
    (at) => !at.values.villageId && toast(noVillage(at), 'villageId'),
  ],
};

export function startOfAnm(opened?: Profile): Profile {
  const first = (opened && primaryOf(opened)) ?? {};
  const { hscHwcId = null } = first;
  return anmRecord({
    ...(opened ?? newProfile(RoleId.ANM)),
    villageId: placeIdOf(first) ?? null,
    hscHwcId,
  });
}
