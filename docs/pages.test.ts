import { readdirSync, readFileSync } from 'node:fs';

const read = (page: string) => readFileSync(`docs/${page}`, 'utf8');
const withoutLayout = (code: string) => code.replace(/\s+/g, '');

const excerpts = ['forms-and-lists.md', 'kinds.md'].flatMap((page) =>
  [...read(page).matchAll(/^```tsx? (\S+)\n(.*?)^```$/gms)].map(
    ([, file, code]) => [page, file!, code!] as const,
  ),
);

test.each(excerpts)('what %s shows stands in %s', (page, file, code) => {
  const source = withoutLayout(readFileSync(`src/features/${file}`, 'utf8'));
  let from = 0;
  for (const part of code.split('…')) {
    const place = source.indexOf(withoutLayout(part), from);
    if (place < 0) throw new Error(`docs/${page} shows what ${file} does not have:\n${part}`);
    from = place + withoutLayout(part).length;
  }
});

const files = readdirSync('src/records').filter((name) => !/\.test\.tsx?$/.test(name));
const declares = (source: string, name: string) =>
  new RegExp(`(function|const|interface) ${name}\\b`).test(source);

test("the page on a record's way leads to every file, and to functions that stand there", () => {
  const page = read('records.md');
  expect(files.filter((name) => !page.includes(`\`${name}\``))).toEqual([]);

  const inText = [...page.matchAll(/`(\w+)` in `([\w/.]+)`/g)].map(([, name, file]) => [file!, name!]);
  const inTable = [...page.matchAll(/^\| `([\w.]+)` +\| `(\w+)`/gm)].map(([, file, name]) => [file!, name!]);
  expect(Math.min(inText.length, inTable.length)).toBeGreaterThan(5);
  const lost = [...inText, ...inTable].filter(([file, name]) => {
    const source = readFileSync(file!.startsWith('src/') ? file! : `src/records/${file}`, 'utf8');
    return !declares(source, name!);
  });
  expect(lost).toEqual([]);
});

test('what takes a waiting record from one state to the next is called so', () => {
  const paths = ['src/store/road.ts', ...files.map((name) => `src/records/${name}`)];
  const source = paths.map((path) => readFileSync(path, 'utf8')).join('\n');
  const [, steps = ''] = read('waiting-records.md').split('| from ');
  const named = [...steps.matchAll(/\| `(\w+)`[^|]*\|$/gm)].map(([, name]) => name!);
  expect(named.length).toBeGreaterThan(10);
  expect(named.filter((name) => !declares(source, name))).toEqual([]);
});
