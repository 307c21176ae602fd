import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { shownAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import { takePicture } from '@/platform/camera';
import { pickDocument } from '@/platform/documents';

import { KorvelImagePicker as CompactPicker } from './compactPicker';
import { KorvelImagePicker, MPRCaseStudy } from './profilePicker';

jest.mock('@/platform/camera', () => ({ takePicture: jest.fn() }));
jest.mock('@/platform/documents', () => ({ pickDocument: jest.fn() }));
jest.mock('@/base/log');

beforeEach(() => {
  jest.useFakeTimers();
  return setLanguage('en');
});
afterEach(() => {
  jest.useRealTimers();
  shownAlert.set(undefined);
});

const choose = async (option: string) => {
  fireEvent.press(screen.getByText('Attach'));
  await act(async () => fireEvent.press(screen.getByText(option)));
  act(() => jest.runAllTimers());
};
const files = (type: string) => jest.mocked(pickDocument).mockResolvedValue({ uri: 'file:///one', type });

test.each([
  // type, slot, option, kind, flag of slots 2 to 4
  ['application/pdf', 1, 'Upload Image', undefined, undefined],
  ['application/pdf', 2, 'Upload File', 2, 1],
  ['image/png', 3, 'Upload File', 1, 0],
  ['image/gif', 3, 'Upload File', undefined, undefined],
])('%s in slot %i', async (type, slot, option, kind, flag) => {
  const [setFile, setFlag] = [jest.fn(), jest.fn()];
  files(type);
  render(
    <KorvelImagePicker
      buttonText="Attach"
      heading=""
      type={slot}
      setFileToUpload={setFile}
      setAshaFileType={setFlag}
      setFitnessFileType={setFlag}
    />,
  );
  await choose(option);
  expect(setFile.mock.calls).toEqual(kind ? [['file:///one', slot, kind, type]] : []);
  expect(setFlag.mock.calls).toEqual(flag === undefined ? [] : [[flag]]);
  expect(shownAlert.get()?.message).toBe(kind ? undefined : 'Please upload jpg,png and jpeg files only');
});

test('a case study is a PDF from the files; the compact picker takes any file as it is', async () => {
  const setFile = jest.fn();
  files('application/pdf');
  const view = render(<MPRCaseStudy buttonText="Attach" heading="" type={9} setFileToUpload={setFile} />);
  await choose('Upload File');
  expect(pickDocument).toHaveBeenLastCalledWith(['application/pdf']);
  expect(screen.queryByText('Take a Picture')).toBeNull();
  view.unmount();
  files('image/png');
  render(<CompactPicker buttonText="Attach" type={2} setFileToUpload={setFile} />);
  await choose('Upload File');
  expect(setFile.mock.calls).toEqual([
    ['file:///one', 9, 2, 'application/pdf'],
    ['file:///one', 2, 2, 'image/png'],
  ]);
});

test('a camera that may not be used is told, a picture not taken is not', async () => {
  const setFile = jest.fn();
  render(<CompactPicker buttonText="Attach" type={2} setFileToUpload={setFile} />);
  jest.mocked(takePicture).mockResolvedValue(undefined);
  await choose('Take a Picture');
  expect(shownAlert.get()).toBeUndefined();
  jest.mocked(takePicture).mockRejectedValue(new Error('not allowed'));
  await choose('Take a Picture');
  expect(shownAlert.get()?.message).toContain('camera');
  expect(setFile).not.toHaveBeenCalled();
});
