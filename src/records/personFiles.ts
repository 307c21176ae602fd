// The files of a person's profile. Their `serviceTypeId` says what each of them is.
import { isKorvelSathi, isOfBlock, isWorker, urbanRoles } from './chain';

export const Certificate = { asha: 4, fitness: 11, disability: 12 } as const;

/** What marks the photo of a person with this role. */
export function photoType(role: unknown): number | undefined {
  if (isWorker(Number(role))) return 1;
  if (isKorvelSathi(role)) return 2;
  return isOfBlock(role) ? 3 : undefined;
}

/** The addresses of the newest ones in a profile. In a town, the photo is not among them. */
export function linksOf(role: unknown, files: unknown) {
  const all = (files ?? []) as { serviceTypeId: number; fileUrl: string | null }[];
  const link = (type?: number) =>
    all.findLast(({ serviceTypeId }) => serviceTypeId === type)?.fileUrl ?? null;
  return {
    photo: link(urbanRoles.includes(Number(role)) ? undefined : photoType(role)),
    asha: link(Certificate.asha),
    fitness: link(Certificate.fitness),
    disability: link(Certificate.disability),
  };
}
