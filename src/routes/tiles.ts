import type { ImageSourcePropType } from 'react-native';

import { text } from '@/base/texts';
import { Common } from '@/components/theme/images';
import { isWorker, RoleId } from '@/records/chain';

/** A tile that opens a form. Its id is the number by which its catalogue knows the form. */
export interface Tile {
  id: number;
  /** Translated when it is drawn. */
  title: string;
  imagePath: ImageSourcePropType;
  /** Comes with every tile; no screen shows it. */
  percentage: string;
  /** Only on the tiles of the PLA meetings. */
  isBackLogPLA?: boolean;
}

type Forms = Readonly<
  Record<number, readonly [title: string, icon: keyof typeof Common, percentage?: number]>
>;

const PLA = 15;
const PLA_BACKLOG = 1000;

// The misspelt titles are what the texts go by; nobody reads them.
const home: Forms = {
  1: [text('Family Registration'), 'FAMILY_ICON', 56],
  2: [text('Eligible Couple Registration'), 'EC_ICON', 60],
  3: [text('Child Birth Details'), 'BIRTH_ICON', 74],
  4: [text('Death Registration'), 'DEATH_ICON_NEW', 74],
  5: [text('Child Vaccination'), 'CHILD_VACCINATION', 65],
  6: [text('Korvel Management Profile'), 'KORVEL_PROFILE', 68],
  8: [text('HBNC'), 'HBNC', 68],
  10: [text('HBYC'), 'HBYC', 68],
  11: [text('VHSNC Profile Management'), 'SURVEY_DONE'],
  12: [text('ANM Profile Management'), 'KORVEL_PROFILE'],
  13: [text('APR Registration Form'), 'SURVEY_DONE'],
  14: [text('MPR Registration Form'), 'SURVEY_DONE', 68],
  15: [text('PLA Registration'), 'PLA_MEETING_NEW'],
  16: [text('Incentives Registration Form'), 'INCENTIVE'],
  17: [text('Pregnant Women Details'), 'PREGNANT_WOMAN'],
  18: [text('EC Tracking'), 'EC_ICON'],
  20: [text('Grievance'), 'GRIEVANCE'],
  21: [text('ANC Details'), 'ANC_DETAILS'],
  22: [text('Delivery Details'), 'DELIVERY_DETAILS'],
  23: [text('Korvel Home Survey'), 'HOME_VISIT_AND_KORVEL_SERVAY'],
  24: [text('Korvel WAC Form'), 'WEEKLY_ACTIVITY_CALANDER'],
  25: [text('Weekly Report Dairy'), 'WEEKLY_REPORT_DIARY'],
  26: [text('Korvel Diary Meeting'), 'KORVEL_DIARY_MEETING'],
  29: [text('HBNC Home Visit'), 'HOME_VISIT_AND_KORVEL_SERVAY'],
  // Unlike the tile above, it lists and enters whole households.
  30: [text('HBYC Home Visit by Household'), 'HOME_VISIT_AND_KORVEL_SERVAY'],
  33: [text('Approval'), 'SURVEY_DONE', 68],
  34: [text('Health Program Survey'), 'HEALTH_PROGRAM_SERVAY', 50],
  35: [text('IEC Content Management'), 'IEC_CONTENT_MANAGMENT', 50],
  36: [text('CBAC Form'), 'CBAC_FORM', 68],
  40: [text('Other Meeting'), 'OTHER_MEETING', 56],
  41: [text('Wellness Activity'), 'WELLNESS_ACTIVITY', 56],
  42: [text('NDD'), 'NDD'],
  43: [text('MTC'), 'MTC'],
  45: [text('MAA Program'), 'SURVEY_DONE'],
  46: [text('AMB(Anaemia Mukt Bharat)'), 'AMB'],
  47: [text('Training Module'), 'SURVEY_DONE'],
  48: [text('ORS Diarrhea Module'), 'SURVEY_DONE'],
  88: [text('Locked User'), 'SURVEY_DONE'],
  100: [text('Approve APR'), 'SURVEY_DONE'],
  101: [text('Approve MPR'), 'SURVEY_DONE'],
  1000: [text('Backlog PLA Registration'), 'PLA_MEETING_NEW'],
};

const withPercentages = (forms: Forms, changed: Readonly<Record<number, number>>): Forms =>
  Object.fromEntries(
    Object.entries(changed).map(([id, percentage]) => {
      const [title, icon] = forms[Number(id)]!;
      return [id, [title, icon, percentage]];
    }),
  );

const homeOfKorvelSathi: Forms = {
  ...home,
  ...withPercentages(home, { 34: 78 }),
  8: [text('HBNC'), 'SURVEY_DONE', 68],
  10: [text('HBYC'), 'SURVEY_DONE', 68],
  20: [text('Greivence Form'), 'SURVEY_DONE'],
  24: [text('Weekly Activity Calender'), 'WEEKLY_ACTIVITY_CALANDER'],
};

const hub: Forms = {
  ...home,
  ...withPercentages(home, { 6: 78, 33: 78, 36: 50, 40: 78 }),
  3: [text('Birth Registration Form'), 'BIRTH_ICON', 74],
  7: [text('Maternal Death Review'), 'DEATH_ICON_NEW'],
  8: [text('HBNC'), 'VACCINATION_DONE'],
  9: [text('Child Death Review'), 'DEATH_ICON_NEW'],
  10: [text('HBYC'), 'VACCINATION_DONE'],
  11: [text('VHSNC Profile Management'), 'VACCINATION_DONE'],
  12: [text('ANM Profile Management'), 'VACCINATION_DONE'],
  13: [text('APR Registration Form'), 'VACCINATION_DONE'],
  14: [text('MPR Registration Form'), 'VACCINATION_DONE', 68],
  17: [text('Pregnant Women Details'), 'VACCINATION_DONE'],
  18: [text('EC Tracking'), 'VACCINATION_DONE'],
  20: [text('Greivence Form'), 'VACCINATION_DONE'],
  39: [text('Drug Stock Details'), 'VACCINATION_DONE', 50],
  44: [text('AMB(Anaemia Mukt Bharat)'), 'AMB'],
  88: [text('Locked User'), 'VACCINATION_DONE'],
};

const hubOfSupervisors: Forms = { ...hub, ...withPercentages(hub, { 6: 68, 8: 68, 10: 68, 33: 68, 34: 78 }) };

// Each list in the order in which its tiles stand. PLA holds the place of one of its two tiles.
// prettier-ignore
const orders = {
  ruralWorker: [
    1, 2, 18, 17, 21, 22, 3, 5, 4, 29, PLA, 23, 41, 20, 10, 6, 16, 33, 12, 14, 8,
    24, 25, 26, 30, 34, 35, 36, 40, 42, 43, 45, 46, 47, 48,
  ],
  urbanWorker: [
    1, 2, 18, 17, 21, 22, 3, 5, 4, 29, PLA, 23, 41, 20, 10, 6, 33, 12, 14, 8, 11,
    24, 25, 26, 30, 34, 35, 36, 40, 42, 43, 45, 46, 47, 48,
  ],
  blockSupervisor: [6, 33, 12, 13, 14, 101, 100, 88, 47],
  korvelSathi: [
    6, 33, 12, 11, 1, 2, 18, 17, 21, 22, 3, 4, 8, 10, 13, 14, 29, 23, 24, 25, 30, 20,
    34, 35, 101, 100, 88, 47,
  ],
  hubOfWorkers: [
    1, 2, 18, 17, 21, 22, 3, 5, 4, 11, PLA, 23, 10, 8, 6, 33, 12, 34, 35, 36, 39, 14, 16,
    20, 24, 25, 26, 29, 40, 41, 43, 42, 44, 47, 48, 7, 9,
  ],
  hubOfSupervisors: [
    1, 2, 18, 17, 21, 22, 24, 25, 29, 3, 4, 11, 23, 10, 8, 6, 33, 12, 34, 35, 39, 13, 14,
    16, 20, 88, 47, 7, 9,
  ],
};

const homes: Readonly<Partial<Record<number, readonly [Forms, readonly number[]]>>> = {
  [RoleId.KORVEL_RURAL]: [home, orders.ruralWorker],
  [RoleId.KORVEL_URBAN]: [home, orders.urbanWorker],
  [RoleId.BAF]: [home, orders.blockSupervisor],
  [RoleId.UCF]: [home, orders.blockSupervisor],
  [RoleId.KORVEL_SATHI_RURAL]: [homeOfKorvelSathi, orders.korvelSathi],
  [RoleId.KORVEL_SATHI_URBAN]: [homeOfKorvelSathi, orders.korvelSathi],
};

/**
 * Which PLA tile stands in its place tells the server: meetings that were never entered come first. Until it
 * has said so, none does.
 */
function tiles(forms: Forms, order: readonly number[], isBackLogPLA?: boolean): Tile[] {
  return order.flatMap((formId) => {
    if (formId === PLA && isBackLogPLA === undefined) return [];
    const id = formId === PLA && isBackLogPLA ? PLA_BACKLOG : formId;
    const [title, icon, percentage = 78] = forms[id]!;
    return {
      id,
      title,
      imagePath: Common[icon],
      percentage: String(percentage),
      ...(formId === PLA && { isBackLogPLA }),
    };
  });
}

/** The tiles of the home screen; an ANM has none. */
export function HomeScreenData(roleId: number, isBackLogPLA?: boolean): Tile[] | undefined {
  const entry = homes[roleId];
  return entry && tiles(...entry, isBackLogPLA);
}

/** The tiles of the entry forms. Without a role, those of the supervisors. */
export const EntryFormScreenData = (roleId = 0, isBackLogPLA?: boolean): Tile[] =>
  isWorker(roleId)
    ? tiles(hub, orders.hubOfWorkers, isBackLogPLA)
    : tiles(hubOfSupervisors, orders.hubOfSupervisors);
