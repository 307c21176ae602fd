const { defineConfig } = require('eslint/config');
const expo = require('eslint-config-expo/flat');

// The house from the ground up. A room uses only what stands on a floor below it.
const floors = [
  ['platform'],
  ['base'],
  ['store', 'server'],
  ['state'],
  ['records'],
  ['components'],
  ['routes'],
  ['forms', 'lists'],
  ['features'],
  ['download', 'sync'],
  ['shell'],
];

const zones = floors.flatMap((rooms, floor) =>
  rooms.flatMap((room) => {
    const above = floors.slice(floor + 1).flat();
    const beside = rooms.filter((other) => other !== room);
    // Forms and lists are drawn with the kit; the kit itself knows no record and no server.
    const barred = room === 'components' ? ['store', 'server', 'state', 'records'] : [];
    return [...above, ...beside, ...barred].map((from) => ({
      target: `./src/${room}`,
      from: `./src/${from}`,
      message: `src/${room}/ may not know src/${from}/: see docs/architecture.md`,
    }));
  }),
);

module.exports = defineConfig([
  expo,
  { ignores: ['dist/*', 'android/*', 'node_modules/*', '.expo/*', 'test-results/*'] },
  {
    files: ['**/*.{ts,tsx}'],
    rules: {
      'import/no-restricted-paths': ['error', { zones }],
      'import/no-cycle': ['error', { ignoreExternal: true }],
      'import/order': [
        'warn',
        {
          'newlines-between': 'always',
          alphabetize: { order: 'asc' },
          groups: ['builtin', 'external', 'internal', 'parent', 'sibling', 'index'],
          pathGroups: [{ pattern: '@/**', group: 'internal' }],
        },
      ],
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'import/no-named-as-default-member': 'off',
      'no-console': ['error', { allow: ['warn', 'error'] }],
    },
  },
  { files: ['scripts/**', 'bench/**', 'demo-server/**', 'e2e/**'], rules: { 'no-console': 'off' } },
]);
