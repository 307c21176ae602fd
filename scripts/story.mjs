// `npm run test:story -- e2e/families.test.ts ["words of a story's name"]`: one file of browser stories, or one story.
import { ensureBrowser, ensureBuild, ensureInstalled, run, tool } from './ground.mjs';

const [file, name] = process.argv.slice(2);
if (!file) {
  console.error('Name a file, as: npm run test:story -- e2e/families.test.ts "without network"');
  process.exit(2);
}

await ensureInstalled();
const [build, browser] = await Promise.all([ensureBuild(), ensureBrowser()]);
if (!build.ok) console.error(build.output);
if (!build.ok || !browser) process.exit(1);
const only = name ? [`--test-name-pattern=${name}`] : [];
const { ok } = await run('node', [tool('tsx'), '--test', '--test-reporter=spec', ...only, file], {
  show: true,
  env: { KORVEL_BROWSER: browser },
});
process.exitCode = ok ? 0 : 1;
