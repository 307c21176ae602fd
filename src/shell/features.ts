import { couples } from '@/features/couples/screens';
import { families } from '@/features/families/screens';
import { supervision } from '@/features/supervision/screens';
import type { Feature } from '@/routes';
import { sync } from '@/sync/screens';

import { home } from './home/screens';
import { downloads } from './start/downloads';

/** Every room whose screens the app opens: one line each. */
export const features: readonly Feature[] = [downloads, sync, home, families, couples, supervision];
