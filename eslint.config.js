const { builtinModules } = require('node:module');
const { dirname, relative, resolve, sep } = require('node:path');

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
  ['forms'],
  ['lists'],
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

/** What only tests may take: it must never reach a phone. */
const notForPhones = ['testing', 'demo-server'].map((room) => ({
  target: './src',
  from: `./${room}`,
  message: `Only tests may know ${room}/.`,
}));

const inFeatures = (path) => {
  const steps = relative(resolve(__dirname, 'src/features'), path).split(sep);
  return steps[0] === '..' ? undefined : steps;
};

// A feature shares the lower-case files at the top of its folder: records, rules, fields. Its screens and other
// components, its subfolders and its index are its own. The rooms above know only the lists of features and of kinds.
const featureImports = {
  create(context) {
    const [own, ownFile] = inFeatures(context.filename) ?? [];
    const check = ({ source }) => {
      const name = source?.value ?? '';
      if (!/^(\.|@\/)/.test(name)) return;
      const path = name.startsWith('@/')
        ? resolve(__dirname, 'src', name.slice(2))
        : resolve(dirname(context.filename), name);
      const [feature, file = 'index', ...deeper] = inFeatures(path) ?? [own];
      if (feature === own || (own && !ownFile)) return;
      const shared = /^[a-z]/.test(file) && !/^(index|opensWith|hi\.json)$/.test(file) && deeper.length === 0;
      if (feature === 'modes' || (own ? feature && shared : !feature || feature === 'kinds')) return;
      context.report({ node: source, message: `${name} is not shared by its feature: see CONTRIBUTING.md` });
    };
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check };
  },
};

const spreadLiteral = {
  selector: [
    'ObjectExpression > SpreadElement > ObjectExpression',
    'ObjectExpression > SpreadElement > TSAsExpression > ObjectExpression',
    'JSXSpreadAttribute > ObjectExpression',
  ].join(', '),
  message: 'Write the keys out: TypeScript does not see a misspelt key in a literal that is spread.',
};

const bareText = {
  selector:
    ':matches(JSXFragment, JSXElement[openingElement.name.name=/^(View|ScrollView|Pressable)$/]) > JSXExpressionContainer > Literal[value=type(string)]',
  message: 'A text outside <Text> passes in the browser and is an error on a phone.',
};

// Types and tests know all that Node.js has, and the browser most of it: only the phone would stop.
const notOnPhones = 'A phone lacks it. What only tests need stands in a file x.node.ts.';
const onlyInNode = ['Buffer', 'structuredClone'];

module.exports = defineConfig([
  expo,
  {
    ignores: ['dist/*', 'dist-own/*', 'android/*', 'node_modules/*', '.expo/*', 'test-results/*', '.cache/*'],
  },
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
      'no-restricted-syntax': ['error', spreadLiteral, bareText],
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    ignores: ['**/*.test.*'],
    plugins: { house: { rules: { 'feature-imports': featureImports } } },
    rules: {
      'house/feature-imports': 'error',
      'import/no-restricted-paths': ['error', { zones: [...zones, ...notForPhones] }],
      'no-restricted-imports': [
        'error',
        {
          paths: [
            {
              name: 'react-native',
              importNames: ['Modal', 'KeyboardAvoidingView'],
              message:
                'Take Sheet, PopupBox or Overlay. They and every screen already keep clear of the keyboard.',
            },
            ...builtinModules.map((name) => ({ name, message: notOnPhones })),
          ],
          patterns: [{ group: ['node:*'], message: notOnPhones }],
        },
      ],
      'no-restricted-globals': ['error', ...onlyInNode.map((name) => ({ name, message: notOnPhones }))],
      'no-restricted-properties': [
        'error',
        { property: 'toSorted', message: 'Hermes lacks it: sort a copy.' },
        { property: 'toReversed', message: 'Hermes lacks it: reverse a copy.' },
        { property: 'toSpliced', message: 'Hermes lacks it: splice a copy.' },
        ...onlyInNode.map((property) => ({ object: 'globalThis', property, message: notOnPhones })),
        { object: 'Object', property: 'groupBy', message: 'Hermes lacks it.' },
        { object: 'Map', property: 'groupBy', message: 'Hermes lacks it.' },
      ],
    },
  },
  {
    files: ['src/**/*.node.ts'],
    rules: {
      'no-restricted-imports': 'off',
      'no-restricted-globals': 'off',
      'no-restricted-properties': 'off',
    },
  },
  { files: ['*.js', 'bench/*.js'], languageOptions: { globals: { __dirname: 'readonly' } } },
  { files: ['scripts/**', 'bench/**', 'demo-server/**', 'e2e/**'], rules: { 'no-console': 'off' } },
]);
