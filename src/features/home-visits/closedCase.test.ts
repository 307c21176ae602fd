// What an edited visit says of the child's case. The list tells with each visit whether any of them closes it.
import { BEGAN } from '@/records/answers';
import { laidOver } from '@/records/corrections';
import type { AnyRecord } from '@/records/kinds';

import { homeVisit } from './kinds';
import type { Visit } from './visit';

jest.mock('@/base/log');

/** Her visit as it is sent, laid over what somebody else has made of it. */
function sent(base: AnyRecord, theirs: AnyRecord, hers: AnyRecord) {
  const newest = { ...base, ...theirs };
  const { body, both } = laidOver(homeVisit, { opened: base, hers: { ...base, ...hers }, newest });
  expect(both).toEqual([]);
  return homeVisit.overNewest!(body as Partial<Visit> as Visit, newest as Partial<Visit> as Visit, [
    base as Partial<Visit> as Visit,
  ]);
}

const alive = { isMotherLive: true, isChildLive: true, hvStatusId: 1, isCaseCloser: false };
test.each<[string, AnyRecord, AnyRecord, AnyRecord, AnyRecord]>([
  [
    'an earlier visit does not close the case of a child that was entered as dead by mistake since',
    { ...alive, visitDays: 42 },
    { isCaseCloser: true },
    { weightGram: 3200 },
    alive,
  ],
  [
    "a child's death that somebody else has entered closes its case, where another visit had done so before",
    { ...alive, visitDays: 90, isCaseCloser: true, [BEGAN]: { ...alive, isCaseCloser: true } },
    { isChildLive: false, hvStatusId: 4 },
    { weightGram: 3200, isCaseCloser: false },
    { isChildLive: false, hvStatusId: 4, isCaseCloser: true },
  ],
  [
    'a death that she takes back closes no case, where an earlier visit names it, too',
    { ...alive, visitDays: 90, isChildLive: false, hvStatusId: 4, isCaseCloser: true },
    {},
    { isChildLive: true, isCaseCloser: false },
    { isChildLive: true, hvStatusId: 4, isCaseCloser: false },
  ],
])('%s', (_, base, theirs, hers, expected) => {
  expect(sent(base, theirs, hers)).toMatchObject(expected);
});

test('an answer that somebody else has corrected reads the same under its own key as in the list of answers', () => {
  const answers = (...all: (string | number)[]) =>
    all.map((answer, place) => ({ quesId: [1, 9, 20, 28][place], answer }));
  const base = {
    homeVisitDetails: answers(3, '98.6', 2400, 'false'),
    mother1_1: 3,
    mother2_9: '98.6',
    mother3_20: 2400,
    mother4_28: false,
  };
  const theirs = { homeVisitDetails: answers('3', '99.1', '2600', 'true') };
  const hers = { mother1_1: 4, homeVisitDetails: answers(4, '98.6', 2400, 'false') };
  expect(sent(base, theirs, hers)).toMatchObject({
    mother1_1: 4,
    mother2_9: '99.1',
    mother3_20: 2600,
    mother4_28: true,
  });
});
