// The months of a quarter, which the server words in English only: "October to December", "Oct-Dec".
import { getMonthName, monthNames } from '@/base/dates';
import { t } from '@/base/texts';

type Span = string | null | undefined;

const words = /[A-Z][a-z]{2,}/g;
const monthIn = (word: string) => monthNames.findIndex((short) => word.startsWith(short.slice(0, 3))) + 1;

/** The three months of a span, 1 to 12; nothing where it does not name them. */
export function monthsOf(span: Span): number[] | undefined {
  const named = (span?.match(words) ?? []).map(monthIn).filter((month) => month > 0);
  const months = [0, 1, 2].map((place) => ((named[0]! + place - 1) % 12) + 1);
  return named.length > 1 && named.at(-1) === months[2] ? months : undefined;
}

export const spanInHindi = (span: Span): string | undefined =>
  span?.replace(' to ', '-').replace(words, (word) => {
    const month = monthIn(word);
    return month ? t(getMonthName(String(month)), { lng: 'hi' }) : word;
  });
