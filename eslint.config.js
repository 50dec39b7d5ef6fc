import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import kitImports from './tools/kit-imports.mjs';

const features = ['sales', 'activations', 'cash-in', 'reports', 'wallet', 'account'];

/** From the top down: each floor stands on those below it alone. A feature is reached through import() only. */
const floors = [['shell'], features, ['journey'], ['session'], ['ui-kit'], ['core']];

/**
 * The features that another one may import from, by name. Every other pair meets through import(), where the one
 * opens the other's screen.
 */
const neighbours = {
  sales: ['cash-in'],
  activations: ['sales'],
  wallet: ['sales'],
};

/**
 * Floors under the features open nothing of them, but for these: the steps of an activation are screens of the
 * features, and a PIN that must be changed is changed in the account.
 */
const climbing = ['src/app/journey/step-registry.ts', 'src/app/session/lock/validate-pin-status.service.ts'];

function forbidOpening(floor, folders, message) {
  const aliases = folders.map((folder) => (folder === 'ui-kit' ? 'kit' : folder)).join('|');
  const source = `^(@(${aliases})|([.][.]\\u002F)+(${folders.join('|')}))\\u002F`;
  return {
    files: [`src/app/${floor}/**/*.ts`],
    ignores: climbing,
    rules: { 'no-restricted-syntax': ['error', { selector: `ImportExpression[source.value=/${source}/]`, message }] },
  };
}

function forbid(floor, folders, message) {
  return {
    files: [`src/app/${floor}/**/*.ts`],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: folders.flatMap((folder) => [`@${folder === 'ui-kit' ? 'kit' : folder}/*`, `**/../${folder}/**`]),
              message,
            },
          ],
        },
      ],
    },
  };
}

const rules = floors.flatMap((floor, height) =>
  floor.flatMap((folder) => {
    const above = floors.slice(0, height).flat();
    const beside =
      folder === 'shell' ? features : floor.filter((other) => other !== folder && !neighbours[folder]?.includes(other));
    const message = `"${folder}" stands on the floors below it: shell → features → journey → session → ui-kit → core. A feature's screen is opened through import(), by the shell and the features alone.`;
    return [
      forbid(folder, [...above, ...beside], message),
      ...(above.length ? [forbidOpening(folder, above, message)] : []),
    ];
  }),
);

export default tseslint.config(
  { ignores: ['dist/', 'node_modules/', '.angular/', 'android/', 'test-results/', 'playwright-report/', 'public/'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended],
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      '@typescript-eslint/consistent-type-imports': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { kalvora: { rules: { 'kit-imports': kitImports } } },
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      'kalvora/kit-imports': 'error',
      '@angular-eslint/component-selector': ['error', { type: 'element', prefix: 'kv', style: 'kebab-case' }],
      '@angular-eslint/directive-selector': ['error', { type: 'attribute', prefix: 'kv', style: 'camelCase' }],
      '@angular-eslint/component-class-suffix': 'off',
      '@typescript-eslint/no-floating-promises': ['error', { ignoreVoid: true }],
      'no-console': ['error', { allow: ['log', 'warn', 'error'] }],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  ...rules,
);
