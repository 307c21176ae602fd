// Comes before a command that needs the packages, so that it works in a project that was just fetched.
import { existsSync } from 'node:fs';
import { join } from 'node:path';

import { ensureInstalled, root } from './ground.mjs';

// Other versions than those of the lock file do: to get these takes a network, which the command itself does not need.
if (!existsSync(join(root, 'node_modules', '.package-lock.json'))) await ensureInstalled();
