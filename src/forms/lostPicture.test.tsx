/*
 * Plays through an app that ends while the camera is open, using the real form, store and draft
 * storage, with only the camera and the keeping of files mocked. A form is filled in and
 * unmounted, `rescuePicture` puts the late picture into its draft, and a second form offers that
 * draft in an alert. What reaches `onSubmit` shows whether the draft was taken.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { answer, shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { store } from '@/state';
import { startDataSource } from '@/store';

import { Form } from './Form';
import type { FormDeclaration } from './declaration';
import { rescuePicture } from './lostPicture';

const mockCamera = jest.fn();
jest.mock('@/platform/camera', () => ({
  // Jest lifts this mock above the `const`, so `mockCamera` may be read only when a picture is
  // taken.
  takePicture: () => mockCamera(),
  pictureOfLastStart: async () => ({ uri: 'second', type: 'image/jpeg' }),
}));
jest.mock('@/platform/files', () => ({ keepFile: async (uri: string) => `kept/${uri}` }));

const form: FormDeclaration<{ topic: string | null; photo: object | null }> = {
  name: 'meeting',
  fields: [
    { kind: 'text', name: 'topic', label: 'Topic' },
    { kind: 'photo', name: 'photo', label: 'Photo', button: 'Camera', cameraOnly: true },
  ],
};
/**
 * Runs the timers due within two seconds and lets promises settle between them, inside `act` so
 * that React has drawn the result.
 */
const pass = () => act(() => jest.advanceTimersByTimeAsync(2000));
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

const onSubmit = jest.fn(async (_: object) => ({ state: 'kept' as const, message: '' }));
const drawn = (declaration = form) => (
  <Provider store={store}>
    <Form
      form={declaration}
      start={{ topic: null, photo: null }}
      mode="new"
      given={undefined}
      onSubmit={onSubmit}
      onDone={() => {}}
    />
  </Provider>
);

beforeAll(async () => {
  await startDataSource();
  await setLanguage('en');
  jest.useFakeTimers();
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'KV1', roleId: 6 } });
});

test.each([
  ['joins its draft, in place of the one before', -1, 'Water', { uri: 'kept/second', type: 'image/jpeg' }],
  ['is given up with its draft', 0, null, null],
])('a picture behind which Android ended the app %s', async (_, button, topic, photo) => {
  const first = render(drawn());
  fireEvent.changeText(screen.getByLabelText('Topic'), 'Water');
  // The first picture arrives; the second call never settles, as when the app ends behind the
  // camera. The draft thus holds 'first' until the rescue puts 'second' in its place.
  mockCamera
    .mockResolvedValueOnce({ uri: 'first', type: 'image/jpeg' })
    .mockReturnValue(new Promise(() => {}));
  press('Camera');
  await pass();
  press('Camera');
  await pass();
  first.unmount();

  await rescuePicture();
  render(drawn());
  await pass();
  // `at(-1)` is the alert's last button, which takes up the draft; `at(0)` gives it up, and both
  // fields are null again.
  act(() => answer(shownAlert.get()!, shownAlert.get()!.buttons.at(button)!));
  press('Save');
  await pass();
  expect(onSubmit.mock.lastCall?.[0]).toEqual({ topic, photo });
});

test('a form whose fields are made anew does not offer her what she is typing as a draft', async () => {
  render(drawn());
  fireEvent.changeText(screen.getByLabelText('Topic'), 'Water');
  await pass();
  // The new array holds the same fields, so only its identity differs from the one before.
  screen.rerender(drawn({ ...form, fields: [...form.fields] }));
  await pass();
  expect(shownAlert.get()).toBeUndefined();
});
