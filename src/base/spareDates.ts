// The programme's names for dates that nothing in this app calls. They stay for code outside it, through `dates.ts`.
import dayjs from 'dayjs';

import {
  dayShown,
  dayStored,
  getMonthName,
  localDate,
  monthNames,
  textIn,
  toDate,
  type DateInput,
} from './dateTexts';

export const years = [2020, 2019, 2018] as const;

/** "DD-MM-YYYY" of a Date object; texts and numbers are not accepted. */
export const formatDate = (date: unknown): string | undefined =>
  date instanceof Date ? dayShown(date) : undefined;

export const spareDateHelper = {
  formatToDateYYMMDD: dayStored,
  formatToYYYYMMDD: dayStored,
  formatToOnlyDate1: dayShown,
  formatToDate: dayShown,
  formatToDDMMYYYY: dayShown,
  formatToDateDDMMYYYY: dayShown,
  formatToDateHHmi: textIn('DD-MM-YYYY hh:mm a'),
  formatToOnlyTime: textIn('hh:mm A'),
  formatDateTime: (text?: string | null): string => (text ? textIn('DD-MM-YYYY h:mm A')(text) : 'N/A'),
  formatToHHMM: (time: string): string => /^(\d+:\d+):\d+$/.exec(time)?.[1] ?? '',

  convertToDate: toDate,
  getDateFromFormat: toDate,
  /** Reads month, day, year. */
  getDateFromFormatLabel(text: string): Date | undefined {
    const [month, day, year] = text.split('-').map(Number);
    return localDate(year ?? NaN, month ?? NaN, day ?? NaN);
  },
  getParsedYYYYMYDDHHMMSSToDate(text: string): Date | undefined {
    const date = toDate(text);
    date?.setHours(23, 59, 59, 0);
    return date;
  },
  getDDMMYYYYFormatLabel: (text: string): string => text.split('-').reverse().join('-'),
  getMonthFromDateFormat: (text: string): string => monthNames[Number(text.split('-')[1]) - 1] ?? '',
  getDayFromDateFormat: (text: string): string => String(Number(text.split('-')[2]) || ''),

  getDifferenceBtwDate(from: DateInput, to: DateInput): number {
    const [first, second] = [toDate(from), toDate(to)];
    return first && second ? Math.ceil(Math.abs(second.getTime() - first.getTime()) / 86_400_000) : NaN;
  },
  getFirstAndLastDateOfMonth: () => ({
    firstDay: dayjs().startOf('month').toDate(),
    lastDay: dayjs().endOf('month').startOf('day').toDate(),
  }),
  isOlderThan60(birth: DateInput): boolean {
    const date = toDate(birth);
    return !!date && dayjs().diff(date, 'year') > 60;
  },
};

/** Reads "2024-09-05 03:07" as a time of the morning, or of the afternoon. */
function getParsedDate1(text: string, pm: boolean): Date | undefined {
  const date = toDate(text);
  if (date && pm) date.setHours((date.getHours() + 12) % 24);
  return date;
}

export const spareDateUtils = {
  formatToDateYYYYMMDD: dayStored,
  formatToDateYYMMDD: dayStored,
  formatDateDDMMYYYY_YYYYMMDD: dayStored,
  formatToOnlyDate: dayShown,
  formatToOnlyDate1: dayShown,
  formatToDateDDMMYYYY: dayShown,
  formatToDateDD_MM_YYYY: dayShown,
  formatToDDMMYYYYNew: dayShown,
  formatToDirectDateAppointment1: dayShown,
  formatNewAMPM: textIn('hh:mm:ss A'),
  formatToLocalTime: textIn('hh:mm A'),
  formatToYYYYMMDDHHMM: textIn('YYYY-MM-DD HH:mm'),
  formatToYYYYMMDDHHMMSS: textIn('YYYY-MM-DD HH:mm:ss'),
  formatToYYYYMMDDHHMMSSTS: textIn('HHmmss'),
  formatToYYYYMMDDHHMMSSTSDATE: textIn('YYYYMMDDHHmmss'),
  formatToYYYYMMDDHHMMSSNew: textIn('YYYY-MM-DD [00:00:00]'),
  /** "10:00:00-12:30:00" without its seconds. */
  formatHHMMSSToHHMM: (times?: string): string =>
    times?.replace(/^(\d+:\d+):\d+-(\d+:\d+):\d+$/, '$1 -$2') ?? '',

  getMonthName,
  /** The local month, January being 0. Not UTC, despite the name: early on the 1st, UTC is still in the last one. */
  getMonthFormUTC: (date: DateInput): number => toDate(date)?.getMonth() ?? NaN,
  /** A day beyond the end of its month runs on into the next. */
  convertDateToYYYYMMDD(text: string): string {
    const [day, month, year] = text.split('-').map(Number);
    return dayStored(new Date(year ?? NaN, (month ?? NaN) - 1, day));
  },
  getParsedDate1,
  getParsedDate(text: string, pm: boolean): number[] {
    const date = getParsedDate1(text, pm);
    return date
      ? [date.getFullYear(), date.getMonth(), date.getDate(), date.getHours(), date.getMinutes()]
      : [];
  },
};
