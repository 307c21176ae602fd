/** A line for the developer; an installed app writes none. Never a person's data, never a secret. */
export function log(line: string): void {
  // eslint-disable-next-line no-console
  if (__DEV__) console.log(line);
}
