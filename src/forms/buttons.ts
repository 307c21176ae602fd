import { text } from '@/base/texts';
import { isKorvelSathi, RoleId } from '@/records/chain';

/** The button of the forms that name it by who has opened a stored record. */
export function buttonByRole(role: number, isOpened: boolean): string {
  if (isOpened && isKorvelSathi(role)) return text('Update');
  return isOpened && role === RoleId.UCF ? text('Submit') : text('Save');
}
