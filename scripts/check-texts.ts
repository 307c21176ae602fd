// Names the wordings on screens that have no Hindi text, Hindi texts that stand in the wrong file, and second
// words for a thing that has one.
// With --tidy, what more than one feature says moves to the common texts.
import { readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import ts from 'typescript';

import { commonFile, hindi, hindiFiles, root } from './hindi';

const sources = (folder: string): string[] =>
  readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = `${folder}/${entry.name}`;
    if (entry.isDirectory()) return sources(path);
    return /\.tsx?$/.test(entry.name) && !/\.test\.tsx?$/.test(entry.name) ? [path] : [];
  });

const featureOf = (path: string) => path.match(/^src\/features\/([^/]+)\//)?.[1];

const problems: string[] = [];
/** The features that use each wording; `undefined` stands for code outside the features. */
const speakers = new Map<string, Set<string | undefined>>();

for (const path of sources('src')) {
  const source = ts.createSourceFile(
    path,
    readFileSync(join(root, path), 'utf8'),
    ts.ScriptTarget.Latest,
    true,
  );
  const visit = (node: ts.Node): void => {
    if (ts.isCallExpression(node) && /^(t|text)$/.test(node.expression.getText(source))) {
      const wording = node.arguments[0];
      if (wording && ts.isStringLiteralLike(wording) && /[A-Za-z]/.test(wording.text)) {
        speakers.set(wording.text, (speakers.get(wording.text) ?? new Set()).add(featureOf(path)));
        if (!(wording.text in hindi)) {
          const { line } = source.getLineAndCharacterOfPosition(wording.getStart());
          problems.push(`no Hindi text: "${wording.text}" (${path}:${line + 1})`);
        }
      }
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
}

/** The app's word for a thing, and those that mean the same: with two, she takes them for two things. */
const oneWord: Record<string, RegExp> = {
  पंजीयन: /पंजीकरण|रजिस्ट्रेशन/,
  इंटरनेट: /नेटवर्क/,
  मंज़ूरी: /मंजूर|स्वीकृ|अनुमोद/,
  विवरण: /ब्योरा|ब्यौरा/,
  जगह: /स्थान(?!ी)/,
  तारीख: /दिनांक|तिथि/,
  उम्र: /आयु(?!ष)/,
  ट्रेनिंग: /प्रशिक्षण/,
  प्रशिक्षक: /ट्रेनर/,
  क्वार्टर: /तिमाही/,
  'आंगनवाड़ी सेविका': /आंगनवाड़ी कार्यकर्ता/,
  'प्रचार सामग्री': /आईईसी/,
  सुपरवाइज़र: /एडमिन/,
};
for (const [english, said] of Object.entries(hindi)) {
  for (const [word, others] of Object.entries(oneWord)) {
    if (others.test(said)) problems.push(`"${english}": the app says ${word}, not ${said.match(others)}`);
  }
}

const tidy = process.argv.includes('--tidy');
const files = [...hindiFiles];
const changed = new Set<string>();
for (const english of Object.keys(hindi)) {
  const [first, ...others] = files.filter(([, texts]) => english in texts);
  const [file, texts] = first!;
  const owner = featureOf(file);
  const borrowed = owner && [...(speakers.get(english) ?? [])].some((speaker) => speaker !== owner);
  if (!borrowed && others.length === 0) continue;
  if (!tidy) {
    problems.push(`"${english}" in ${file} is said elsewhere too: npm run texts -- --tidy`);
    continue;
  }
  const kept = texts[english]!;
  for (const [place, held] of [first!, ...others]) {
    if (held[english] !== kept)
      console.log(`"${english}": kept "${kept}", not "${held[english]}" of ${place}`);
    delete held[english];
    changed.add(place);
  }
  hindiFiles.get(commonFile)![english] = kept;
  changed.add(commonFile);
}
for (const file of changed) {
  const entries = Object.entries(hindiFiles.get(file)!);
  // Sorted, so that two branches seldom add a line at the same place.
  if (file === commonFile) entries.sort(([one], [other]) => (one < other ? -1 : 1));
  writeFileSync(join(root, file), `${JSON.stringify(Object.fromEntries(entries), null, 2)}\n`);
}

for (const problem of problems) console.log(problem);
console.log(
  `${speakers.size} wordings on screens, ${Object.keys(hindi).length} Hindi texts, ${problems.length} to mend`,
);
process.exitCode = problems.length > 0 ? 1 : 0;
