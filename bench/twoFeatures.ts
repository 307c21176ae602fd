// Stands in for src/features/index.ts: see twoFeatures.config.js.
import { couples } from '@/features/couples';
import { families } from '@/features/families';
import { registerFeatures, type Feature } from '@/routes/registry';

/** Stand-ins for the other tiles that home draws at first: with fewer, it would be there sooner. */
const tiles: Feature = {
  tiles: [
    { name: 'pregnantWoman', formId: 17, title: 'Pregnant Women Details', icon: 'PREGNANT_WOMAN' },
    { name: 'anc', formId: 21, title: 'ANC Details', icon: 'ANC_DETAILS' },
    { name: 'delivery', formId: 22, title: 'Delivery Details', icon: 'DELIVERY_DETAILS' },
    { name: 'birth', formId: 3, title: 'Child Birth Details', icon: 'BIRTH_ICON' },
    { name: 'childVaccination', formId: 5, title: 'Child Vaccination', icon: 'CHILD_VACCINATION' },
  ],
};

export const features = [families, couples, tiles];

registerFeatures(features);
