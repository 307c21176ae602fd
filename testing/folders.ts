// The folders of what tests store.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

export const newFolder = () => mkdtempSync(join(tmpdir(), 'phone-'));

/** Windows deletes no open file, and the app never closes its database: there, the folder stays until the app has ended. */
export function removeFolder(folder: string, { maxRetries = 0 } = {}) {
  try {
    rmSync(folder, { recursive: true, maxRetries });
  } catch (error) {
    if (process.platform !== 'win32') throw error;
  }
}

/** Before all tests: whatever they leave behind is in one folder, and goes when all have ended. */
export default function gather() {
  // In watch mode this comes before each run.
  if (tmpdir().includes('korvel-tests-')) return;
  const folder = mkdtempSync(join(tmpdir(), 'korvel-tests-'));
  Object.assign(process.env, { TMPDIR: folder, TEMP: folder });
  process.on('exit', () => removeFolder(folder, { maxRetries: 5 }));
}
