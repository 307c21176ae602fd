// Short of memory, Android ends the app while the camera is in front, and hands the picture to its next start.
import { pictureOfLastStart } from '@/platform/camera';
import { keepFile } from '@/platform/files';
import { keyValue } from '@/platform/keyValue';

import { readDraft, writeDraft } from './draft';

const CAMERA = '@cameraForDraft';

interface Place {
  /** The key of the draft. */
  draft: string;
  field: string;
}

/** Notes for which field of which draft the camera opens; without a place, that it has closed. */
export const noteCamera = (place?: Place): Promise<void> =>
  (place ? keyValue.set(CAMERA, JSON.stringify(place)) : keyValue.remove(CAMERA)).catch(console.warn);

/**
 * Puts a picture that came after the app had ended into the draft for which it was taken: she gets it back, or gives it
 * up, with what she had typed. Call this at the start, before the phone's cache is emptied.
 */
export async function rescuePicture(): Promise<void> {
  const noted = await keyValue.get(CAMERA);
  if (!noted) return;
  await keyValue.remove(CAMERA);
  const picture = await pictureOfLastStart();
  if (!picture) return;
  const { draft, field } = JSON.parse(noted) as Place;
  const file = { uri: await keepFile(picture.uri, `${Date.now()}_camera.jpeg`), type: picture.type };
  await writeDraft(draft, JSON.stringify({ ...(await readDraft(draft)), [field]: file }));
}
