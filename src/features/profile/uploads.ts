// The photo and the certificates of a profile, which follow it once the server has accepted it.
import { fileTypeOf, type FileValue } from '@/base/fileTypes';
import { text } from '@/base/texts';
import { acting } from '@/records/acting';
import { isKorvelSathi, isOfBlock } from '@/records/chain';
import type { FileSlot } from '@/records/kinds';
import { Certificate, photoType } from '@/records/personFiles';
import type { Outcome } from '@/records/save';
import { api } from '@/server/api';

import { bafProfileMode, korvelSathiProfileMode, profileMode } from './modes';
import { isOwn, type Profile } from './profile';

/** The kind of record that a role's own profile is, and the `serviceTypeId` of her photo. */
export function profileOfRole(role: unknown) {
  const mode = isKorvelSathi(role) ? korvelSathiProfileMode : isOfBlock(role) ? bafProfileMode : profileMode;
  return { ...mode, photo: photoType(role) ?? 1 };
}

type File = [field: string, title: string, serviceTypeId?: number];
const photo: File = ['photo', text('Photo')];
const asha: File = ['ashaCertificate', text('Result Certificate'), Certificate.asha];
const fitness: File = ['fitnessCertificate', text('Fitness Certificate'), Certificate.fitness];
const disability: File = ['disabilityCertificate', text('Disability Certificate'), Certificate.disability];

const slots = (urban: boolean, files: readonly File[]) =>
  files.map(([field, title, serviceTypeId]): FileSlot<Profile> => ({
    field,
    title,
    send: (query, form) => api.user.saveProfilePic(query, form),
    fields(saved, _, mimeType) {
      // The urban forms file everything as a worker's, a Korvel Sathi's photo too.
      const owner = profileOfRole(urban ? undefined : saved.roleId);
      return [
        ['modeId', owner.modeId],
        ['serviceTypeId', serviceTypeId ?? owner.photo],
        ['isCertificate', !urban && !mimeType.startsWith('image/')],
        ['fileTypeId', fileTypeOf(mimeType)?.id],
        ['mimeType', mimeType],
        ['userId', isOwn(saved) ? acting().user?.id : saved.userId],
        // The server is sent `isCertificate` twice.
        ['isCertificate', urban ? undefined : false],
        ['isCMSContent', false],
        ['contentCategory', ''],
      ];
    },
  }));

export const ruralFiles = slots(false, [photo, asha, fitness]);
export const urbanFiles = slots(true, [photo, asha, disability, fitness]);

/** The fields whose newly picked files went up with a save; none unless all of them did. */
export function uploaded(files: readonly FileSlot<Profile>[], values: Profile, outcome: Outcome): string[] {
  if (outcome.state !== 'sent' || outcome.unsent) return [];
  const isPicked = (file: unknown) => !!file && !(file as FileValue).held;
  return files.map(({ field }) => field).filter((field) => isPicked(values[field]));
}
