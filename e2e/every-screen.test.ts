import assert from 'node:assert/strict';

import { story } from './harness';
import { Walk } from './walk';

// These lead on by themselves, and the stories of the downloads show them.
const downloads = ['MasterDataDownloadContainer', 'DataDownloadContainer', 'AllMastersDownloadContainer'];

story('every registered screen is drawn, in Hindi, and the back key leads home from it', async (phone) => {
  const walk = await Walk.as(phone, '61000001');
  assert.ok((await walk.index(downloads)).includes('CBACFormFamilyListScreen'));
  assert.deepEqual(walk.faults, []);
});
