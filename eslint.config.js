import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import kitImports from './tools/kit-imports.mjs';

const features = ['sales', 'activations', 'cash-in', 'reports', 'wallet', 'account'];

/** Imports point downwards: features → ui-kit → core. The shell reaches features only by lazy loading. */
function forbid(files, layers, message) {
  return {
    files,
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: layers.flatMap((layer) => [`@${layer === 'ui-kit' ? 'kit' : layer}/*`, `**/../${layer}/**`]),
              message,
            },
          ],
        },
      ],
    },
  };
}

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
  forbid(['src/app/core/**/*.ts'], ['ui-kit', 'shell', ...features], 'The core knows nothing above it.'),
  forbid(['src/app/ui-kit/**/*.ts'], ['shell', ...features], 'The kit stands on the core alone.'),
  forbid(
    ['src/app/shell/**/*.ts'],
    features,
    'The shell reaches features through import() only, in a route or where it opens their screen.',
  ),
);
