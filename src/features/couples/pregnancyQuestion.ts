import { AppContinueCancelAlert } from '@/base/alerts';
import { DateHelper } from '@/base/dates';
import { t, text } from '@/base/texts';
import type { Field } from '@/forms/declaration';

interface Answered {
  isPregnant: boolean | null;
  enrollmentRemovalDate: string | null;
  isFamilyPlanning: boolean | '' | null;
}

const no = { isPregnant: false, enrollmentRemovalDate: '' };

/** Asked with care: the answer takes the woman out of the register of couples. */
export const pregnancyQuestion = (required: string): Field<Answered, unknown> => ({
  kind: 'yesNo',
  name: 'isPregnant',
  label: text('Is Woman Pregnant'),
  required,
  onChange({ values, set }) {
    if (!values.isPregnant) return set(no);
    const today = DateHelper.formatToDateDDMMYYYY(new Date());
    return AppContinueCancelAlert(
      t('please re-check whether woman is pregnant,after submitting it can’t be updated'),
      () => set({ enrollmentRemovalDate: today, isFamilyPlanning: false }),
      () => set(no),
    );
  },
});

/** What the server knows of a pregnancy is not changed here any more. */
export const isHandedOver = ({
  isPregnant,
  sync_status,
}: Pick<Answered, 'isPregnant'> & { sync_status?: number | null }): boolean =>
  isPregnant === true && sync_status !== 0;
