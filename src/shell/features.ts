import { features } from '@/features';
import type { Feature } from '@/routes';
import { sync } from '@/sync/screens';

import { development } from './development/screens';
import { home } from './home/screens';
import { downloads } from './start/downloads';

/** The features, and the other modules that register screens. */
export const rooms: readonly Feature[] = [...features, downloads, sync, home, development];
