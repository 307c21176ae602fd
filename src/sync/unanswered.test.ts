import { testPhone } from '../../scripts/test-phone';

jest.mock('@/base/log');

const worker = '61000003';
let settleUnanswered: typeof import('./unanswered').settleUnanswered;
const one = testPhone(() => {
  ({ settleUnanswered } = jest.requireActual('./unanswered'));
});

test.each([
  ['has arrived', 'drop', {}, 'sent', 1],
  ['has not arrived: it is sent again', 'cut', {}, 'sent', 1],
  ['cannot be told: she is asked', 'drop', { getFamilyListById: 'refuse' }, 'refused', 1],
])('a minute after a lost answer the app says that the record %s', async (_, fault, more, state, there) => {
  await one.signIn(worker);
  await one.goesWrong('saveFamilyReg', fault);
  await one.goesWrong('getFamilyListById', 'cut');
  expect(await one.app.road.saveRecord(one.kind('family'), { id: 0, name: 'Ramesh' })).toMatchObject({
    state: 'kept',
    message: expect.stringContaining('The app looks again in a minute and tells you.'),
  });
  one.later();
  for (const [method, wrong] of Object.entries(more)) await one.goesWrong(method, wrong, { times: 2 });
  expect(await settleUnanswered(one.app.all, worker)).toMatchObject([
    { name: 'Family Registration · Ramesh', sent: { state } },
  ]);
  expect((await one.onServer('family')).filter(({ name }) => name === 'Ramesh')).toHaveLength(there);
  expect(await settleUnanswered(one.app.all, worker)).toEqual([]);
});
