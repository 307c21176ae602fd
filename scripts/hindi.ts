import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export const root = join(__dirname, '..');

const rooms = 'src/base/texts/hi';
export const commonFile = `${rooms}/common.json`;

/** Every file of Hindi texts with what it holds: those of the rooms first, then those of the features. */
export const hindiFiles = new Map(
  [
    ...readdirSync(join(root, rooms)).map((name) => `${rooms}/${name}`),
    ...readdirSync(join(root, 'src/features')).map((name) => `src/features/${name}/hi.json`),
  ]
    .filter((file) => file.endsWith('.json') && existsSync(join(root, file)))
    .map((file) => [file, JSON.parse(readFileSync(join(root, file), 'utf8')) as Record<string, string>]),
);

/** All Hindi texts of the app, without loading it. */
export const hindi: Record<string, string> = Object.assign({}, ...hindiFiles.values());
