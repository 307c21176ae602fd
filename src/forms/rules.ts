import { text } from '@/base/texts';
import { withoutInvisible } from '@/base/values';

// Rules take values as they are kept: a number that is kept as a number is read as its digits.

/** Latin or Devanagari letters and blanks, two at least. */
export const letters =
  (message = text('name contains only character')) =>
  (value: unknown): string | undefined =>
    /^[A-Za-z\u0900-\u097F ][A-Za-z\u0900-\u097F \\]+$/.test(withoutInvisible(String(value)))
      ? undefined
      : message;

/** Exactly this many characters. */
export const long =
  (length: number, tooShort: string, tooLong = tooShort) =>
  (value: unknown): string | undefined => {
    const given = String(value).length;
    if (given === length) return undefined;
    return given < length ? tooShort : tooLong;
  };

export const matches =
  (pattern: RegExp, message: string) =>
  (value: unknown): string | undefined =>
    pattern.test(String(value)) ? undefined : message;

/** Ten digits that begin as mobile numbers do. */
export const mobileDigits = (message = text('Mobile number should starts with 6,7,8 or 9')) =>
  matches(/^[6-9]\d{9}$/, message);

/** Ten digits that begin as mobile numbers do, with messages of their own for a wrong length. */
export const mobileNumber =
  (wrongLength = text('Please enter valid mobile number'), tooLong = text('Too long')) =>
  (value: unknown): string | undefined =>
    long(10, wrongLength, tooLong)(value) ?? mobileDigits()(value);

export const hasSameDigits = (number: unknown): boolean =>
  /^(\d)\1+$/.test(String(number).replace(/\s/g, ''));

/** An Aadhaar number whose digits are not all the same, for forms that let it begin with any of them. */
export const twelveVariedDigits = matches(
  /^(?!(\d)\1+$)\d{12}$/,
  text('Aadhar number cannot have all same digits'),
);

/** A typed Aadhaar number. What the server encrypted is right as it is. */
export function aadhaarNumber(value: unknown): string | undefined {
  const number = String(value).replace(/\s/g, '');
  if (!/^\d+$/.test(number)) return undefined;
  if (number.length !== 12) return text('Aadhar Number Must be 12 Digits');
  if (hasSameDigits(number)) return text('Aadhar number cannot have all same digits');
  return /^[01]/.test(number) ? text('Aadhar Number should not start with 0 and 1') : undefined;
}

/** A number within bounds, both included. */
export const between =
  (min: number, max: number, message: string) =>
  (value: unknown): string | undefined =>
    Number(value) >= min && Number(value) <= max ? undefined : message;

export const atLeast = (min: number, message: string) => between(min, Infinity, message);
export const atMost = (max: number, message: string) => between(-Infinity, max, message);
