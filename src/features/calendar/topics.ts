import { text } from '@/base/texts';

const homeVisit = text('Home Visit');
const vaccinationDay = text('Vaccination Day and Nutritious Food Display');

/** The topics of the weeks 1 to 4, each from Monday to Saturday. */
const weeks: readonly (readonly string[])[] = [
  [
    text('Meetings with Tuberculosis (TB) Patients Group'),
    text('Adult / Elderly Group'),
    text('Community Health Center Meeting'),
    text('Vaccination and Counseling for lactating mothers'),
    homeVisit,
    vaccinationDay,
  ],
  [
    text('Leprosy Patients Group'),
    text('Meeting Diabetes and Hypertension Patients'),
    text('Meeting Blindness / Deafness Patients Group'),
    text('Meeting Vaccination and Counseling for Pregnant Women'),
    homeVisit,
    vaccinationDay,
  ],
  [
    text('Filariasis Patients Group Meeting'),
    text("Adolescent / Adolescent Girls' Meeting"),
    text('Tobacco / Addiction Patients Group Meeting'),
    text('Vaccination and Counseling for Adolescents'),
    homeVisit,
    text('Vaccination Day and Nutritious'),
  ],
  [
    text("Sakhis' Group Meeting"),
    text('Disabled / Cancer Patients'),
    text('Village Health Sanitation and Nutrition Committee Meeting'),
    text("Vaccination and Counseling for Malnourished Children's Mothers"),
    homeVisit,
    vaccinationDay,
  ],
];

const weekdays = [
  text('Monday'),
  text('Tuesday'),
  text('Wednesday'),
  text('Thursday'),
  text('Friday'),
  text('Saturday'),
];

/** Weeks run from Monday to Sunday. A Sunday that begins its month is week 0. */
export const getWeekOfMonth = (date: Date): number =>
  Math.ceil((date.getDate() + new Date(date.getFullYear(), date.getMonth(), 1).getDay() - 1) / 7);

/** The topic of a day. A fifth week has those of the first; a Sunday and a sixth week have none. */
export function topicOf(date: Date): { weekday: string; topic: string; isTopicFirst: boolean } | undefined {
  const counted = getWeekOfMonth(date);
  const week = counted === 5 ? 1 : counted;
  const day = date.getDay();
  const topic = weeks[week - 1]?.[day - 1];
  return topic
    ? { weekday: weekdays[day - 1]!, topic, isTopicFirst: week === 1 && (day === 2 || day === 3) }
    : undefined;
}
