import { AppOkAlert } from '@/base/alerts';
import { t } from '@/base/texts';
import { canOpenLink, openLink } from '@/platform/links';
import type { Position } from '@/platform/position';

/** Whatever the server holds opens as a web page, never in another app. */
export function webAddressOf(link: string | null | undefined): string | undefined {
  const address = link?.trim();
  if (!address) return undefined;
  return /^https?:\/\//i.test(address) ? address : `https://${address}`;
}

export async function handleJoinTraining(link: string | null | undefined): Promise<void> {
  const address = webAddressOf(link);
  if (!address) return AppOkAlert(t('Training link is not available'));
  try {
    await openLink(address);
  } catch (error) {
    AppOkAlert(`${t('Failed to join training')}: ${(error as Error).message}`);
  }
}

export async function openGoogleMapsDirections({ latitude, longitude }: Position): Promise<void> {
  const link = `https://www.google.com/maps/dir/?api=1&destination=${latitude},${longitude}&travelmode=driving`;
  try {
    if (await canOpenLink(link)) await openLink(link);
    else AppOkAlert(t('Google Maps is not installed on this device'));
  } catch {
    AppOkAlert(t('Failed to open Google Maps'));
  }
}
