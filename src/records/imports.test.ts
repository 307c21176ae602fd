import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const files = readdirSync(__dirname).filter((name) => /\.tsx?$/.test(name) && !name.includes('.test.'));
const importsOf = new Map(
  files.map((name) => {
    const found = readFileSync(join(__dirname, name), 'utf8').matchAll(/from '(?:\.|@\/records)\/(\w+)'/g);
    return [name.replace(/\.tsx?$/, ''), [...found].map(([, file]) => file!)];
  }),
);

test('no import here runs in a circle, not even of a type: each file can be read after those that it uses', () => {
  const left = new Map(importsOf);
  const isRead = (file: string) => !left.has(file);
  for (let read = -1; read !== left.size;) {
    read = left.size;
    for (const [file, needs] of left) if (needs.every(isRead)) left.delete(file);
  }
  expect([...left.keys()]).toEqual([]);
});
