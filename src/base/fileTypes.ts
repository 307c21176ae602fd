import type { PickedFile } from '@/platform/documents';

import { isWebAddress } from './links';
import { settings } from './settings';

export type { PickedFile };

/** The files that the server takes: its number for each MIME type, and the ending of the file's name. */
const fileTypes: readonly { id: number; type: string; ending: string }[] = [
  { id: 1, type: 'image/jpg', ending: 'jpg' },
  { id: 2, type: 'image/jpeg', ending: 'jpeg' },
  { id: 3, type: 'image/png', ending: 'png' },
  { id: 4, type: 'application/pdf', ending: 'pdf' },
  { id: 5, type: 'application/vnd.ms-excel', ending: 'xls' },
  { id: 6, type: 'text/csv', ending: 'csv' },
  { id: 7, type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', ending: 'xlsx' },
  { id: 8, type: 'text/xml', ending: 'xml' },
  { id: 9, type: 'audio/mpeg', ending: 'mp3' },
  { id: 10, type: 'video/mp4', ending: 'mp4' },
  { id: 11, type: 'audio/mp4', ending: 'mp3' },
  { id: 12, type: 'video/mpeg', ending: 'mpeg' },
  { id: 13, type: 'application/msword', ending: 'doc' },
  { id: 14, type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document', ending: 'docx' },
  { id: 15, type: 'text/plain', ending: 'txt' },
];

export const everyFileType = fileTypes.map(({ type }) => type);
export const imageTypes = everyFileType.filter((type) => type.startsWith('image/'));
export const PDF = 'application/pdf';

export const fileTypeOf = (type: string) => fileTypes.find((one) => one.type === type);

/** What a file field holds. */
export interface FileValue extends PickedFile {
  /** The server has it, or it waits on the phone already: it counts as present and is not sent again. */
  held?: true;
  /** It is held on the phone, with a record that is not sent yet: she can still take it out. */
  waits?: true;
}

export const canBeTakenOut = (file?: FileValue | null): boolean => !!file && (!file.held || !!file.waits);

/** A file that the server has, from its path there or its whole address. Null where there is none. */
export function serverFile(path: unknown, fileTypeId?: unknown): FileValue | null {
  if (typeof path !== 'string' || !path.trim()) return null;
  // With the slash, no path can lead to another host.
  const uri = isWebAddress(path) ? path.trim() : `${settings.API_URL}/${path.trim().replace(/^\/+/, '')}`;
  const ending = uri.split(/[?#]/)[0]?.split('.').pop()?.toLowerCase();
  const known =
    fileTypes.find(({ id }) => id === Number(fileTypeId)) ?? fileTypes.find((one) => one.ending === ending);
  return { uri, type: known?.type ?? '', held: true };
}
