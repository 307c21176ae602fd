import { AppOkAlert } from '@/base/alerts';
import { setLanguage } from '@/base/texts';
import type { ListSituation } from '@/lists/declaration';
import { textsOf } from '@/lists/texts';
import { openLink } from '@/platform/links';

import { library, openItem } from './library';

jest.mock('@/base/alerts');
jest.mock('@/platform/links');

beforeAll(() => setLanguage('en'));
beforeEach(() => jest.clearAllMocks());

const link = 'https://example.org/a';

test.each([
  [{ contentTypeId: 1, documentPath: '' }, 'PDF file not available'],
  [{ contentTypeId: 2 }, 'Image file not available'],
  [{ contentTypeId: 3, contentUrl: link }, 'Audio file not available'],
  [{ contentTypeId: 4, documentPath: link }, 'Video file not available'],
  [{ contentTypeId: 4, contentUrl: 'tel:112' }, 'The file could not be opened.'],
])('%j opens nothing, and says why', async (item, message) => {
  await openItem(item);
  expect(AppOkAlert).toHaveBeenCalledWith(message);
  expect(openLink).not.toHaveBeenCalled();
});

test.each([
  [{ contentTypeId: 4, fileType: 'mp4', contentUrl: link, topicNameHn: 'पोषण' }, ['-', 'URL', 'पोषण', '-']],
  [{ contentTypeId: 4, fileType: 'mp4', contentUrl: '', topicName: 'Food' }, ['-', '-', '-', '-']],
  [{ contentTypeId: 1, fileType: 'pdf', contentName: 'A', contentDetails: 'B' }, ['A', 'pdf', '-', 'B']],
])('the Hindi row of %j', (item, cells) => {
  expect(textsOf(library.columns, { language: 'hi' } as ListSituation)(item)).toEqual(cells);
});
