import assert from 'node:assert/strict';

import { story } from './harness';
import { Walk } from './walk';

const roles = [
  { who: 'a worker', userCode: '61000001', catalogues: ['home', 'hub'], openNothing: ['card-33'] },
  {
    who: 'a Korvel Sathi',
    userCode: '51000001',
    catalogues: ['home', 'hub'],
    worker: 'Sunita Markam',
    openNothing: [],
  },
  { who: 'the ANM', userCode: '81000001', catalogues: ['hub'], worker: 'Sunita Markam', openNothing: [] },
  { who: 'the UCF', userCode: '42000001', catalogues: ['home'], worker: 'Shabana Khan', openNothing: [] },
] as const;

for (const role of roles) {
  story(`each tile of ${role.who} opens a screen in Hindi, and the back key leads home`, async (phone) => {
    await phone.signIn(role.userCode);
    const walk = new Walk(phone);
    for (const catalogue of role.catalogues)
      await walk.tiles(catalogue, 'worker' in role ? role.worker : undefined);
    const stayed = Object.entries(walk.opened).filter(([, screen]) =>
      ['homeScreenStack', 'EntryFormPage'].includes(screen),
    );
    assert.deepEqual(
      { faults: walk.faults, openNothing: stayed.map(([tile]) => tile) },
      { faults: [], openNothing: role.openNothing },
    );
  });
}
