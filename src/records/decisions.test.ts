import { decidedSince } from './decisions';
import type { AnyRecord, RecordKind } from './kinds';

const since = (opened: AnyRecord, newest: AnyRecord, kind: object, role?: number, changed = ['name']) =>
  decidedSince(kind as RecordKind, opened, newest, { role, changed });

test('what is filled in after an approval takes none back; any other save would', () => {
  const visits = { afterApproval: ['visits'], fixed: ['levelOfUser'] };
  const [opened, newest] = [{ approvedLevelId: 1 }, { approvedLevelId: 8 }];
  expect(since(opened, newest, visits, 6, ['visits', 'levelOfUser'])).toBeUndefined();
  expect(since(opened, newest, visits, 6, ['visits', 'caseNo'])).toBe('approved');
  expect(since(opened, newest, visits, 6, [])).toBe('approved');
});

test('what a Korvel Sathi has entered for a worker begins with the block: nobody has approved it', () => {
  const made = { id: 7, name: 'Sita' };
  const listed = { ...made, approvedLevelId: 2, isWorkForOther: true };
  expect(since(made, listed, {})).toBeUndefined();
  expect(since(made, { ...listed, isWorkForOther: false }, {})).toBe('approved');
  // The worker had it back to correct it. Saved by herself, it would wait for her Korvel Sathi again.
  const rejected = { ...made, statusId: 5, approvedLevelId: 9 };
  expect(since(rejected, listed, {}, 6)).toBe('approved');
});
