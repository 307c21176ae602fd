import type { Feature } from '@/routes';

/** Every room whose screens the app opens: one line each. */
export const features: readonly Feature[] = [];
