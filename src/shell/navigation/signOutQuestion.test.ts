import { testPhone } from '../../../testing/testPhone';

jest.mock('@/base/log');
jest.mock('@/base/toast');

const one = testPhone(() => ({
  ...jest.requireActual<typeof import('./signOutQuestion')>('./signOutQuestion'),
  ...jest.requireActual<typeof import('@/features/assessment/assessment')>(
    '@/features/assessment/assessment',
  ),
  ...jest.requireActual<typeof import('@/base/alerts')>('@/base/alerts'),
  ...jest.requireMock<typeof import('@/base/toast')>('@/base/toast'),
  ...jest.requireActual<typeof import('../sign-in/refusedSession')>('../sign-in/refusedSession'),
}));
const { own } = one;

test('what she has decided to leave is not counted as unsent when she signs out, nor after she has signed in again', async () => {
  await one.signIn('61000001');
  await one.goesWrong('saveAssessmentReg', 'drop');
  const typed = { ...own.startOfAssessment(), fromDate: '01-11-2026', toDate: '30-11-2026' };
  expect(await one.app.road.saveRecord(own.assessment, typed)).toMatchObject({ state: 'kept' });
  one.later();
  await one.upload();
  const [row] = await one.app.stored.unsentRows(own.assessment, one.user);
  // "Leave it as it is"
  await one.app.road.confirmArrived(own.assessment, row!.rowKey, one.user);
  await own.askToSignOut();
  while (!own.shownAlert.get()) await new Promise((resolve) => setTimeout(resolve, 50));
  expect(own.shownAlert.get()?.message).not.toMatch('Records not sent yet');

  const user = one.app.state.store.getState().auth.loginData!;
  const stop = own.noticeRefusedSession(user);
  one.app.events.publish('SESSION_REFUSED', undefined);
  await own.sendAsPromised(user);
  stop();
  expect(own.showToast).not.toHaveBeenCalled();
});
