// Whether she is at the venue, and the photo that shows it.
import { AppOkAlert } from '@/base/alerts';
import { fileTypeOf, type FileValue } from '@/base/fileTypes';
import { mayLocate, mayUse } from '@/base/permissions';
import { t, text } from '@/base/texts';
import { readDraft, writeDraft } from '@/forms/draft';
import { noteCamera } from '@/forms/lostPicture';
import { takePicture } from '@/platform/camera';
import { keepFile } from '@/platform/files';
import { currentPosition, type Position } from '@/platform/position';

/** How far from the venue she may be, in metres. */
const NEAR = 100;
const EARTH_RADIUS = 6_371_000;

/** The position of a place; missing where it lacks a coordinate, for which the server also writes 0. */
export function positionOf(
  place: { latitude?: unknown; longitude?: unknown } | undefined,
): Position | undefined {
  const [latitude, longitude] = [place?.latitude, place?.longitude].map((one) => parseFloat(String(one)));
  return latitude && longitude ? { latitude, longitude } : undefined;
}

/** The metres between two places, over the earth's surface. */
function calculateDistance(one: Position, other: Position): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const half = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2;
  const a =
    half(other.latitude - one.latitude) +
    Math.cos(radians(one.latitude)) *
      Math.cos(radians(other.latitude)) *
      half(other.longitude - one.longitude);
  return EARTH_RADIUS * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
}

export const findPosition = (): Promise<Position | undefined> =>
  currentPosition().then(positionOf, () => undefined);

/** Whether she is at the venue; tells her where she is not. Without coordinates, any place will do. */
export function isAtVenue(position: Position, venue: Position | undefined): boolean {
  if (!venue || calculateDistance(position, venue) <= NEAR) return true;
  const advice = t(
    'Your current coordinates do not match the required location. Please capture the photo near the venue location.',
  );
  AppOkAlert(`${t('Location Mismatch')}\n${advice}`);
  return false;
}

/** A photo, and where it was taken. */
export interface Proof {
  photo: FileValue;
  position: Position;
}

/** The last photo that was not sent yet, with the place where she stood: away from the venue she can take no other. */
export async function keptProof(draft: string): Promise<Proof | undefined> {
  const { photo, position, earlier } = (await readDraft(draft)) ?? {};
  return photo && position ? ({ photo, position } as Proof) : (earlier as Proof | undefined);
}

/** Keeps a proof over the end of the app, until it is sent. */
export const keepProof = (draft: string, proof: Proof | undefined): Promise<void> =>
  writeDraft(draft, proof && JSON.stringify(proof)).catch(console.warn);

/** Takes the photo. Android may end the app behind the camera, so the position waits with what was kept before. */
async function pictureAt(position: Position, draft: string) {
  const earlier = await keptProof(draft).catch(() => undefined);
  await writeDraft(draft, JSON.stringify({ position, earlier })).catch(console.warn);
  await noteCamera({ draft, field: 'photo' });
  try {
    return await takePicture();
  } finally {
    await noteCamera();
    await keepProof(draft, earlier);
  }
}

/** Takes a photo at the venue, or tells her why it cannot. `during` covers the search for the position. */
export async function openCamera(
  venue: Position | undefined,
  draft: string,
  during = (find: typeof findPosition) => find(),
): Promise<Proof | undefined> {
  if (!(await mayLocate())) return undefined;
  if (!(await mayUse('camera', text('App needs access to your camera to be accepted in Setting'))))
    return undefined;
  const position = await during(findPosition);
  if (!position) AppOkAlert(t('Your location could not be found. Switch it on, step outside and try again.'));
  if (!position || !isAtVenue(position, venue)) return undefined;
  try {
    const picture = await pictureAt(position, draft);
    if (!picture) return undefined;
    // The photo is copied, since the next start of the app clears away what the camera has left.
    const uri = await keepFile(picture.uri, `${Date.now()}_attendance.${fileTypeOf(picture.type)?.ending}`);
    const proof = { photo: { uri, type: picture.type }, position };
    await keepProof(draft, proof);
    return proof;
  } catch {
    AppOkAlert(t('Failed to open camera'));
    return undefined;
  }
}
