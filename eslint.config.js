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

const roof = { regex: '^(~|(\\.\\./)*\\.\\.)/app/', message: 'Nobody imports the roof but main.ts.' };

/** A feature reaches another by its data, or by what its modules export; never by its screens. */
const noScreensOf = room => ({
  regex: `^(~|(\\.\\./)*\\.\\.)/${room}/(?!(.*/)?(data|guards)/|.*\\.module$|coming-later/)`,
  message: `Screens of ${room}/ are reached by a route, an action or an element that its module exports.`,
});

/** What the features stand on must not drag one of them along. */
const onlyNamesOf = room => ({
  regex: `^(~|(\\.\\./)*\\.\\.)/${room}/(?!.*\\.(actions|enums|token)$)`,
  allowTypeImports: true,
  message: `From ${room}/ come only types, *.actions, *.enums and a slice's *.token.`,
});

function restrict(files, patterns, ignores = []) {
  return { files, ignores, rules: { 'no-restricted-imports': ['error', { patterns }] } };
}

const rooms = [...features, 'frame'];
const others = room => rooms.filter(name => name !== room);

/** `@defer` must import the component itself: behind a module it would stay in the main chunk. */
const deferred = { 'src/app/root.component.ts': '~/video-call/window/video-call.component' };

function deferring([file, component]) {
  const except = pattern => ({ ...pattern, regex: `^(?!${component}$)${pattern.regex.slice(1)}` });
  return restrict([file], [roof, ...others(file.split('/')[1]).map(noScreensOf).map(except)]);
}

export default defineConfig(
  { ignores: ['dist', 'dist-*', '.angular', '.work', 'out-tsc', 'public', 'scripts', 'test-results'] },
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
  restrict(
    [...foundation, 'shared'].map(room => `src/${room}/**/*.ts`),
    [roof, ...rooms.map(onlyNamesOf)],
    ['**/*.spec.ts'],
  ),
  ...[...rooms, 'app'].map(room => restrict([`src/${room}/**/*.ts`], [roof, ...others(room).map(noScreensOf)])),
  restrict(['src/workbench/**/*.ts'], [roof]),
  ...Object.entries(deferred).map(deferring),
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
