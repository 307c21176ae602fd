import { openLink } from '@/platform/links';

import { openWebLink } from './links';

jest.mock('@/platform/links', () => ({ openLink: jest.fn(async () => undefined), share: jest.fn() }));

test.each([
  ['https://example.org/report.pdf', true],
  [' HTTP://example.org ', true],
  ['tel:112', false],
  ['intent://scan/#Intent;end', false],
  ['javascript:alert(1)//http://example.org', false],
  ['file:///data/user', false],
  ['https:// ', false],
])('%s from the server opens: %s', async (address, opens) => {
  jest.mocked(openLink).mockClear();
  expect(await openWebLink(address)).toBe(opens);
  expect(openLink).toHaveBeenCalledTimes(opens ? 1 : 0);
});
