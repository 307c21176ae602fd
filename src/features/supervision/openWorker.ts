import { AppOkAlert } from '@/base/alerts';
import { actFor } from '@/records/acting';
import { linksOf } from '@/records/personFiles';
import { findWay, openFeature } from '@/routes';
import { api, dataOf, isOffline, isOk, messageOf } from '@/server/api';
import { store, type Worker } from '@/state';

/** The form numbers under which a person herself is opened, not one kind of her records. */
export const PROFILE = 6;
export const ANMS = 12;

/** 1 for a PDF, 0 for a picture, -1 for neither. */
const typeOf = (link: string | null) => (link?.includes('pdf') ? 1 : link?.includes('jpg') ? 0 : -1);

/** A profile with the links of its photo and certificates, as the screens of her records take it. */
export function withFiles(profile: Worker): Worker {
  const { photo, asha, fitness, disability } = linksOf(profile.roleId, profile.mediaFileList);
  return {
    ...profile,
    picUrl: photo,
    ashaCertificateUrl: asha,
    ashatypeGet: typeOf(asha),
    fitnessCertificateUrl: fitness,
    fitnessfileTypeGet: typeOf(fitness),
    disabilityCertificateUrl: disability,
    disabilityTypeGet: typeOf(disability),
  };
}

/**
 * Takes a supervisor to what a person has under a form number: her records of one kind, her profile, or what
 * waits for approval. Her records are from then on those that the supervisor saves and lists.
 */
export async function getUserProfileById(
  person: Worker,
  formId: number,
  isDirectFlow = false,
): Promise<void> {
  const role = store.getState().auth.loginData?.roleId;
  if (!findWay('worker', formId, role)) return openFeature('worker', formId);
  const { rowKey, sync_status } = person;
  // A profile belongs to the supervisor's own list; all else is the person's.
  const isProfile = formId === PROFILE || formId === ANMS;
  // What waits on the phone is newer than what the server has, and may have no user code yet.
  if (isProfile && sync_status === 0)
    return openFeature('worker', formId, { formData: person, isNotKorvel: true });
  const requestedAt = Date.now();
  const reply = await api.user.getProfileById(person.userCode);
  // Without a network she is known as the list has her: that is enough to enter records for her.
  const profile = isOk(reply) ? dataOf<Worker>(reply) : isOffline(reply) ? person : undefined;
  if (!profile) return AppOkAlert(messageOf(reply));
  const formData = withFiles({
    ...profile,
    ...(rowKey ? { rowKey, sync_status } : undefined),
    ...(isProfile && { requestedAt }),
  });
  if (!isProfile) actFor(formData);
  openFeature('worker', formId, { formData, isNotKorvel: true }, isDirectFlow);
}
