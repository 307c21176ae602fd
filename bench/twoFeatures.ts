// Stands in for src/features/index.ts: see twoFeatures.config.js.
import { couples } from '@/features/couples';
import { families } from '@/features/families';
import { registerFeatures } from '@/routes/registry';

export const features = [families, couples];

registerFeatures(features);
