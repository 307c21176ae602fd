import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

import { fnDecrypt } from '@/base/cipher';
import { settings } from '@/base/settings';
import { RecordMode } from '@/features/modes';
import { approvers } from '@/records/chain';
import { methods, userMethods } from '@/server/methods';
import { referenceLists } from '@/state/referenceLists';

import { answers } from '../demo-server/answers';
import { kinds } from '../demo-server/kinds';
import { promisedFields } from '../demo-server/promisedFields';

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

test('an option that one feature alone is said to use stands there', () => {
  const [, table = ''] = read('kinds.md').split(/^\| only in .*\n/m);
  const rows = [...table.matchAll(/^\| `([\w-]+)\/` +\| (.*)/gm)];
  const options = readFileSync('src/records/kinds.ts', 'utf8');
  const lost = rows.flatMap(([, feature, cell = '']) => {
    const folder = `src/features/${feature}`;
    const sources = readdirSync(folder).filter((name) => /(?<!\.test)\.tsx?$/.test(name));
    const source = sources.map((name) => readFileSync(`${folder}/${name}`, 'utf8')).join('\n');
    const names = [...cell.matchAll(/`(\w+)`/g)]
      .map(([, name]) => name!)
      .filter((name) => name !== 'decision');
    return names.filter(
      (name) => ![options, source].every((code) => new RegExp(`^ +${name}\\b`, 'm').test(code)),
    );
  });
  expect(rows.length).toBeGreaterThan(0);
  expect(lost).toEqual([]);
});

test('every link between the pages leads to a heading that is there', () => {
  const pages = readdirSync('docs').filter((name) => name.endsWith('.md'));
  const paths = ['README.md', 'CONTRIBUTING.md', ...pages.map((name) => `docs/${name}`)];
  const anchorsIn = (path: string) =>
    [...readFileSync(path, 'utf8').matchAll(/^#+ (.*)$/gm)].map(([, title]) =>
      title!
        .toLowerCase()
        .replace(/[^\w\s-]/g, '')
        .replace(/\s/g, '-'),
    );
  const broken = paths.flatMap((path) =>
    [...readFileSync(path, 'utf8').matchAll(/\]\(([\w./-]*)#([\w-]+)\)/g)]
      .filter(([, file, anchor]) => !anchorsIn(file ? join(dirname(path), file) : path).includes(anchor!))
      .map(([link]) => `${path}: ${link}`),
  );
  expect(broken).toEqual([]);
});

const files = readdirSync('src/records').filter((name) => /(?<!\.test)\.tsx?$/.test(name));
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

describe('the page on connecting a server', () => {
  const page = read('server.md');
  /** The names between backticks, or those of one cell. */
  const namesIn = (text = '') => [...text.matchAll(/`(\w+)`/g)].map(([, name]) => name!);
  /** The rows of the table that begins with this cell, as lists of cells. */
  const rowsOf = (first: string): string[][] => {
    const [, table = ''] = page.split(new RegExp(`^\\| ${first} +\\|.*\\n`, 'm'));
    const lines = (table.split('\n\n')[0] ?? '').trim().split('\n').slice(1);
    return lines.map((line) => line.split('|').map((cell) => cell.trim()));
  };
  const wordsOf = (promised: object | undefined) =>
    Object.entries(promised ?? {})
      .join(' ')
      .split(/[\s,]+/);
  const allMethods: object = { ...methods.user, ...methods.master };

  test('names only methods and fields that app or server know', () => {
    const signIn = readdirSync('src/shell/sign-in').map((name) => `src/shell/sign-in/${name}`);
    const features = readdirSync('src/features', { recursive: true }).filter((name) =>
      /(?<!\.test)\.tsx?$/.test(`${name}`),
    );
    const others = [
      'server/requests',
      'server/replies',
      'shell/notifications/service',
      'base/settings',
      'forms/meetingParts',
    ];
    const paths = [
      ...signIn,
      ...others.map((name) => `src/${name}.ts`),
      ...features.map((name) => `src/features/${name}`),
      'app.config.ts',
      'scripts/release-settings.js',
    ];
    const known = new Set([
      ...Object.keys(allMethods),
      ...Object.values(promisedFields).flatMap(wordsOf),
      ...paths.flatMap((path) => readFileSync(path, 'utf8').match(/\w+/g) ?? []),
    ]);
    // Beside them stand the parts of HTTP, the example's texts, and the ending of Hindi names.
    const other = /^(GET|POST|Origin|Hn|fetch|file|(AbCdEfGh)?demo1234|[0-9a-f]{32,})$/;
    const isKnown = (name: string) => known.has(name.replace('EXPO_PUBLIC_', '')) || other.test(name);
    expect(namesIn(page).filter((name) => !isKnown(name))).toEqual([]);
  });

  test('has the methods, numbers and names of every kind that the server keeps', () => {
    const saves = { ...kinds, profile: { save: 'createkorvelprofile' } };
    const modes = Object.values(RecordMode).filter(({ key }) => saves[key]?.save);
    const approved = rowsOf('record +\\| `modeId`').map(([, name, id, counts]) => [
      name,
      Number(id),
      namesIn(counts),
    ]);
    expect(approved.map(([, ...row]) => row)).toEqual(
      modes.map(({ modeId, counts }) => [modeId, [...(counts ?? [])]]),
    );
    const kept = rowsOf('record +\\| save');
    expect(kept.map(([, name, save]) => [name, namesIn(save)[0]])).toEqual(
      modes.map(({ key }, place) => [approved[place]![0], saves[key]?.save]),
    );
    const named = kept.flatMap(([, , save, list]) => [...namesIn(save), ...namesIn(list)]);
    expect(named.filter((name) => !(name in allMethods))).toEqual([]);
    // What its list tells comes with an answer, or was sent.
    const told = kept.flatMap((row) => namesIn(row[6]).map((name) => ({ name, of: row[1] })));
    const words = new Set(Object.values(promisedFields).flatMap(wordsOf));
    expect(told.filter(({ name }) => !words.has(name) && name !== 'nddDetatils')).toEqual([]);
  });

  test('names every method that says whose record it means by a number alone', () => {
    const [, safe = ''] = page.split('it is named by');
    const byNumber = Object.entries(userMethods).filter(([, roles]) => roles.join() === 'id');
    const known = [...byNumber.map(([name]) => name), 'getFcmToken', 'sendDecryptedAadharCode'];
    // Of nobody: pick lists that depend on a choice.
    const ofNobody =
      /^(getMonthsByQuarterId|getGoiBySlno|getSchemeBySlno|getCbac(AllQuestionList|GroupQuestnsubQuests))$/;
    expect(known.filter((name) => !ofNobody.test(name) && !safe.includes(`\`${name}\``))).toEqual([]);
  });

  test('says of every method that takes a file what that belongs to', () => {
    const [, files = ''] = page.split('### Files');
    const taking = Object.entries(userMethods).filter(([, roles]) => roles.join().includes('file'));
    expect(taking.map(([name]) => name).filter((name) => !files.includes(`\`${name}\``))).toEqual([]);
  });

  test('says who decides at which level', () => {
    const rows = rowsOf('who decides').map(([, , share, level]) => [namesIn(share)[0], Number(level)]);
    const known = Object.values(approvers).map((approver) => [approver?.share, approver?.level]);
    expect(rows.sort()).toEqual([...new Map(known.map((one) => [one[0], one])).values()].sort());
  });

  test('has every reference list with the field that the app shows', () => {
    const lists = Object.values(referenceLists).flatMap((list) => ('from' in list ? [list] : []));
    const fields = new Map(
      rowsOf('list +\\| fields').map(([, name, cell]) => [namesIn(name)[0], namesIn(cell)]),
    );
    const lost = lists.flatMap(({ from, shows }) => {
      const name = typeof from === 'string' ? from : from[0];
      const known = fields.get(name);
      // Of two lists the app reads nothing.
      if (!known) return promisedFields[name]?.rows === '*' ? [] : [name];
      return shows && !known.includes(shows) && !known.includes('label') ? [`${name}: ${shows}`] : [];
    });
    expect(lost).toEqual([]);
    const strange = [...fields].flatMap(([name, known]) =>
      known
        .filter((field) => !wordsOf(promisedFields[name!]).includes(field))
        .map((field) => `${name}: ${field}`),
    );
    expect(strange).toEqual([]);
  });

  test('numbers the entries that rules know as the demo server does', async () => {
    const replies = answers();
    for (const [, name, entries] of rowsOf('list +\\| entries')) {
      const list = await replies[namesIn(name)[0]!]!({ id: 1, query: {}, body: {} } as never);
      for (const entry of entries!.split(', ')) {
        const [, id, label] = /^(\d+) (.+)$/.exec(entry)!;
        expect(list).toContainEqual(
          expect.objectContaining({ label, [name!.includes('Missed') ? 'Id' : 'id']: Number(id) }),
        );
      }
    }
  });

  test('lists whatever name of an answer is not settled', () => {
    const [, open = ''] = page.split('### What must be matched');
    const unsettled = Object.entries(promisedFields).filter(([, { own }]) => own);
    expect(unsettled.map(([name]) => name).filter((name) => !open.includes(`\`${name}\``))).toEqual([]);
  });

  test('shows a password that the app has encrypted', () => {
    const example = new Map(rowsOf('example').map(([, name, value]) => [name, value!.replaceAll('`', '')]));
    expect(example.get('pass phrase')).toBe(settings.PASS_PHRASE);
    expect(fnDecrypt(example.get('`password`')!)).toBe(example.get('what she has typed'));
  });
});
