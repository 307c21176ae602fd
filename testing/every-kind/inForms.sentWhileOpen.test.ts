import { correctedWhileSent } from './inForms';

// Their screens make the request themselves. All others stand in `onPhone.sentWhileOpen.test.ts`.
test.each([
  'risk checklist with questions',
  'vaccination',
  'first home visit',
  'later home visit',
  'treatment of a child',
])('%s, corrected in its form while it is sent, is there once', correctedWhileSent);
