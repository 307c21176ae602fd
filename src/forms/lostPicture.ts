// Short of memory, Android ends the app while the camera is in front, and hands the picture to its next start.
import { pictureOfLastStart } from '@/platform/camera';
import type { PickedFile } from '@/platform/documents';
import { keepFile } from '@/platform/files';
import { keyValue } from '@/platform/keyValue';

const CAMERA = '@cameraFor';
const lost = (place: string) => `@lostPicture/${place}`;

/** Notes for which field of which user's form the camera opens; without a place, that it has closed. */
export const noteCamera = (place: string | undefined): Promise<void> =>
  (place ? keyValue.set(CAMERA, place) : keyValue.remove(CAMERA)).catch(console.warn);

/** Keeps such a picture for its field. It runs at the start, before the phone's cache is emptied. */
export async function rescuePicture(): Promise<void> {
  const place = await keyValue.get(CAMERA);
  if (!place) return;
  await keyValue.remove(CAMERA);
  const picture = await pictureOfLastStart();
  if (!picture) return;
  const uri = await keepFile(picture.uri, `${Date.now()}_camera.jpeg`);
  await keyValue.set(lost(place), JSON.stringify({ uri, type: picture.type }));
}

/** The picture that was taken for this field, once. */
export async function lostPictureOf(place: string): Promise<PickedFile | undefined> {
  const kept = await keyValue.get(lost(place));
  if (!kept) return undefined;
  await keyValue.remove(lost(place));
  return JSON.parse(kept) as PickedFile;
}
