// Names the wordings on screens that have no Hindi text, and Hindi texts that two files give differently.
import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';

import ts from 'typescript';

const root = join(__dirname, '..');
const hindiFolder = join(root, 'src/base/texts/hi');

const sources = (folder: string): string[] =>
  readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) return sources(path);
    return /\.tsx?$/.test(entry.name) && !/\.test\.tsx?$/.test(entry.name) ? [path] : [];
  });

const problems: string[] = [];
const hindi = new Map<string, { wording: string; file: string }>();
for (const file of readdirSync(hindiFolder).filter((name) => name.endsWith('.json'))) {
  const texts = JSON.parse(readFileSync(join(hindiFolder, file), 'utf8')) as Record<string, string>;
  for (const [english, wording] of Object.entries(texts)) {
    const known = hindi.get(english);
    if (known && known.wording !== wording) {
      problems.push(`"${english}" reads "${known.wording}" in ${known.file} and "${wording}" in ${file}`);
    }
    hindi.set(english, { wording, file });
  }
}

let wordings = 0;
for (const path of sources(join(root, 'src'))) {
  const source = ts.createSourceFile(path, readFileSync(path, 'utf8'), ts.ScriptTarget.Latest, true);
  const visit = (node: ts.Node): void => {
    if (ts.isCallExpression(node) && /^(t|text)$/.test(node.expression.getText(source))) {
      const wording = node.arguments[0];
      if (wording && ts.isStringLiteralLike(wording) && /[A-Za-z]/.test(wording.text)) {
        wordings += 1;
        if (!hindi.has(wording.text)) {
          const { line } = source.getLineAndCharacterOfPosition(wording.getStart());
          problems.push(`no Hindi text: "${wording.text}" (${path.slice(root.length + 1)}:${line + 1})`);
        }
      }
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
}

for (const problem of problems) console.log(problem);
console.log(`${wordings} wordings on screens, ${hindi.size} Hindi texts, ${problems.length} to mend`);
process.exitCode = problems.length > 0 ? 1 : 0;
