// @ts-check
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

const foundation = ['core', 'hub', 'native', 'notifications'];
const features = [
  'accounts',
  'admin',
  'calendar',
  'chat',
  'files',
  'people',
  'positions-board',
  'quizzes',
  'teams',
  'video-call',
  'wall',
];

/** A room reaches other features by their data, or by what their modules export; never by their screens. */
function roomRule(room, open) {
  const closed = [...features, 'frame', 'shared'].filter(name => name !== room && !open.includes(name));
  return {
    files: [`src/${room}/**/*.ts`],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: closed.map(name => ({
            regex: `^~/${name}/(?!(.*/)?(data|guards)/|.*\\.module$|coming-later/)`,
            message: `Screens of ${name}/ are reached by a route, an action or an element that its module exports.`,
          })),
        },
      ],
    },
  };
}

export default defineConfig(
  { ignores: ['dist', 'dist-*', '.angular', 'out-tsc', 'public', 'scripts', 'test-results'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    rules: {
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/no-extraneous-class': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/directive-class-suffix': 'off',
      '@angular-eslint/no-output-native': 'off',
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
      '@angular-eslint/no-input-rename': 'off',
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  {
    files: ['src/**/*.spec.ts'],
    rules: { '@angular-eslint/prefer-on-push-component-change-detection': 'off' },
  },
  ...foundation.map(room => roomRule(room, ['shared'])),
  roomRule('shared', []),
  roomRule('frame', ['shared']),
  ...features.map(room => roomRule(room, ['shared'])),
  {
    // Actions and models are what everybody imports: they must not drag a slice along.
    files: ['src/**/*.actions.ts', 'src/core/models/*.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            { regex: '\\.(state|selectors)$', message: 'Actions and models import no slice.', allowTypeImports: true },
          ],
        },
      ],
    },
  },
);
