import { acting, endActing } from '@/records/acting';
import { registerFeatures } from '@/routes';
import { openOn } from '@/routes/navigation';
import { api } from '@/server/api';
import { store } from '@/state';

import { features } from '..';

import { getUserProfileById, withFiles } from './openWorker';

jest.mock('@/routes/navigation');

const files = [
  { serviceTypeId: 1, fileUrl: 'old.jpg' },
  { serviceTypeId: 1, fileUrl: 'worker.jpg' },
  { serviceTypeId: 2, fileUrl: 'sathi.jpg' },
  { serviceTypeId: 4, fileUrl: 'jpg-folder/asha.pdf' },
  { serviceTypeId: 11, fileUrl: 'fitness.jpeg' },
];

test.each([
  [6, 'worker.jpg'],
  [5, 'sathi.jpg'],
  [4, null],
  [12, null],
])('the photo of role %i is the last one that is hers', (roleId, picUrl) => {
  expect(withFiles({ userCode: '1', roleId, mediaFileList: files }).picUrl).toBe(picUrl);
});

test('a certificate says whether it is a document or a picture', () => {
  expect(withFiles({ userCode: '1', mediaFileList: files })).toMatchObject({
    ashaCertificateUrl: 'jpg-folder/asha.pdf',
    ashatypeGet: 1,
    fitnessCertificateUrl: 'fitness.jpeg',
    fitnessfileTypeGet: -1,
    disabilityCertificateUrl: null,
    disabilityTypeGet: -1,
  });
  expect(withFiles({ userCode: '1' }).picUrl).toBeNull();
});

describe('a picked worker', () => {
  const lata = { userCode: 'K', roleId: 6 };
  const opened = () => jest.mocked(openOn).mock.calls.map(([, screen]) => screen);

  beforeAll(() => registerFeatures(features));
  beforeEach(() => {
    store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'U', roleId: 5 } });
    endActing();
    jest.mocked(openOn).mockClear();
    jest.spyOn(api.user, 'getProfileById').mockResolvedValue({ status: 'OK', data: lata });
  });

  // Each feature names its own way: here it shows when one is lost, or taken by another.
  test.each(
    Object.entries({
      1: 'FamilyFormsModuleListScreen',
      2: 'EligibleCoupleModuleListScreen',
      3: 'ChildBirthRegistrationsModuleListScreen',
      4: 'DeathModuleListScreen',
      5: 'VaccinationsFormsListPage',
      6: 'KorvelProfileManagementPage',
      7: 'MaternalDeathScreen',
      8: 'HouseBaseScreen',
      9: 'ChilddeathreviewScreen',
      10: 'HomeBasedChildScreen',
      11: 'VHSNCRegistartionScreen',
      12: 'ANMProfileManagaementScreen',
      14: 'MPRSCreenPage',
      15: 'PLAListPage',
      16: 'IncentivesModuleListPage',
      17: 'PregnantWomenListScreen',
      18: 'ECTrackingFormListScreen',
      21: 'ANCDetailsFormListScreen',
      22: 'DeliveryDetailsListScreen',
      23: 'HomeSurveyFamilyListScreen',
      24: 'KorvelWACListScreen',
      25: 'WeeklyReportDairyListScreen',
      26: 'ClusterMeetingListScreen',
      27: 'HscHwcMeetingListScreen',
      28: 'CHCVisitDetailsListScreen',
      29: 'HomeVisitChildListSelect',
      30: 'HbycHomeVisitListScreen',
      33: 'ApprovalManagementPage',
      34: 'HealthProgramSurveyPage',
      35: 'IECContentManagementPage',
      1000: 'PLABackLogListPage',
    }),
  )('is opened under form %s in %s', async (formId, screen) => {
    await getUserProfileById(lata, Number(formId));
    expect(opened()).toEqual([screen]);
    expect(acting().userCode).toBe(['6', '12'].includes(formId) ? 'U' : 'K');
  });

  test('owns her records also while an edit of her profile waits', async () => {
    await getUserProfileById({ ...lata, sync_status: 0 }, 1);
    expect(acting().userCode).toBe('K');
  });

  test.each([13, 36])('has nothing under form %i', async (formId) => {
    await getUserProfileById(lata, formId);
    expect([opened(), acting().worker]).toEqual([[], undefined]);
  });
});
