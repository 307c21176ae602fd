import { AppContinueCancelAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import { marked } from '@/forms/check';
import type { Hand } from '@/forms/declaration';
import type { ListedRecord } from '@/lists/declaration';
import { RecordStatus } from '@/records/chain';

import type { Method } from './couple';

interface Answered {
  isPregnant: boolean | null;
  enrollmentRemovalDate: string | null;
  isFamilyPlanning: boolean | '' | null;
  ecRegConMethodList?: readonly Method[];
  ecTrackingConMethodList?: readonly Method[];
}

const no = { isPregnant: false, enrollmentRemovalDate: '' };

/** Asked with care: the answer takes the woman out of the register of couples, and ends her family planning. */
export const pregnancyQuestion = (
  required: string,
  methods: 'ecRegConMethodList' | 'ecTrackingConMethodList',
) => ({
  kind: 'yesNo' as const,
  name: 'isPregnant' as const,
  label: text('Is Woman Pregnant'),
  required,
  onChange({ values, set }: Hand<Answered, unknown>) {
    if (!values.isPregnant) return set(no);
    const enrollmentRemovalDate = DateHelper.formatToDateDDMMYYYY(new Date());
    return AppContinueCancelAlert(
      t('please re-check whether woman is pregnant,after submitting it can’t be updated'),
      () => {
        const ended = { [methods]: marked(values[methods] ?? [], 'isDeleted') };
        set({ enrollmentRemovalDate, isFamilyPlanning: false, ...ended });
      },
      () => set(no),
    );
  },
});

/** What the server knows of a pregnancy is not changed here any more, unless it came back to be corrected. */
export const isHandedOver = ({ isPregnant, sync_status, statusId }: Answered & ListedRecord): boolean =>
  isPregnant === true && sync_status !== 0 && Number(statusId) !== RecordStatus.Rejected;
