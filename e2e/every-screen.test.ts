import assert from 'node:assert/strict';

import { story } from './harness';
import { Walk } from './walk';

// These lead on by themselves, and the stories of the downloads show them.
const downloads = ['MasterDataDownloadContainer', 'DataDownloadContainer', 'AllMastersDownloadContainer'];

story('every registered screen is drawn, in Hindi, and the back key leads home from it', async (phone) => {
  await phone.signIn('61000001');
  const walk = new Walk(phone);
  await walk.index(downloads);
  assert.ok('CBACFormFamilyListScreen' in walk.opened);
  assert.deepEqual(walk.faults, []);
});
