// A phone with what the forms of home surveys use besides, for the tests of those.
import { testPhone } from './testPhone';

const load = () => ({
  ...jest.requireActual<typeof import('@/features/home-survey/kinds')>('@/features/home-survey/kinds'),
  ...jest.requireActual<typeof import('@/features/home-survey/member')>('@/features/home-survey/member'),
  ...jest.requireActual<typeof import('@/features/home-survey/record')>('@/features/home-survey/record'),
  ...jest.requireActual<typeof import('@/features/home-survey/saveFollowUp')>(
    '@/features/home-survey/saveFollowUp',
  ),
  ...jest.requireActual<typeof import('@/features/home-survey/starts')>('@/features/home-survey/starts'),
});

/** Each start of the app has its own. */
export const own = {} as ReturnType<typeof load>;
export const one = testPhone(() => Object.assign(own, load()));
