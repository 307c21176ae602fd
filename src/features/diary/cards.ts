// Lines and taps that the cards of meetings share.
import type { ListSituation } from '@/lists/declaration';

import type { Meeting } from './meetingParts';

/** Where a record stands, in the words that the server sent with it. */
export const stateOf = ({ approvalState, approvalStateHn }: Meeting, { language }: ListSituation): string =>
  (language === 'hi' && approvalStateHn) || approvalState || '';
