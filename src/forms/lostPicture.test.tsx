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
const pass = () => act(() => jest.advanceTimersByTimeAsync(2000));
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('a picture behind which Android ended the app joins its draft, in place of the one before', async () => {
  await startDataSource();
  await setLanguage('en');
  jest.useFakeTimers();
  store.dispatch({ type: 'DO_LOGIN', payload: { userCode: 'KV1', roleId: 6 } });
  const onSubmit = jest.fn(async (_: object) => ({ state: 'kept' as const, message: '' }));
  const open = () =>
    render(
      <Provider store={store}>
        <Form
          form={form}
          start={{ topic: null, photo: null }}
          mode="new"
          given={undefined}
          onSubmit={onSubmit}
          onDone={() => {}}
        />
      </Provider>,
    );

  const first = open();
  fireEvent.changeText(screen.getByLabelText('Topic'), 'Water');
  mockCamera
    .mockResolvedValueOnce({ uri: 'first', type: 'image/jpeg' })
    .mockReturnValue(new Promise(() => {}));
  press('Camera');
  await pass();
  press('Camera');
  await pass();
  first.unmount();

  await rescuePicture();
  open();
  await pass();
  act(() => answer(shownAlert.get()!, shownAlert.get()!.buttons.at(-1)!));
  press('Save');
  await pass();
  expect(onSubmit.mock.calls[0]?.[0]).toEqual({
    topic: 'Water',
    photo: { uri: 'kept/second', type: 'image/jpeg' },
  });
});
