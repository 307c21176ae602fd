// Where the add button of a list of people leads. No worker is handed on: the user enters for herself.
import { RoleId } from '@/records/chain';
import { openScreen, resetTo, type ScreenName } from '@/routes';

interface Entry {
  screen: string;
  params?: object;
  /** For these roles it opens in place of the list. */
  replaces?: (role: number) => boolean;
}

export interface AddButton {
  hiddenFrom: readonly number[];
  hiddenOn: readonly number[];
  /** By `formId`. Where there is none, the button does nothing. */
  screens: Readonly<Partial<Record<number, Entry>>>;
}

const { BAF, UCF, KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;

const inBoth: AddButton['screens'] = {
  7: { screen: 'MaternalDeathScreen' },
  8: { screen: 'HouseBaseScreen' },
  9: { screen: 'ChilddeathreviewScreen' },
  10: { screen: 'HomeBasedChildScreen' },
  11: { screen: 'VHSNCRegistartionScreen' },
  12: { screen: 'ANMProfileManagaementScreen' },
  13: { screen: 'APRScreen' },
  14: { screen: 'MPRSCreenPage' },
  24: { screen: 'KorvelWACScreen' },
  25: { screen: 'WeeklyReportDairyScreen' },
  26: { screen: 'ClusterMeetingScreen' },
  27: { screen: 'HscHwcMeetingScreen' },
  28: { screen: 'CHCVisitDetailsScreen' },
  29: { screen: 'HbncHomeVisitScreen' },
  30: { screen: 'HbycHomeVisitScreen' },
  34: { screen: 'HealthProgramSurveyPage' },
};

const forHerself = { isNotKorvel: false, approval: false };

export const addOfKorvelList: AddButton = {
  hiddenFrom: [BAF, KORVEL_SATHI_RURAL, KORVEL_RURAL, UCF, KORVEL_URBAN, KORVEL_SATHI_URBAN],
  hiddenOn: [1, 2, 3, 4, 5, 15, 16, 17, 18, 21, 22, 33],
  screens: {
    ...inBoth,
    23: { screen: 'HomeSurveyFamilyListScreen', params: { formId: 23, ...forHerself }, replaces: () => true },
    35: { screen: 'IECContentManagementPage' },
    36: { screen: 'CBACFormListScreen', params: { formId: 36, approval: false } },
    41: { screen: 'WellnessActivityListPage', params: { formId: 41, ...forHerself } },
  },
};

export const addOfEntryForms: AddButton = {
  hiddenFrom: [BAF, KORVEL_SATHI_RURAL, KORVEL_RURAL],
  hiddenOn: [1, 2, 3, 4, 5, 15, 17, 18, 21, 22],
  screens: {
    ...inBoth,
    1: { screen: 'FamilyRegistrationScreen' },
    2: { screen: 'EligibleCoupleScreen' },
    3: { screen: 'BirthRegistrationScreen' },
    4: { screen: 'DeathRegistrationScreen' },
    5: { screen: 'ChildVaccinationScreen' },
    6: {
      screen: 'KorvelProfileManagementPage',
      params: { addNew: true },
      replaces: (role) => role !== BAF && role !== UCF,
    },
    15: { screen: 'PLAScreenPage' },
    23: { screen: 'KorvelHomeSurveyFormScreen' },
    33: { screen: 'ApprovalManagementPage' },
    35: { screen: 'IECContentManagementModuleRegistrationScreen' },
    36: { screen: 'CBACRegistrationPage' },
  },
};

export const showsAdd = ({ hiddenFrom, hiddenOn }: AddButton, role: number, formId: number): boolean =>
  !hiddenFrom.includes(role) && !hiddenOn.includes(formId);

export function clickHandler({ screens }: AddButton, role: number, formId: number): void {
  const entry = screens[formId];
  if (!entry) return;
  const open = entry.replaces?.(role) ? resetTo : openScreen;
  open(entry.screen as ScreenName, (entry.params ?? {}) as never);
}
