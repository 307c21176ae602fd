import { toggleItemSelection, type Checklist } from './statusChecklist';

const start: Checklist = {
  items: [1, 2, 3, 7].map((id) => ({ id, label: String(id) })),
  ticked: [],
  isNone: false,
};

test.each([
  [[3, 1], [3, 1], false],
  [[3, 1, 2, 3], [1, 2], false],
  [[2, 7], [2], true],
  [[7, 7], [], false],
])('presses on %j tick %j', (presses, ticked, isNone) => {
  const after = presses.reduce(toggleItemSelection, start);
  expect([after.ticked.map(({ id }) => id), after.isNone]).toEqual([ticked, isNone]);
});
