import { AppOkAlert, question } from '@/base/alerts';
import { useLanguage } from '@/base/texts';
import { showToast } from '@/base/toast';

import { checkForm, type AnyForm, type Surroundings } from './check';
import type { Complaint } from './declaration';
import type { AnyPage } from './layout';
import { top, type OpenForm } from './openForm';
import type { useOpenPages } from './useOpenPages';

type Pages = Pick<ReturnType<typeof useOpenPages>, 'bringIntoView' | 'closed'>;

/** What can stand in the way of a save, a decision or the next step. Each check tells her itself what is wrong. */
export function useChecks(
  form: OpenForm,
  declaration: AnyForm,
  about: Surroundings,
  { bringIntoView, closed }: Pages,
) {
  const { t } = useLanguage();
  const inWords = ({ texts }: Complaint) => texts.map((one) => t(one)).join('\n');

  const complain = (complaint: Complaint, wrong: string | undefined) => {
    if (complaint.how === 'toast') showToast(inWords(complaint));
    // A browser goes back to the pressed button when the alert closes.
    else AppOkAlert(inWords(complaint), () => setTimeout(() => bringIntoView(wrong)));
  };

  const agrees = (complaint: Complaint) =>
    new Promise<boolean>((answer) =>
      question(t('Cancel'), t(complaint.agree ?? 'OK'))(
        inWords(complaint),
        () => answer(true),
        () => answer(false),
      ),
    );

  /** Whether data that the record cannot do without is still missing. */
  const isHeld = (why: string) => {
    const [hold] = form.holds;
    if (hold?.problem) question(t('Cancel'), t('Try again'))(`${why}\n${hold.problem}`, hold.refresh);
    else if (hold) AppOkAlert(why);
    return !!hold;
  };

  return {
    isHeld,
    /** The values and what to ask first, where nothing stands in the way of saving them or of leaving a step. */
    checked(part?: AnyPage | 'changes') {
      if (!part && isHeld(t('This form cannot be saved until its data has come from the server.')))
        return undefined;
      const verdict = checkForm(declaration, about, form.all(), form.before(top)?.values, part);
      const { messages, complaint } = verdict;
      form.sayAll(messages);
      const wrong = complaint?.field ?? Object.keys(messages)[0];
      if (complaint) complain(complaint, wrong);
      bringIntoView(wrong);
      return complaint || wrong !== undefined ? undefined : verdict;
    },
    /** Whether the server has nothing against what she typed, and she agrees to every question. */
    async confirmed(questions: readonly Complaint[] = []) {
      if ((await Promise.all(form.verifying)).includes(false)) return false;
      for (const one of questions) if (!(await agrees(one))) return false;
      return !closed.current;
    },
  };
}
