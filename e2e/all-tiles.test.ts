import assert from 'node:assert/strict';

import { story } from './harness';
import { Walk } from './walk';
import { roles } from './ways';

// KORVEL_ROLE=UCF walks that role alone.
const walked = roles.filter(({ who }) => who === (process.env.KORVEL_ROLE ?? who));

story(
  'each tile, drawer item, hub row and jump of every role opens its screen in Hindi, and the back key leads home',
  async (first, another) => {
    assert.notEqual(walked.length, 0);
    // Side by side, each on her own phone: a walk changes nothing on the server.
    const faults = await Promise.all(
      walked.map(async (role, place) => {
        const walk = await Walk.as(place === 0 ? first : await another(), role.userCode);
        await walk.everyWay(role).catch((error: Error) => walk.faults.push(`${role.who}: ${error.message}`));
        return walk.faults;
      }),
    );
    assert.deepEqual(faults.flat(), []);
  },
);
