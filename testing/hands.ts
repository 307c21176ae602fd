// What she does on a screen.
import { act, fireEvent, screen } from '@testing-library/react-native';

import { answer, shownAlert } from '@/base/alerts';

export const tick = (time: number) => act(async () => new Promise((resolve) => setTimeout(resolve, time)));

/** Looks until there is something, or these seconds have passed: a busy machine is slow, not wrong. */
export async function lookFor<Found>(look: () => Found | undefined, seconds = 20) {
  let found = look();
  for (let time = 0; time < seconds * 40 && !found; time += 1) {
    await tick(25);
    found = look();
  }
  return found;
}

/** Waits for what has to come. */
export async function until<Found>(look: () => Found | undefined | null, what: string): Promise<Found> {
  const found = await lookFor(() => look() ?? undefined);
  if (found) return found;
  const there = screen.queryAllByText(/./).map(({ props }) => [props.children].flat().join(''));
  throw new Error(`${what} is not there, but ${there.join(' | ').slice(0, 1500)}`);
}

/** A button or a field; `place` counts those of one name. */
export const named = (name: string | RegExp, place = 0) =>
  until(
    () => screen.queryAllByLabelText(name).at(place) ?? screen.queryAllByText(name).at(place),
    String(name),
  );

export const press = async (name: string | RegExp, place = 0) => fireEvent.press(await named(name, place));

/** Types into a field. The list that still stands there may have a column of that name, which is none. */
export async function type(label: string, typed: string, place = 0): Promise<void> {
  const field = await until(() => screen.queryAllByLabelText(label).at(place), label);
  await tick(200);
  fireEvent.changeText(field, typed);
  fireEvent(field, 'blur');
}

/** Reads an alert and presses its last button. Undefined: none has come. */
export async function read(seconds?: number): Promise<string | undefined> {
  const alert = await lookFor(() => shownAlert.get(), seconds);
  if (alert) await act(async () => answer(alert, alert.buttons.at(-1)!));
  return alert?.message;
}

/** What an earlier screen had to say is not the answer to what she does next. */
export const forgetAlerts = () => {
  while (shownAlert.get()) shownAlert.set(undefined);
};

const saves = /^(Update|Save|Submit|Create|Update Profile|Save Profile)$/;

/** The button that saves, on the last page of the form. */
export const saveButton = (seconds?: number) =>
  lookFor(() => {
    const found = screen.queryAllByText(saves).at(-1);
    const next = screen.queryAllByText('Next').at(-1);
    if (!found && next) fireEvent.press(next);
    return found;
  }, seconds);

/** Waits until all has come on which a form stands: before that, it cannot be saved. */
export const loaded = () =>
  lookFor(() => screen.queryAllByText('Loading from the server…').length === 0 || undefined);

/** Saves the open form, and gives what she is told. */
export async function save(): Promise<string | undefined> {
  const button = await saveButton();
  if (!button) throw new Error('Nothing here saves');
  await tick(200);
  await loaded();
  fireEvent.press(button);
  return read();
}
