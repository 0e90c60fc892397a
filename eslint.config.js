import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import importX from 'eslint-plugin-import-x';
import vue from 'eslint-plugin-vue';
import typescript from 'typescript-eslint';

/** Lower layers first: a file may import from its own layer and from those before it. */
const layers = ['device', 'texts', 'core', 'controls', 'shell', 'requests', 'pages'];

/** The rooms of the core, in the same order. */
const coreRooms = ['values', 'known', 'office', 'screens', 'files', 'session', 'start'].map(room => `core/${room}`);

const upwards = folders =>
  folders.slice(0, -1).map((folder, index) => ({
    target: `./src/${folder}`,
    from: folders.slice(index + 1).map(higher => `./src/${higher}`),
    message: `"${folder}" lies below: offer a hook, and register it in main.ts.`,
  }));

/** The lookup field runs in pages of the back office, without the app. */
const apart = [
  { target: './tokenInput', from: './src', message: 'The lookup field holds nothing of the app.' },
  { target: './src', from: './tokenInput', message: 'The app only carries the lookup field.' },
];
const oneWay = [...upwards(layers), ...upwards(coreRooms), ...apart];

/** Texts of the back office may hold anything: only SafeMarkup turns them into elements. */
const asMarkup = /^((inner|outer)HTML|srcdoc)$/;
const noMarkup = { message: 'Foreign markup is shown by SafeMarkup.' };

/** The app runs from iOS 15.4 and Chrome 98 on, and the build adds nothing that a phone lacks; `olderPhones.ts` adds little. */
const tooNew = [
  { object: 'URL', property: 'canParse', message: 'Older phones lack it: use readAddress.' },
  ...[
    'URL.parse',
    'AbortSignal.any',
    'AbortSignal.timeout',
    'Array.fromAsync',
    'Map.groupBy',
    'Object.groupBy',
    'Promise.withResolvers',
    '.toSorted',
    '.toReversed',
    '.toSpliced',
    '.with',
    '.checkVisibility',
    '.requestSubmit',
    '.showPicker',
  ].map(name => {
    const [object, property] = name.split('.');
    return { ...(object && { object }), property, message: 'Older phones lack it.' };
  }),
];

export default typescript.config(
  { ignores: ['dist/', 'dist-test/', 'node_modules/', 'android/', 'ios/', 'pictures/', 'public/', '.cache/'] },
  ...typescript.configs.recommended,
  ...vue.configs['flat/essential'],
  {
    files: ['**/*.{ts,js,mjs,vue}'],
    languageOptions: { parserOptions: { parser: typescript.parser } },
    plugins: { 'import-x': importX },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver({ project: './tsconfig.json' })],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
    },
    rules: {
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      'import-x/no-restricted-paths': ['error', { zones: oneWay }],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/no-restricted-v-bind': ['error', { argument: String(asMarkup), ...noMarkup }],
      'no-restricted-syntax': [
        'error',
        { selector: `Property[key.name=${asMarkup}]`, ...noMarkup },
        { selector: `AssignmentExpression > .left[property.name=${asMarkup}]`, ...noMarkup },
        { selector: 'CallExpression[callee.property.name=insertAdjacentHTML]', ...noMarkup },
        {
          selector: 'MemberExpression[object.property.name=style][property.name=/^(translate|scale|rotate)$/]',
          message: 'Older web views lack it: use transform.',
        },
        {
          // A component's setup runs at each visit.
          selector: 'Program:not([templateBody]) CallExpression[callee.name=today]:not(:function *)',
          message: 'The day would stay that of the start, and the app runs for weeks: put it into a function.',
        },
      ],
      'no-eval': 'error',
      'no-new-func': 'error',
      'eqeqeq': ['error', 'always', { null: 'ignore' }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', caughtErrors: 'none' }],
    },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: { 'no-restricted-properties': ['error', ...tooNew] },
  },
  {
    files: ['**/*.test.ts', 'tests/**'],
    // A test may set its scene with whatever the core offers.
    rules: {
      'no-restricted-syntax': 'off',
      'import-x/no-restricted-paths': ['error', { zones: [...upwards(layers), ...apart] }],
    },
  },
);
