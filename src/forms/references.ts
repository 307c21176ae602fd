import type { PickItem } from '@/components/pickers/items';

export type ReferenceName = string;

export const referenceList = (_name: ReferenceName): readonly PickItem[] => [];
