// What each role is offered, and what each press must open. Written by hand: read from the app, it would prove nothing.

/** Where a press leads. A plain text is the name of a screen. */
export type Way =
  | string
  /** A screen that opens with an alert, or has further presses: `rows` are all, in their order; `picks` are some. */
  | { screen: string; alert?: string; rows?: Ways; picks?: Ways }
  | { menu: Ways }
  /** An alert with this wording, and no screen. */
  | { says: string }
  /** A toast with this wording, and no new screen: she stays at home, or `on` this one. */
  | { toast: string; on?: string };

/** Where each press leads, by the wording that is pressed. */
export type Ways = Readonly<Record<string, Way>>;
type Tiles = Readonly<Partial<Record<number, Way>>>;

export interface Role {
  who: string;
  userCode: string;
  /** All her tiles in their order. One without a way is pressed by another of her role. */
  home: readonly (readonly [formId: number, Way?])[];
  entryForms?: Role['home'];
  drawer?: Ways;
}

const inOrder = (tiles: Tiles, order: readonly number[]) => order.map((id) => [id, tiles[id]!] as const);

const without = (ways: Ways, ...titles: string[]): Ways =>
  Object.fromEntries(Object.entries(ways).filter(([title]) => !titles.includes(title)));

// The rows of the approval hub.

const ofHouseholds: Ways = {
  'Family Registration': 'FamilyFormsModuleListScreen',
  'Eligible Couple Registration': 'EligibleCoupleModuleListScreen',
  'EC Tracking': 'ECTrackingFormListScreen',
  'Pregnant Women Details': 'PregnantWomenListScreen',
  'ANC Details': 'ANCDetailsFormListScreen',
  'Delivery Details': 'DeliveryDetailsListScreen',
  'Child Birth Details': 'ChildBirthRegistrationsModuleListScreen',
  'Death Registration': 'DeathModuleListScreen',
  'Child Vaccination': 'VaccinationsFormsListPage',
  'PLA Registration': 'PLAListPage',
};
const ofVisitsAndMeetings: Ways = {
  'HBNC Home Visit': 'HbncHomeVisitListScreen',
  'Korvel Home Survey': 'HomeSurveyFamilyListScreen',
  'Other Meeting': 'OtherMeetingListPage',
  'Korvel Diary Meeting': 'KorvelDiaryMeetingScreen',
  'Wellness Activity': 'WellnessActivityListPage',
};
const claims = { 'Incentives Registration Form': 'IncentivesModuleListPage' };
const cbac = { 'CBAC Form': 'CBACFormFamilyListScreen' };
const programmes = {
  MTC: 'MTCApprovalListFormPage',
  NDD: 'NDDListFormPage',
  'MAA Program': 'MAAApprovalListFormPage',
};
const campaigns = {
  'AMB(Anaemia Mukt Bharat)': 'AMBYearListFormPage',
  'ORS Diarrhea Module': 'ORSDiarrheaModuleListScreen',
};
const ofEveryBlock = {
  ...ofHouseholds,
  HBYC: 'HbycFormsListPage',
  HBNC: 'HbncFormsListPage',
  ...ofVisitsAndMeetings,
  'VHSNC Profile Management': 'VhsncScreenList',
  ...claims,
};

const hub = (...rows: Ways[]): Way => ({
  screen: 'ApprovalManagementPage',
  rows: Object.assign({}, ...rows),
});
const hubOfSathi = hub(ofHouseholds, ofVisitsAndMeetings, claims, cbac, programmes, campaigns);
const hubOfBlock = hub(ofEveryBlock, cbac, programmes, campaigns);
/** What a Korvel Sathi has entered in her own name. She has no families, and an empty list of those is not opened. */
const hubForSathi = hub(ofEveryBlock, cbac, programmes, campaigns, {
  'Family Registration': { toast: 'Nothing here waits for you', on: 'ApprovalManagementPage' },
});
const hubOfUcf = hub(ofEveryBlock, programmes, cbac, campaigns);
const hubOfAnm = hub({
  'Child Birth Details': 'ChildBirthRegistrationsModuleListScreen',
  'Child Vaccination': 'VaccinationsFormsListPage',
  MTC: 'MTCApprovalListFormPage',
});

// The tiles, where they open the user's own records.

const people = (picks: Ways): Way => ({ screen: 'KorvelListPage', picks });
const sathis = (picks: Ways): Way => ({ screen: 'KorvelSathiListPage', picks });
const anms = (name: string) => people({ [name]: 'ANMProfileManagaementScreen' });
const PROFILE = 'KorvelProfileManagementPage';

const home: Tiles = {
  1: 'FamilyFormsModuleListScreen',
  2: 'EligibleCoupleModuleListScreen',
  3: 'ChildBirthRegistrationsModuleListScreen',
  4: 'DeathModuleListScreen',
  5: 'VaccinationsFormsListPage',
  6: PROFILE,
  8: 'HbncFormsListPage',
  10: 'HbycFormsListPage',
  11: 'VhsncScreenList',
  13: 'APRListFormPage',
  14: 'MPRFormsListPage',
  15: 'PLAListPage',
  16: 'IncentivesModuleListPage',
  17: 'PregnantWomenListScreen',
  18: 'ECTrackingFormListScreen',
  20: {
    menu: { 'Raise New Grievance': 'GrivenceFormScreen', 'View Raised Grievance': 'GrievenceFormListScreen' },
  },
  21: 'ANCDetailsFormListScreen',
  22: 'DeliveryDetailsListScreen',
  23: 'HomeSurveyFamilyListScreen',
  24: 'KorvelWACScreen',
  25: 'WeeklyReportDairyScreen',
  26: 'KorvelDiaryMeetingScreen',
  29: 'HomeVisitChildListSelect',
  30: 'HbycHomeVisitListScreen',
  33: { toast: 'There is nothing to open here for your role.' },
  34: 'HealthProgramSurveyPage',
  35: 'IECContentManagementModuleListScreen',
  36: 'CBACFormFamilyListScreen',
  40: 'OtherMeetingListPage',
  41: 'WellnessActivityListPage',
  42: 'NDDListFormPage',
  43: 'MTCListFormPage',
  45: 'MAAYearListFormPage',
  46: 'AMBYearListFormPage',
  47: 'TrainingModuleTabScreen',
  48: 'ORSDiarrheaModuleListScreen',
  88: 'LockedUserListScreen',
  100: 'APRApproveScreen',
  101: 'MPRApproveScreen',
};

const entryForms: Tiles = {
  ...home,
  3: 'BirthRegistrationScreen',
  4: 'DeathRegistrationScreen',
  5: 'ChildVaccinationScreen',
  7: 'MaternalDeathScreen',
  9: 'ChilddeathreviewScreen',
  13: 'APRScreen',
  14: 'MPRSCreenPage',
  39: {
    menu: {
      'Drug Stock List': 'DrugStockDetailsListScreen',
      'Inventory Module List': 'InventoryModuleListScreen',
    },
  },
  44: 'AMBYearListFormPage',
};

/** These forms are about one of the user's own families, and an ANM has none. */
const withoutFamilies: Tiles = {
  24: { screen: 'KorvelWACScreen', alert: 'Please register family' },
  25: { screen: 'WeeklyReportDairyScreen', alert: 'Please register family' },
};

/**
 * The tiles behind which a Korvel Sathi first picks a worker, with what then opens for that worker. Those jumps
 * that no tile leads to stand in `features/supervision/openWorker.test.ts`.
 */
const jumps = {
  1: 'FamilyFormsModuleListScreen',
  2: 'EligibleCoupleModuleListScreen',
  3: 'ChildBirthRegistrationsModuleListScreen',
  4: 'DeathModuleListScreen',
  7: 'MaternalDeathScreen',
  9: 'ChilddeathreviewScreen',
  16: 'IncentivesModuleListPage',
  17: 'PregnantWomenListScreen',
  18: 'ECTrackingFormListScreen',
  21: 'ANCDetailsFormListScreen',
  22: 'DeliveryDetailsListScreen',
  23: 'HomeSurveyFamilyListScreen',
  24: 'KorvelWACListScreen',
  25: 'WeeklyReportDairyListScreen',
  29: 'HomeVisitChildListSelect',
  30: 'HbycHomeVisitListScreen',
  33: hubOfSathi,
};

const through = (worker: string, tiles: Tiles): Tiles =>
  Object.fromEntries(Object.entries(tiles).map(([id, way]) => [id, people({ [worker]: way! })]));

// The entries for the language and the ambulance leave home in front: the walk sees by itself that they work.
export const LANGUAGE = 'भाषा / Language';
export const AMBULANCE = 'Ambulance';
export const HOME = 'homeScreenStack';

const drawer: Ways = {
  Home: HOME,
  Teleconsultation: 'TeleconsultationScreen',
  'Entry Forms': 'EntryFormPage',
  'Sync Data': 'uploadScreenStack',
  Events: 'eventScreenStack',
  'E-KYC': 'RationCardEKYCPage',
  'Push Notifications': 'PushNotification',
  [LANGUAGE]: HOME,
  'Change Password': 'ChangePasswordScreen',
  [AMBULANCE]: HOME,
  'Contact Us': { says: 'Contact Us' },
  'Sign-out': { says: 'Are you sure.You want to Sign-out?' },
  'All screens': 'ScreenIndex',
};

// prettier-ignore
const orders = {
  ruralWorker: [
    1, 2, 18, 17, 21, 22, 3, 5, 4, 29, 15, 23, 41, 20, 10, 6, 16, 33, 12, 14, 8, 24, 25, 26, 30, 34, 35, 36, 40,
    42, 43, 45, 46, 47, 48,
  ],
  urbanWorker: [
    1, 2, 18, 17, 21, 22, 3, 5, 4, 29, 15, 23, 41, 20, 10, 6, 33, 12, 14, 8, 11, 24, 25, 26, 30, 34, 35, 36, 40,
    42, 43, 45, 46, 47, 48,
  ],
  sathi: [6, 33, 12, 11, 1, 2, 18, 17, 21, 22, 3, 4, 8, 10, 13, 14, 29, 23, 24, 25, 30, 20, 34, 35, 101, 100, 88, 47],
  block: [6, 33, 12, 13, 14, 101, 100, 88, 47],
  formsOfWorker: [
    1, 2, 18, 17, 21, 22, 3, 5, 4, 15, 23, 34, 35, 36, 39, 16, 20, 24, 25, 26, 29, 40, 41, 43, 42, 44, 47, 48, 7, 9,
  ],
  formsOfRuralSathi: [1, 2, 18, 17, 21, 22, 24, 25, 29, 3, 4, 23, 10, 8, 34, 35, 39, 13, 14, 16, 20, 88, 47, 7, 9],
  formsOfUrbanSathi: [1, 2, 18, 17, 21, 22, 24, 25, 29, 3, 4, 23, 34, 35, 39, 16, 20, 88, 47, 7, 9],
  formsOfAnm: [18, 17, 21, 22, 24, 25, 29, 23, 33, 34, 35, 39, 20, 88, 47, 7, 9],
};

const rural = { worker: 'Sunita Markam', sathi: 'Pushpa Thakur', anm: 'Sister Rosy Minj' };
const urban = { worker: 'Shabana Khan', sathi: 'Farida Begum', anm: 'Sister Anita Toppo' };

/** An approved profile is not opened; one that waits is. */
const APPROVED = { says: 'मंज़ूर' };
const ruralProfiles = people({ [rural.worker]: APPROVED, 'Radha Netam': PROFILE });
const urbanProfiles = people({ [urban.worker]: APPROVED, 'Geeta Yadav': PROFILE });

const worker = (anm: string, order: readonly number[]) => ({
  home: inOrder({ ...home, 12: anms(anm) }, order),
  entryForms: inOrder(entryForms, orders.formsOfWorker),
  drawer: without(drawer, 'Change Password'),
});

/** While a worker has a backlog of meetings, 15 gives its place to 1000. */
const withBacklog = (order: readonly number[]): Role['home'] =>
  order.map((id) => (id === 15 ? [1000, 'PLABackLogListPage'] : [id]));

/** Only the index of screens leads to these tiles. Four of them open something. */
const statusTiles = (screen: string, picks: Ways): Ways => ({ [screen]: { screen, picks } });
const ofIndex: Ways = {
  ...statusTiles('StatusApprovedPage', {
    'Family Registration': 'EntryFormsListPage',
    'Eligible Couple Registration': 'EntryFormsListPage',
    'EC Tracking': 'StatusApprovedPage',
    'Birth Registration Form': 'EntryFormsListPage',
    'Death Registration': 'EntryFormsListPage',
  }),
  ...statusTiles('KorvelApprovalManagementPage', { 'Family Registration': 'EntryFormsListPage' }),
};

function sathi(place: typeof rural, profiles: Way, forms: readonly number[], otherJumps: Tiles = {}) {
  const picked = (more: Tiles) => through(place.worker, { ...jumps, ...otherJumps, ...more });
  const anm = { menu: { 'ANM List': anms(place.anm), 'New ANM': 'ANMProfileManagaementScreen' } };
  return {
    home: inOrder({ ...home, ...picked({}), 6: profiles, 12: anm }, orders.sathi),
    entryForms: inOrder({ ...entryForms, ...picked({ 29: 'HomeVisitChildList' }) }, forms),
    drawer,
  };
}

const block = (anm: string, profiles: Ways, approval: Way) => ({
  home: inOrder({ ...home, 6: { menu: profiles }, 33: approval, 12: anms(anm) }, orders.block),
  drawer: without(drawer, 'Entry Forms'),
});

export const roles: readonly Role[] = [
  { who: 'worker', userCode: '61000001', ...worker(rural.anm, orders.ruralWorker) },
  {
    who: 'worker with a backlog',
    userCode: '61000003',
    home: withBacklog(orders.ruralWorker),
    entryForms: withBacklog(orders.formsOfWorker),
  },
  { who: 'urban worker', userCode: '62000001', ...worker(urban.anm, orders.urbanWorker) },
  {
    who: 'Sathi',
    userCode: '51000001',
    ...sathi(
      rural,
      { menu: { 'Korvel List': ruralProfiles, 'New Korvel': PROFILE } },
      orders.formsOfRuralSathi,
    ),
  },
  {
    who: 'urban Sathi',
    userCode: '53000001',
    ...sathi(urban, urbanProfiles, orders.formsOfUrbanSathi, { 2: 'EcFormsListPage' }),
  },
  {
    who: 'block',
    userCode: '41000001',
    ...block(
      rural.anm,
      {
        'Korvel Sathi List': sathis({ [rural.sathi]: ruralProfiles, Edit: PROFILE }),
        'New Korvel': PROFILE,
      },
      sathis({
        [rural.sathi]: people({ [rural.worker]: hubOfBlock, [rural.sathi]: hubForSathi }),
      }),
    ),
  },
  {
    who: 'UCF',
    userCode: '42000001',
    ...block(
      urban.anm,
      {
        'Korvel List': urbanProfiles,
        'Urban Korvel List': {
          screen: 'UrbanKorvelListPage',
          picks: { [urban.worker]: 'UrbanKorvelEditPage', Add: 'UrbanKorvelScreen' },
        },
        'Urban Korvel Sathi List': {
          screen: 'UrbanKorvelSathiListPage',
          picks: { [urban.sathi]: 'UrbanKorvelSathiEditPage', Add: 'UrbanKorvelSathiPage' },
        },
        'Cluster Ward Tagging': 'ClusterWardTaggingPage',
      },
      people({ [urban.worker]: hubOfUcf }),
    ),
    drawer: { ...without(drawer, 'Entry Forms'), 'All screens': { screen: 'ScreenIndex', picks: ofIndex } },
  },
  {
    who: 'ANM',
    userCode: '81000001',
    home: [],
    entryForms: inOrder(
      {
        ...entryForms,
        ...withoutFamilies,
        29: people({ [rural.worker]: 'HomeVisitChildList' }),
        33: people({ [rural.worker]: hubOfAnm }),
      },
      orders.formsOfAnm,
    ),
    drawer,
  },
];
