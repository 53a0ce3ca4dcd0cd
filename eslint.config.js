import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import globals from 'globals'
import ts from 'typescript-eslint'
import { noCircle, oneWay } from './build/layers.mjs'

export default ts.config(
  { ignores: ['**/dist', 'android', 'ios', 'src/components.d.ts'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    languageOptions: { globals: { ...globals.browser, ...globals.node }, parserOptions: { parser: ts.parser } },
    rules: {
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
    },
  },
  { plugins: { layers: { rules: { 'one-way': oneWay, 'no-circle': noCircle } } } },
  {
    files: ['src/**'],
    rules: {
      'layers/one-way': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ObjectExpression > :not(:first-child) > AwaitExpression',
          message: 'Wait first, then read: the fields before this one would be as they were before the waiting.',
        },
      ],
    },
  },
  { files: ['demo/*.ts'], rules: { 'layers/no-circle': 'error' } },
  { files: ['tests/**'], rules: { 'vue/one-component-per-file': 'off' } },
)
