// Where the add button of a list of people leads. No worker is handed on: the user enters for herself.
import { RoleId } from '@/records/chain';
import { openScreen, resetTo } from '@/routes';

interface AddButton {
  hiddenFrom: readonly number[];
  hiddenOn: readonly number[];
  /** What the button opens, by `formId`. For any other, it does nothing. */
  screens: Readonly<Partial<Record<number, (role: number) => void>>>;
}

const { BAF, UCF, KORVEL_RURAL, KORVEL_URBAN, KORVEL_SATHI_RURAL, KORVEL_SATHI_URBAN } = RoleId;

const inBoth: AddButton['screens'] = {
  7: () => openScreen('MaternalDeathScreen'),
  8: () => openScreen('HouseBaseScreen'),
  9: () => openScreen('ChilddeathreviewScreen'),
  10: () => openScreen('HomeBasedChildScreen'),
  11: () => openScreen('VHSNCRegistartionScreen'),
  12: () => openScreen('ANMProfileManagaementScreen'),
  13: () => openScreen('APRScreen'),
  14: () => openScreen('MPRSCreenPage'),
  24: () => openScreen('KorvelWACScreen'),
  25: () => openScreen('WeeklyReportDairyScreen'),
  26: () => openScreen('ClusterMeetingScreen'),
  27: () => openScreen('HscHwcMeetingScreen'),
  28: () => openScreen('CHCVisitDetailsScreen'),
  29: () => openScreen('HbncHomeVisitScreen'),
  30: () => openScreen('HbycHomeVisitScreen'),
  34: () => openScreen('HealthProgramSurveyPage'),
};

const forHerself = { isNotKorvel: false, approval: false };

export const addOfKorvelList: AddButton = {
  hiddenFrom: [BAF, KORVEL_SATHI_RURAL, KORVEL_RURAL, UCF, KORVEL_URBAN, KORVEL_SATHI_URBAN],
  // A home visit is about a worker's child: she is picked first.
  hiddenOn: [1, 2, 3, 4, 5, 15, 16, 17, 18, 21, 22, 29, 33],
  screens: {
    ...inBoth,
    23: () => resetTo('HomeSurveyFamilyListScreen', { formId: 23, ...forHerself }),
    35: () => openScreen('IECContentManagementPage'),
    36: () => openScreen('CBACFormListScreen', { formId: 36, approval: false }),
    41: () => openScreen('WellnessActivityListPage', { formId: 41, ...forHerself }),
  },
};

export const addOfEntryForms: AddButton = {
  hiddenFrom: [BAF, KORVEL_SATHI_RURAL, KORVEL_RURAL],
  hiddenOn: [1, 2, 3, 4, 5, 15, 17, 18, 21, 22],
  screens: {
    ...inBoth,
    1: () => openScreen('FamilyRegistrationScreen'),
    2: () => openScreen('EligibleCoupleScreen'),
    3: () => openScreen('BirthRegistrationScreen'),
    4: () => openScreen('DeathRegistrationScreen'),
    5: () => openScreen('ChildVaccinationScreen'),
    6: (role) =>
      (role === BAF || role === UCF ? openScreen : resetTo)('KorvelProfileManagementPage', { addNew: true }),
    15: () => openScreen('PLAScreenPage'),
    23: () => openScreen('KorvelHomeSurveyFormScreen'),
    33: () => openScreen('ApprovalManagementPage', {}),
    35: () => openScreen('IECContentManagementModuleRegistrationScreen'),
    36: () => openScreen('CBACRegistrationPage'),
  },
};

export const showsAdd = ({ hiddenFrom, hiddenOn }: AddButton, role: number, formId: number): boolean =>
  !hiddenFrom.includes(role) && !hiddenOn.includes(formId);

export function clickHandler({ screens }: AddButton, role: number, formId: number): void {
  screens[formId]?.(role);
}
