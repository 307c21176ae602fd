import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';

import { setLanguage } from '@/base/texts';
import { Form } from '@/forms/Form';
import type { Outcome } from '@/records/save';
import { saveRecord } from '@/records/save';
import { store } from '@/state';

import { SaveBatch } from './formParts';

jest.mock('@/records/save', () => ({ ...jest.requireActual('@/records/save'), saveRecord: jest.fn() }));

test('while a batch is being saved nothing can be typed that its answer would clear', async () => {
  await setLanguage('en');
  let come = (_: Outcome) => {};
  jest.mocked(saveRecord).mockReturnValue(new Promise((resolve) => (come = resolve)));
  render(
    <Provider store={store}>
      <Form
        form={{ name: 'batch', fields: [{ kind: 'own', part: SaveBatch }] }}
        start={{}}
        mode="new"
        given={undefined}
        onDone={() => {}}
      />
    </Provider>,
  );
  fireEvent.press(await screen.findByText('Save Batch'));
  expect(screen.getByLabelText('Please wait')).toBeTruthy();
  await act(async () => come({ state: 'sent', message: 'saved' }));
  expect(screen.queryByLabelText('Please wait')).toBeNull();
});
