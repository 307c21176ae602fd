import { t, text } from '@/base/texts';
import { fieldsOf, messageOf, statusOf, type ApiReply } from '@/server/api';

/** Why a record was not sent, in the server's words or our own. Kept with the record, read in any language. */
export interface Reason {
  message?: unknown;
  messageHn?: string | null;
  /**
   * What only the user can say: whether a new record has arrived, or whether an edit is to go all the same. After
   * `found` and `stays` she has answered, and can still have it sent again. What is `over` can only be deleted.
   */
  asks?: 'arrived' | 'unlisted' | 'anyway' | 'found' | 'stays' | 'over';
  /** Why a supervisor has rejected the record, in her own words. */
  remark?: string;
  /** The wordings of the form's questions that this is about. */
  about?: readonly string[];
  /** What she can do about it. */
  hint?: string;
}

export const contactAdmin = text('Please contact admin. Something went wrong.');

/** What she reads before her change takes back a rejection that she has not read of. */
export const rejectedMeanwhile = text(
  'This record has been rejected meanwhile. Correct it, or send your change as it is: then it will be checked again.',
);

/** What she is asked where somebody else has changed what belongs together with her change. */
export const correctedByBoth = text(
  'Somebody else has corrected the same as you. If you send yours, it takes the place of that. All else stays as others have it.',
);

/** The same after a lost request of hers: what the other one has corrected, nothing tells for certain. */
export const otherwiseSinceLost = text(
  'No answer came for your change, and this record does not read as you entered it. Somebody else may have corrected it since. If you send yours, it takes the place of that. All else stays as others have it.',
);

/** Why the server has refused a save: in its own words, where it has sent some. */
export function refusalOf(reply: ApiReply): Reason {
  const { message, messageHn, error } = fieldsOf(reply);
  const instead = Number(statusOf(reply)) === 417 ? contactAdmin : undefined;
  return { message: message || error || instead, messageHn };
}

export const reasonText = (reason: Reason): string =>
  [
    [reason.about?.map((one) => t(one)).join(', '), messageOf(reason as ApiReply)].filter(Boolean).join(': '),
    reason.remark && `${t('Reject Reason')}: ${reason.remark}`,
    reason.hint && t(reason.hint),
  ]
    .filter(Boolean)
    .join('\n');

export const keepReason = ({ message, messageHn, asks, remark, about, hint }: Reason): string =>
  JSON.stringify({ message, messageHn, asks, remark, about, hint });

export const readReason = (kept: string): string => reasonText(JSON.parse(kept) as Reason);
