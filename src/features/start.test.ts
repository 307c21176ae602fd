import { features } from '.';

test("a start runs each feature's index, and none of its code", () => {
  const run = Object.keys(require.cache).flatMap((file) => file.match(/src.features.(.+[\\/].+)/)?.[1] ?? []);
  expect(run.filter((file) => file.endsWith('index.ts'))).toHaveLength(features.length);
  expect(run.filter((file) => !/(index\.ts|hi\.json)$/.test(file))).toEqual([]);
});
