import { readFileSync } from 'node:fs';

const page = readFileSync('docs/forms-and-lists.md', 'utf8');
const withoutLayout = (code: string) => code.replace(/\s+/g, '');
const excerpts = [...page.matchAll(/^```tsx? (\S+)\n(.*?)^```$/gms)].map(([, file, code]) => [file!, code!]);

test.each(excerpts)('what newcomers copy stands in %s', (file, code) => {
  const source = withoutLayout(readFileSync(`src/features/committees/${file}`, 'utf8'));
  let from = 0;
  for (const part of code.split('…')) {
    const place = source.indexOf(withoutLayout(part), from);
    if (place < 0) throw new Error(`docs/forms-and-lists.md shows what ${file} does not have:\n${part}`);
    from = place + withoutLayout(part).length;
  }
});
