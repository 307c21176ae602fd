import { approvable, correctedWhileApproved } from './inForms';

test.each(approvable)(
  '%s, approved while she corrects it in its form, is sent once she has read that',
  correctedWhileApproved,
);
