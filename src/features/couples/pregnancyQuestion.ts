import { AppContinueCancelAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { Hand } from '@/forms/declaration';
import type { ListedRecord } from '@/lists/declaration';
import { RecordStatus } from '@/records/chain';

interface Answered {
  isPregnant: boolean | null;
  enrollmentRemovalDate: string | null;
}

const no = { isPregnant: false, enrollmentRemovalDate: '' };

/** The answer is confirmed first, because it takes the woman out of the register of couples. */
export const pregnancyQuestion = (required: string) => ({
  kind: 'yesNo' as const,
  name: 'isPregnant' as const,
  label: text('Is Woman Pregnant'),
  required,
  onChange({ values, set }: Hand<Answered, unknown>) {
    if (!values.isPregnant) return set(no);
    const enrollmentRemovalDate = DateHelper.formatToOnlyDate(new Date());
    return AppContinueCancelAlert(
      t('please re-check whether woman is pregnant,after submitting it can’t be updated'),
      () => set({ enrollmentRemovalDate }),
      () => set(no),
    );
  },
});

/** A pregnancy that the server knows of is not changed here any more, unless the record came back to be corrected. */
export const isHandedOver = ({ isPregnant, sync_status, statusId }: Answered & ListedRecord): boolean =>
  isPregnant === true && sync_status !== 0 && Number(statusId) !== RecordStatus.Rejected;
